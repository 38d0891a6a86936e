using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>
/// What the player has chosen and what is being played. There is a single instance, which is empty until <see cref="Load"/>.
/// </summary>
public sealed partial class LevelController
{
    public static LevelController ins { get; private set; } = new();

    readonly Difficulty difficultyAtStart;

    LevelController() => gameDifficultMode = difficultyAtStart = (Difficulty)GameConfig.DEFAULT_GAME_DIFFICULT_MODE;

    // Catalogues
    public SongData songData { get; private set; } = new();
    /// <summary>The catalogues that ship with the game. Only they need to contain the addresses of newer ones.</summary>
    public SongData defaultSongData { get; private set; } = new();
    public SongData defaultSongDataAds { get; private set; } = new();
    /// <summary>Ad songs, which only open a link.</summary>
    public SongData songDataAds { get; private set; } = new();
    public SongData songDataCharacterTest { get; private set; } = new();
    /// <summary>The singers of the character test, and their songs.</summary>
    public CharacterConfig characterConfig { get; private set; } = new();
    /// <summary>Songs, nights and rewards of the event.</summary>
    public SongData eventSongData = new();

    // The player's choice
    /// <summary>Songs of the current mode, in the order of the weeks.</summary>
    public List<Song> listSong { get; private set; } = [];
    /// <summary>Index of the current song in <see cref="listSong"/>; not its id.</summary>
    public int currentSongId { get; private set; }
    /// <summary>Changed only together with the song list, as each mode has its own.</summary>
    public GameMode gameMode { get; private set; }
    /// <summary>The difficulty that the player has chosen for all songs. Goals and events can override it for a run.</summary>
    public Difficulty gameDifficultMode;
    /// <summary>Value of <see cref="currentWeek"/> while no week is selected; screens then select the next one to play.</summary>
    public const int NoWeek = -1;
    /// <summary>In the story, the week that is shown or played; in an event, the night that the player has reached.</summary>
    public int currentWeek = NoWeek;
    /// <summary>Id of the current event, which is also the name of its scene; empty outside events.</summary>
    public string eventId => gameMode == GameMode.EventMode ? eventSongData.eventData?.eventId ?? "" : "";
    /// <summary>What is being played, or was played last.</summary>
    public SongChoice Choice { get; private set; } = new(new());

    // The run
    /// <summary>Total score since the last start.</summary>
    public int currentScore { get; internal set; }
    /// <summary>Whether player 1, who has the lower half of the screen, sings the player's notes.</summary>
    public bool isSelectPlayer1 = true;
    /// <summary>Whether the second player sits opposite the first, so that the upper half of the screen is upside down.</summary>
    public bool isUpperHalfTurned;
    /// <summary>Layout of the touch areas in landscape, 1 to 3.</summary>
    public int tapAreaControlMode = 1;
    /// <summary>Index of the singer in the character test.</summary>
    public int currentCharacterIndex;
    public CharacterData? TestedSinger => characterConfig.characterData.ElementAtOrDefault(currentCharacterIndex);

    /// <summary>For developers: file of content/maps whose stage is used for all songs; empty for their own stages.</summary>
    public string customStage = "";
    /// <summary>Seed that makes all random decisions of a run repeatable; null for a random seed.</summary>
    public ulong? runSeed;
    /// <summary>Whether the current song has changed the song list.</summary>
    public bool needUpdateListSong { get; private set; }
    SongData? newSongData;

    public string gameDifficultyText => TextUtils.ContentSuffix(gameDifficultMode);

    /// <summary>Creates the random generator for a run and everything that can affect its result.</summary>
    public Dice NewDice() => new(runSeed ?? (ulong)Dice.Shared.Int(0, int.MaxValue));

    public static void Reset()
    {
        RemoteConfig.onRemoteConfigLoad -= ins.OnRemoteConfigLoad;
        ins = new();
    }

    /// <summary>Loads the catalogues. Called once at the start of the game.</summary>
    public void Load()
    {
        songDataCharacterTest = SongData.Load("SongDataCharacterTest");
        eventSongData = SongData.Load("SongDataEvent");
        characterConfig = ContentFile.Read<CharacterConfig>(CharacterConfig.File) ?? new();
        defaultSongData = SongData.Load("SongData");
        defaultSongDataAds = SongData.Load(SongData.AdsFile);
        UpdateSongDataAds(defaultSongDataAds);
        var cached = PlayerDataStore.IsSongDataOfThisVersion() ? SongData.LoadCached() : null;
        PrepareListSong(cached ?? defaultSongData);
        ConvertHighScoreOldToNew();
        RemoteConfig.onRemoteConfigLoad += OnRemoteConfigLoad;
    }

    /// <summary>
    /// Applies remote values: prices, the order of the weeks, and the difficulty unless the player has chosen one.
    /// </summary>
    void OnRemoteConfigLoad()
    {
        PrepareListSong();
        if (gameDifficultMode == difficultyAtStart) gameDifficultMode = (Difficulty)GameConfig.DEFAULT_GAME_DIFFICULT_MODE;
    }
}
