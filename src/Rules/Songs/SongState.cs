using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>A song as it stands for the player in one mode: open, or what it still costs; liked or not; how it is to be played.</summary>
public sealed class SongState
{
    public Song Song { get; }
    public GameMode Mode { get; }
    public int BestScore { get; }
    public bool IsFavorite { get; private set; }
    public bool IsUnlocked { get; private set; }

    /// <summary>As hard as it is played now.</summary>
    public Difficulty Difficulty => Songs.Mode.Of(Mode).Difficulty ?? LevelController.ins.gameDifficultMode;

    /// <summary>Adverts to watch before the song opens.</summary>
    public int AdsLeft { get; private set; }

    /// <summary>Each song keeps its own as long as the list is open.</summary>
    public NoteDirection NoteDirection;

    public SongState(Song song, GameMode mode)
    {
        (Song, Mode) = (song, mode);
        BestScore = PlayerDataStore.GetHighScore(mode, song.StoredAs(mode));
        IsFavorite = PlayerDataStore.IsFavoriteSong(mode, song.id);
        ReadLocks();
    }

    public bool OpensByAdverts => !IsUnlocked && Song.unlockType is SongUnlockType.ALL or SongUnlockType.BY_ADS;
    public bool OpensByCoins =>
        !IsUnlocked && GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 && Song.unlockType is SongUnlockType.ALL or SongUnlockType.BY_COIN;

    /// <summary>For a closed song: the mode that its price opens, and another one in which the player has it.</summary>
    public string OpensFor { get; private set; } = "";
    public string OpenElsewhere { get; private set; } = "";

    public bool IsNoteUpOpen { get; private set; }
    public bool IsSecondCharacterOpen { get; private set; }

    /// <summary>What is really played: rising notes that the song lacks, or that aren't open, fall.</summary>
    public bool IsNoteUp => NoteDirection == NoteDirection.DOWN_TO_UP && IsNoteUpOpen;

    public void ToggleFavorite()
    {
        IsFavorite = !IsFavorite;
        PlayerDataStore.IsFavoriteSong(Mode, Song.id).Value = IsFavorite;
    }

    /// <summary>Counts a watched advert; the last one opens the song.</summary>
    public void CountAdvert()
    {
        if (!IsUnlocked) SongUnlocking.CountAdvert(Mode, Song);
        ReadLocks();
    }

    /// <summary>Opens the song for its price. False when the coins don't suffice; an open song costs nothing.</summary>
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

    // Lists ask for all of this whenever a song comes into sight.
    void ReadLocks()
    {
        IsUnlocked = Song.songType == SongType.ADS || (Song.IsOnline && Song.costAds == 0) || Song.IsUnlocked(Mode);
        OpensFor = IsUnlocked ? "" : Songs.Mode.Of(Mode).Tell("Open for {0}");
        OpenElsewhere = IsUnlocked ? "" : Songs.Mode.WhereOpen(Song)?.Tell("Already open in {0}") ?? "";
        AdsLeft = Song.unlock ? 0 : Math.Max(Math.Min(1, Song.AdsPrice), Song.AdsPrice - PlayerDataStore.GetSongAdsCount(Mode, Song.StoredAs(Mode))); // it may have become cheaper
        IsNoteUpOpen = Song.hasNoteUpMode && Song.IsNoteUpUnlocked(Mode);
        IsSecondCharacterOpen = Song.IsSecondCharacterUnlocked();
    }
}
