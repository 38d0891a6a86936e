using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Results;

/// <summary>The buttons that a result screen offers after a run, and what locked songs cost.</summary>
public sealed record ResultOffers
{
    public bool Home { get; private init; }
    public bool Next { get; private init; }
    public bool Replay { get; private init; }
    public bool ReplayWeek { get; private init; }
    public bool Practice { get; private init; }
    public bool NextByAds { get; private init; }
    public bool NextByCoin { get; private init; }
    public bool ReplayByAds { get; private init; }

    /// <summary>Whether a story week or a night of an event is over, so that no song follows directly.</summary>
    public bool EndsWeek { get; private init; }

    /// <summary>Number of ads that the current song and the next one still need.</summary>
    public int AdsForCurrent { get; private init; }
    public int AdsForNext { get; private init; }
    public int CoinsForNext { get; private init; }

    /// <summary>Title of the next song, and the mode that it would be unlocked for; both empty unless it is locked.</summary>
    public string LockedNext { get; private init; } = "";
    public string UnlockModeText { get; private init; } = "";

    public static ResultOffers Now(bool isWin)
    {
        var level = LevelController.ins;
        var choice = level.Choice;
        var mode = choice.Mode;
        var isSolo = RunKind.Of(mode.Id).Soloist is not null; // no song follows in the solo modes
        var hasNext = isWin && !isSolo && (mode.HasWeeks || level.GetNextSong() is not null);
        var practice = !isWin && GameConfig.PRACTICE_MODE_ENABLE >= 1 && mode.OffersPractice;
        if (!mode.SellsSongs)
        {
            return new()
            {
                Home = true,
                Replay = !hasNext,
                ReplayWeek = !hasNext && level.CanReplayWeek,
                Next = hasNext,
                Practice = practice,
                EndsWeek = mode.HasWeeks && (level.IsLastOfWeek(choice.Song) || level.GetNextSong()?.week != choice.Song.week),
            };
        }
        var locked = mode.IsPractice ? null : Locked(choice.Song); // practising a lost song is free
        if (locked is { AdsLeft: 0 }) locked = null; // only --song starts a song that still costs coins
        var offers = new ResultOffers
        {
            Home = true,
            Replay = locked is null,
            ReplayByAds = locked is not null,
            Practice = practice,
            AdsForCurrent = locked?.AdsLeft ?? 0,
        };
        if (!hasNext || choice.isCustomSong || mode.TwoPlayers) return offers;
        if (Locked(level.GetNextSong()) is not { } next) return offers with { Next = true };
        return offers with
        {
            NextByAds = next.OpensByAds,
            NextByCoin = next.OpensByCoins,
            AdsForNext = next.AdsLeft,
            CoinsForNext = next.Song.GetUnlockCoinPrice(),
            LockedNext = next.Song.songName,
            UnlockModeText = next.UnlockModeText,
        };
    }

    static SongState? Locked(Song? song)
    {
        if (song is null) return null;
        var state = new SongState(song, LevelController.ins.Choice.Mode.ListMode);
        return state.IsUnlocked ? null : state;
    }
}
