using System.Globalization;
using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

public enum SongUnlockType { ALL = 0, BY_ADS = 1, BY_COIN = 2, BY_EVENT = 3 }

/// <summary>ADS marks an entry that opens a link instead of starting a run.</summary>
public enum SongType { NORMAL = 0, ADS = 1 }

/// <summary>An entry of the song catalogue. Pictures are given by their paths.</summary>
public sealed partial class Song
{
    /// <summary>The song of a player's first run.</summary>
    public const string TutorialId = "tutorial";

    const int MaxCoins = 1_000_000;

    /// <summary>One-line summary for people who read the catalogue.</summary>
    public string name = "";
    public string modId = "";
    public string modName = "";
    public string songName = "";
    public string singer = "";
    /// <summary>Identifies the song in saved keys and file names.</summary>
    public string id = "";
    /// <summary>Base name of the audio files; empty if it is the id.</summary>
    public string fileId = "";
    public float speedMultipleEasy = 1;
    public float speedMultiple = 1;
    public float speedMultipleHard = 1;
    public float speedMultipleHell = 1;
    /// <summary>Whether backing and vocals are two separate files.</summary>
    public bool hasVocal = true;
    public int week = 1;
    public string weekId = "";
    public string myCharacterIcon = "";
    public string opCharacterIcon = "";
    /// <summary>Whether player and opponent are swapped in the chart.</summary>
    public bool isDataSwap;
    /// <summary>Whether the stage can be chosen for other songs and won as a reward.</summary>
    public bool isSelectBackground = true;
    public bool isIncludeInBuild = true;
    public bool isFastFollow;
    public bool isInstallTime;
    public bool hasNoteUpMode = true;
    /// <summary>Whether the song is an encore, which doesn't count for its week.</summary>
    public bool isFreePlayOnly;
    /// <summary>Start and end of the played section in seconds; an end of 0 or less is the end of the music.</summary>
    public float startTime, endTime;
    /// <summary>Coins for clearing the song; -1 for the default.</summary>
    public int numCoinBonusEasy = -1, numCoinBonusNormal = -1, numCoinBonusHard = -1, numCoinBonusHell = -1;
    public SongUnlockType unlockType = SongUnlockType.BY_ADS;
    /// <summary>Price in coins; -1 for the default.</summary>
    public int numCoinUnlock = -1;
    public SongType songType;
    public string songAdsUrl = "";

    // Set while the game runs
    /// <summary>Whether the song needs no ads.</summary>
    [JsonIgnore] public bool unlock;
    [JsonIgnore] public bool IsOnline;
    [JsonIgnore] public bool hasSongData = true;
    /// <summary>Number of ads needed if the song is online.</summary>
    [JsonIgnore] public int costAds;
    /// <summary>Title and singer without accents, for searching.</summary>
    [JsonIgnore] public string songNameUnicode = "", singerUnicode = "";

    public SongUrlCollection songUrlCollection = new();
    /// <summary>Size of the download in megabytes.</summary>
    public float bundleFileSize;

    public Song()
    {
    }

    /// <summary>Creates an entry that isn't in the catalogue.</summary>
    public Song(
        string id, string fileId, string songName, string singer, bool unlock, bool isOnline, bool hasSongData, bool hasVocal)
    {
        (this.id, this.fileId, this.songName, this.singer) = (id, fileId, songName, singer);
        (this.unlock, IsOnline, this.hasSongData, this.hasVocal) = (unlock, isOnline, hasSongData, hasVocal);
        songNameUnicode = TextFormat.FoldVietnameseAccents(songName);
        singerUnicode = TextFormat.FoldVietnameseAccents(singer);
        name = BuildSummary();
    }

    /// <summary>
    /// Creates a copy that a run can change, without coins, prices and download size, which only the catalogue's entry needs.
    /// </summary>
    public Song(Song source)
    {
        (songName, singer, id, fileId, hasVocal) = (source.songName, source.singer, source.id, source.fileId, source.hasVocal);
        (speedMultipleEasy, speedMultiple) = (source.speedMultipleEasy, source.speedMultiple);
        (speedMultipleHard, speedMultipleHell) = (source.speedMultipleHard, source.speedMultipleHell);
        (week, weekId) = (source.week, source.weekId);
        (myCharacterIcon, opCharacterIcon) = (source.myCharacterIcon, source.opCharacterIcon);
        (isDataSwap, isSelectBackground) = (source.isDataSwap, source.isSelectBackground);
        isIncludeInBuild = source.isIncludeInBuild;
        (isFastFollow, isInstallTime) = (source.isFastFollow, source.isInstallTime);
        (hasNoteUpMode, isFreePlayOnly) = (source.hasNoteUpMode, source.isFreePlayOnly);
        (startTime, endTime, songType) = (source.startTime, source.endTime, source.songType);
        songUrlCollection = source.songUrlCollection;
        name = BuildSummary();
    }

    /// <summary>The group of weeks that the song belongs to.</summary>
    public string Mod
    {
        get
        {
            if (modId.Length > 0) return modId;
            var end = id.IndexOf('_');
            return end >= 0 ? id[..end] : weekId;
        }
    }

    /// <summary>
    /// Returns the speed factor for a difficulty. Values at which notes would stand still, reverse or fly past count as 1.
    /// </summary>
    public float GetSpeedMultiplier(Difficulty difficulty)
    {
        var factor = difficulty switch
        {
            Difficulty.easy => speedMultipleEasy,
            Difficulty.hard => speedMultipleHard,
            Difficulty.hell => speedMultipleHell,
            _ => speedMultiple,
        };
        return factor is > 0 and < 100 ? factor : 1;
    }

    /// <summary>
    /// Returns the coins for clearing the song; -1 for the default. Limited so that a wrong value in the catalogue can neither
    /// take coins away nor overflow the total.
    /// </summary>
    public int GetCoinBonus(Difficulty difficulty)
    {
        var coins = difficulty switch
        {
            Difficulty.easy => numCoinBonusEasy,
            Difficulty.hard => numCoinBonusHard,
            Difficulty.hell => numCoinBonusHell,
            _ => numCoinBonusNormal,
        };
        return Math.Clamp(coins, -1, MaxCoins);
    }

    /// <summary>Number of ads that unlock the song permanently.</summary>
    public int AdsPrice => IsOnline ? costAds : GameConfig.NUMBER_ADS_TO_UNLOCK_SONG;

    public int GetUnlockCoinPrice() => numCoinUnlock < 0 ? GameConfig.NUM_COIN_UNLOCK_EACH_SONG : numCoinUnlock;

    public string GetAudioFileName() => fileId.Length > 0 ? fileId : id;

    public string GetInstrumentalFileName() => GetAudioFileName() + (hasVocal ? "_Inst" : "");

    public string GetVoicesFileName() => GetAudioFileName() + (hasVocal ? "_Voices" : "");

    public string BuildSummary()
    {
        var size = bundleFileSize > 0 ? string.Create(CultureInfo.InvariantCulture, $"{bundleFileSize}MB - ") : "";
        var box = isIncludeInBuild ? "☑" : "☐";
        return $"{box}{week} - {size}{songName} - {singer} - {weekId} -  - {modName} - {modId}";
    }
}
