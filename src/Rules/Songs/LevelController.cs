using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>What the player has chosen and what is being played. There is one; it starts empty until it has loaded.</summary>
public sealed partial class LevelController
{
    public static LevelController ins { get; private set; } = new();

    readonly Difficulty difficultyAtStart;

    LevelController() => gameDifficultMode = difficultyAtStart = (Difficulty)GameConfig.DEFAULT_GAME_DIFFICULT_MODE;

    // Catalogues
    public SongData songData { get; private set; } = new();
    /// <summary>Those that ship say where newer ones lie; what comes from there needn't repeat it.</summary>
    public SongData defaultSongData { get; private set; } = new();
    public SongData defaultSongDataAds { get; private set; } = new();
    /// <summary>Entries that open a link.</summary>
    public SongData songDataAds { get; private set; } = new();
    public SongData songDataCharacterTest { get; private set; } = new();
    /// <summary>Who can be tried, and with which songs.</summary>
    public CharacterConfig characterConfig { get; private set; } = new();
    /// <summary>Songs, nights and gifts of the event.</summary>
    public SongData eventSongData = new();

    // What is chosen
    /// <summary>Songs of the current mode, in the order of the weeks.</summary>
    public List<Song> listSong { get; private set; } = [];
    /// <summary>Place of the current song in listSong; not its id.</summary>
    public int currentSongId { get; private set; }
    /// <summary>It has songs of its own, so that it changes only together with them.</summary>
    public GameMode gameMode { get; private set; }
    /// <summary>By the player, for all songs; a goal or an event may want another one for a play.</summary>
    public Difficulty gameDifficultMode;
    /// <summary>Whoever needs a week then takes the one that comes next.</summary>
    public const int NoWeek = -1;
    /// <summary>In the story the week that is looked at or played, in an event the night to which the player has come.</summary>
    public int currentWeek = NoWeek;
    /// <summary>Event in play, and the name of its scene; else empty.</summary>
    public string eventId => gameMode == GameMode.EventMode ? eventSongData.eventData?.eventId ?? "" : "";
    /// <summary>What is played, or was last.</summary>
    public SongChoice Choice { get; private set; } = new(new());

    // The run
    /// <summary>Points since the last start.</summary>
    public int currentScore { get; internal set; }
    /// <summary>Of two players, the first has the first character.</summary>
    public bool isSelectPlayer1 = true;
    /// <summary>The second one sits across, and sees the upper half of the screen upside down.</summary>
    public bool isUpperHalfTurned;
    /// <summary>Layout of the touch areas in landscape, 1 to 3.</summary>
    public int tapAreaControlMode = 1;
    /// <summary>Place of the character to test in the list of characters.</summary>
    public int currentCharacterIndex;
    public CharacterData? TestedSinger => characterConfig.characterData.ElementAtOrDefault(currentCharacterIndex);

    /// <summary>For developers: a file of content/maps whose stage all songs are played on; empty for their own ones.</summary>
    public string customStage = "";
    /// <summary>Makes all that chance decides in a run repeatable.</summary>
    public ulong? runSeed;
    /// <summary>The song list was changed by the song that plays.</summary>
    public bool needUpdateListSong { get; private set; }
    SongData? newSongData;

    public string gameDifficultyText => TextUtils.ContentSuffix(gameDifficultMode);

    /// <summary>For a run and all that may change its result.</summary>
    public Dice NewDice() => new(runSeed ?? (ulong)Dice.Common.Int(0, int.MaxValue));

    public static void Reset()
    {
        RemoteConfig.onRemoteConfigLoad -= ins.OnRemoteConfigLoad;
        ins = new();
    }

    /// <summary>Loads the catalogues, once at the start of the game.</summary>
    public void Load()
    {
        songDataCharacterTest = SongData.Load("SongDataCharacterTest");
        eventSongData = SongData.Load("SongDataEvent");
        characterConfig = ContentFile.Read<CharacterConfig>(CharacterConfig.File) ?? new();
        (defaultSongData, defaultSongDataAds) = (SongData.Load("SongData"), SongData.Load(SongData.Adverts));
        UpdateSongDataAds(defaultSongDataAds);
        PrepareListSong((PlayerDataStore.IsSongDataOfThisVersion() ? SongData.LoadCached() : null) ?? defaultSongData);
        ConvertHighScoreOldToNew();
        RemoteConfig.onRemoteConfigLoad += OnRemoteConfigLoad;
    }

    /// <summary>Remote values may change prices, the order of the weeks and the difficulty, if the player hasn't chosen one.</summary>
    void OnRemoteConfigLoad()
    {
        PrepareListSong();
        if (gameDifficultMode == difficultyAtStart) gameDifficultMode = (Difficulty)GameConfig.DEFAULT_GAME_DIFFICULT_MODE;
    }
}
