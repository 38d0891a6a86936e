using Hitline.Rules.App;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using static Hitline.Rules.App.GameMode;

namespace Hitline.Rules.Results;

/// <summary>Which ways on a result screen offers after a run, and what the locked ones cost.</summary>
public sealed record ResultOffers
{
    public bool Home { get; private init; }
    public bool Next { get; private init; }
    public bool Replay { get; private init; }
    public bool Practice { get; private init; }
    public bool NextByAds { get; private init; }
    public bool NextByCoin { get; private init; }
    public bool ReplayByAds { get; private init; }

    /// <summary>Adverts that the songs still need.</summary>
    public int AdsForCurrent { get; private init; }
    public int AdsForNext { get; private init; }
    public int CoinsForNext { get; private init; }

    public static ResultOffers Now(bool isWin)
    {
        var level = LevelController.ins;
        var practice = !isWin && GameConfig.PRACTICE_MODE_ENABLE >= 1 && level.gameMode is (FreePlay or StoryMode);
        if (!IsFreePlayFamily(level.gameMode))
        {
            var back = level.IsPracticeMode() || !isWin;
            return new() { Home = back, Replay = back, Next = isWin, Practice = practice };
        }
        var current = level.GetCurrentSong();
        var isOpen = current is null || PlayerDataStore.IsSongUnlocked(level.gameMode, current);
        var offers = new ResultOffers
        {
            Home = true,
            Replay = isOpen,
            ReplayByAds = !isOpen,
            Practice = practice,
            AdsForCurrent = current is null ? 0 : AdsNeeded(current),
        };
        if (!isWin || level.isCustomSong) return offers;
        if (level.GetNextSong() is not { } next || PlayerDataStore.IsSongUnlocked(level.gameMode, next)) return offers with { Next = true };
        return offers with
        {
            NextByAds = next.unlockType is SongUnlockType.ALL or SongUnlockType.BY_ADS,
            NextByCoin = GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 && next.unlockType is (SongUnlockType.ALL or SongUnlockType.BY_COIN),
            AdsForNext = AdsNeeded(next),
            CoinsForNext = next.GetUnlockCoinPrice(),
        };
    }

    /// <summary>Adverts that open a song for good.</summary>
    public static int AdsCost(Song song) => song.IsOnline ? song.costAds : GameConfig.NUMBER_ADS_TO_UNLOCK_SONG;

    static int AdsNeeded(Song song) =>
        song.unlock ? 0 : AdsCost(song) - PlayerDataStore.GetSongAdsCount(LevelController.ins.gameMode, song.id);

    static bool IsFreePlayFamily(GameMode mode) => mode is FreePlay or SkywayFreePlay or FreePlayShottingGame
        or FreePlayNoteUp or FreePlayLandscape or FreePlayNoteUpLandscape;
}
