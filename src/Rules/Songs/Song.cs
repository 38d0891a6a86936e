namespace Hitline.Rules.Songs;

public enum SongUnlockType { ALL = 0, BY_ADS = 1, BY_COIN = 2, BY_EVENT = 3 }

/// <summary>ADS marks an entry that opens a link instead of starting a run.</summary>
public enum SongType { NORMAL = 0, ADS = 1 }

/// <summary>One entry of the song catalogue. Pictures stand here as their paths.</summary>
public sealed partial class Song
{
    /// <summary>The song of a player's first run.</summary>
    public const string TutorialId = "tutorial";

    /// <summary>One-line summary for people who look at the catalogue.</summary>
    public string name = "";
    public string modId = "";
    public string modName = "";
    public string songName = "";
    public string singer = "";
    /// <summary>Names the song in stored keys and files.</summary>
    public string id = "";
    /// <summary>Base name of the audio files when it isn't the id.</summary>
    public string fileId = "";
    public float speedMultipleEasy = 1;
    public float speedMultiple = 1;
    public float speedMultipleHard = 1;
    public float speedMultipleHell = 1;
    /// <summary>Backing and voices are two files.</summary>
    public bool hasVocal = true;
    public int week = 1;
    public string weekId = "";
    public string myCharacterIcon = "";
    public string opCharacterIcon = "";
    public string modIcon = "";
    /// <summary>The chart has the sides the wrong way round.</summary>
    public bool isDataSwap;
    /// <summary>The stage can be chosen for other songs and won as a reward.</summary>
    public bool isSelectBackground = true;
    public bool isIncludeInBuild = true;
    public bool isFastFollow;
    public bool isInstallTime;
    public bool isMappingNote;
    public bool hasNoteUpMode = true;
    public bool isFreePlayOnly;
    /// <summary>Start and end of the played section in seconds; an end of 0 or less is the end of the music.</summary>
    public float startTime, endTime;
    public bool isConvertData;
    /// <summary>Coins for clearing the song; -1 for the usual amount.</summary>
    public int numCoinBonusEasy = -1, numCoinBonusNormal = -1, numCoinBonusHard = -1, numCoinBonusHell = -1;
    public SongUnlockType unlockType = SongUnlockType.BY_ADS;
    /// <summary>Price in coins; -1 for the usual one.</summary>
    public int numCoinUnlock = -1;
    public SongType songType;
    public string songAdsUrl = "";

    // Not stored: worked out while the game runs
    public bool unlock;
    public bool IsOnline;
    public bool hasSongData = true;
    /// <summary>Adverts needed when the song is online.</summary>
    public int costAds;
    /// <summary>Title and singer without accents, for searching.</summary>
    public string songNameUnicode = "", singerUnicode = "";

    public string playerIconAssetUrl = "";
    public string opIconAssetUrl = "";
    public SongUrlCollection songUrlCollection = new();
    public string StartAnimationTemplateId = "";
    /// <summary>Megabytes.</summary>
    public float bundleFileSize;
    public string createdDate = "";
}
