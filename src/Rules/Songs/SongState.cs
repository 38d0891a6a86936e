using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>
/// The state of a song for the player in one mode: its locks and prices, whether it is a favourite, and how it will be played.
/// </summary>
public sealed class SongState
{
    public Song Song { get; }
    public GameMode Mode { get; }
    public int BestScore { get; }
    public bool IsFavorite { get; private set; }
    public bool IsUnlocked { get; private set; }

    /// <summary>The difficulty at which the song would be played now.</summary>
    public Difficulty Difficulty => Songs.Mode.Of(Mode).Difficulty ?? LevelController.ins.gameDifficultMode;

    /// <summary>Number of ads left to watch before the song is unlocked.</summary>
    public int AdsLeft { get; private set; }

    /// <summary>Direction of the notes. Each song keeps its own while the list is open.</summary>
    public NoteDirection NoteDirection;

    public SongState(Song song, GameMode mode)
    {
        (Song, Mode) = (song, mode);
        BestScore = PlayerDataStore.GetHighScore(mode, song.StorageId(mode));
        IsFavorite = PlayerDataStore.IsFavoriteSong(mode, song.id);
        ReadLocks();
    }

    public bool OpensByAds => !IsUnlocked && Song.unlockType is SongUnlockType.ALL or SongUnlockType.BY_ADS;
    public bool OpensByCoins =>
        !IsUnlocked && GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 && Song.unlockType is SongUnlockType.ALL or SongUnlockType.BY_COIN;

    /// <summary>
    /// For a locked song: a text with the mode that its price unlocks it for, and one with another mode in which it is unlocked.
    /// </summary>
    public string UnlockModeText { get; private set; } = "";
    public string UnlockedElsewhereText { get; private set; } = "";

    public bool IsNoteUpOpen { get; private set; }
    public bool IsSecondCharacterOpen { get; private set; }

    /// <summary>Whether notes will really rise: only if the player wants it and the song has them unlocked.</summary>
    public bool IsNoteUp => NoteDirection == NoteDirection.DOWN_TO_UP && IsNoteUpOpen;

    public void ToggleFavorite()
    {
        IsFavorite = !IsFavorite;
        PlayerDataStore.IsFavoriteSong(Mode, Song.id).Value = IsFavorite;
    }

    /// <summary>Counts a watched ad. The last one unlocks the song.</summary>
    public void CountAd()
    {
        if (!IsUnlocked) SongUnlocking.CountAd(Mode, Song);
        ReadLocks();
    }

    /// <summary>Buys the song with coins. Returns false if the player has too few. An unlocked song costs nothing.</summary>
    public bool Buy()
    {
        var isBought = IsUnlocked || SongUnlocking.BuyWithCoins(Mode, Song);
        ReadLocks();
        return isBought;
    }

    public void UnlockNoteUp()
    {
        Song.UnlockNoteUp(Mode);
        ReadLocks();
    }

    public void UnlockSecondCharacter()
    {
        Song.UnlockSecondCharacter();
        ReadLocks();
    }

    // Caches the state, as lists read it whenever a song scrolls into view.
    void ReadLocks()
    {
        IsUnlocked = Song.songType == SongType.ADS || (Song.IsOnline && Song.costAds == 0) || Song.IsUnlocked(Mode);
        UnlockModeText = IsUnlocked ? "" : Songs.Mode.Of(Mode).FillInName("Open for {0}");
        UnlockedElsewhereText = IsUnlocked ? "" : Songs.Mode.FindUnlockedIn(Song)?.FillInName("Already unlocked in {0}") ?? "";
        var watched = PlayerDataStore.GetSongAdsCount(Mode, Song.StorageId(Mode));
        // At least one ad is left, even if the price has dropped meanwhile
        AdsLeft = Song.unlock ? 0 : Math.Max(Math.Min(1, Song.AdsPrice), Song.AdsPrice - watched);
        IsNoteUpOpen = Song.hasNoteUpMode && Song.IsNoteUpUnlocked(Mode);
        IsSecondCharacterOpen = Song.IsSecondCharacterUnlocked();
    }
}
