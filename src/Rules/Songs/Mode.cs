using System.Globalization;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Storage;
using static Hitline.Rules.Config.GameConfig;
using static Hitline.Rules.Config.GameMode;
using static Hitline.Rules.Config.SceneNames;

namespace Hitline.Rules.Songs;

/// <summary>The properties of a game mode, apart from the rules of its runs and its appearance.</summary>
/// <param name="Scene">The scene in which the mode is played.</param>
public sealed record Mode(GameMode Id, string Scene)
{
    static readonly Mode[] all =
    [
        new(FreePlay, SCENE_GAME)
        {
            List = () => SCENE_LEVEL_SELECT,
            ChallengeScene = SCENE_GAME_CHALLENGE,
            Rising = FreePlayNoteUp,
            SellsSongs = true,
            RecommendsSongs = true,
            OffersPractice = true,
        },
        new(StoryMode, SCENE_GAME)
        {
            ChallengeScene = SCENE_GAME_CHALLENGE,
            Takes = song => !song.isFreePlayOnly,
            SongMode = FreePlay,
            IsStory = true,
            OffersPractice = true,
        },
        new(EventMode, SCENE_GAME) { List = () => LevelController.ins.eventId, Songs = level => level.eventSongData.listSong },
        new(Challenge, SCENE_GAME_CHALLENGE)
        {
            UnlockWeek = () => CHALLENGE_UNLOCK_WEEK,
            List = () => SCENE_CHALLENGE,
            Coins = choice => choice.gameModeChallenge == SkywayFreePlay
                ? [NUM_COIN_BONUS_EACH_SONG_CHALLENGE]
                : [
                    NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY,
                    NUM_COIN_BONUS_EACH_SONG_CHALLENGE,
                    NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD,
                    NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL,
                ],
            MultipliesCoins = false,
        },
        new(SkywayFreePlay, SCENE_GAME_SKYWAY)
        {
            UnlockWeek = () => SKYWAY_MODE_UNLOCK_WEEK,
            List = () => SCENE_LEVEL_SELECT_SKYWAY,
            ChallengeScene = SCENE_GAME_CHALLENGE_SKYWAY,
            IsIgnoreHealthChangeFromTool = true,
            SellsSongs = true,
            Coins = _ => [NUM_COIN_BONUS_EACH_SONG_SKYWAY],
            MultipliesCoins = false,
        },
        new(FreePlayShottingGame, SCENE_GAME_SHOTTING_GAME)
        {
            UnlockWeek = () => SHOTTING_GAME_MODE_UNLOCK_WEEK,
            List = () => SCENE_LEVEL_SELECT_SHOTTING_GAME,
            ChallengeScene = SCENE_GAME_CHALLENGE_SHOOTING_GAME,
            IsIgnoreHealthChangeFromTool = true,
            SellsSongs = true,
            RecommendsSongs = true,
            Coins = _ =>
            [
                NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY,
                NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME,
                NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD,
                NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL,
            ],
        },
        new(CharacterTest, SCENE_GAME_CHARACTER_TEST)
        {
            UnlockWeek = () => CHARACTER_TEST_MODE_UNLOCK_WEEK,
            List = () => SCENE_LEVEL_SELECT_CHARACTER_TEST,
            Songs = level => level.songDataCharacterTest.listSong,
            ChartFolder = "LevelCharacterTest",
            IsIgnoreHealthChangeFromTool = true,
            Coins = _ => [NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST],
            MultipliesCoins = false,
        },
        new(FreePlayNoteUp, SCENE_GAME_NOTE_UP)
        {
            List = () => SCENE_LEVEL_SELECT,
            ChallengeScene = SCENE_GAME_CHALLENGE_NOTE_UP,
            Takes = song => song.hasNoteUpMode,
            SellsSongs = true,
            RecommendsSongs = true,
        },
        new(StoryModeNoteUp, SCENE_GAME_NOTE_UP)
        {
            UnlockWeek = () => NODE_UP_MODE_UNLOCK_WEEk,
            Takes = song => !song.isFreePlayOnly && song.hasNoteUpMode,
            SongMode = FreePlayNoteUp,
            IsStory = true,
        },
        new(TwoRumbler, SCENE_GAME_TWO_RUMBLER)
        {
            UnlockWeek = () => TWO_RUMBLER_MODE_UNLOCK_WEEK,
            List = () => SCENE_LEVEL_SELECT_TWO_RUMBLER,
            TwoPlayers = true,
            IsIgnoreHealthChangeFromTool = true,
            SellsSongs = true,
        },
        new(Food, SCENE_GAME + "Food") { IsIgnoreHealthChangeFromTool = true, HasRevivalGrace = false },
        new(CharacterTestV2, SCENE_GAME_CHARACTER_TEST_V2)
        {
            List = () => SCENE_LEVEL_SELECT_CHARACTER_TEST_V2,
            Takes = song => song.hasVocal,
            SingsOpponent = true,
            Difficulty = Config.Difficulty.hard,
            IsIgnoreHealthChangeFromTool = true,
            Coins = _ => [NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST],
            MultipliesCoins = false,
        },
        new(FreePlayLandscape, SCENE_GAME_LANDSCAPE)
        {
            List = () => SCENE_LEVEL_SELECT_LANDSCAPE,
            Rising = FreePlayNoteUpLandscape,
            IsWide = true,
            SellsSongs = true,
            RecommendsSongs = true,
        },
        new(FreePlayNoteUpLandscape, SCENE_GAME_NOTE_UP_LANDSCAPE)
        {
            List = () => SCENE_LEVEL_SELECT_LANDSCAPE,
            Takes = song => song.hasNoteUpMode,
            IsWide = true,
            SellsSongs = true,
        },
        new(PracticeFreePlay, SCENE_GAME) { List = () => SCENE_LEVEL_SELECT, IsPractice = true, SellsSongs = true },
    ];

    /// <summary>Returns the scene in which songs are chosen, and to which players return.</summary>
    public Func<string> List { get; init; } = () => SCENE_MODE_SELECT;

    /// <summary>The scene in which challenges are played in this mode; empty if there are none.</summary>
    public string ChallengeScene { get; init; } = "";

    /// <summary>Returns the story week that unlocks the mode; null, or a number below 0, if it is always open.</summary>
    public Func<int>? UnlockWeek { get; init; }

    /// <summary>Whether songs come in weeks, one after the other.</summary>
    public bool IsStory { get; init; }

    /// <summary>Whether songs come one after the other, in weeks or in the nights of an event.</summary>
    public bool HasWeeks => IsStory || Id == EventMode;

    /// <summary>Whether runs are only practice: without score or coins, and with unlimited revivals.</summary>
    public bool IsPractice { get; init; }

    /// <summary>Whether two players compete, each on one side.</summary>
    public bool TwoPlayers { get; init; }

    /// <summary>Whether the player always sings the opponent's part.</summary>
    public bool SingsOpponent { get; init; }

    /// <summary>The only difficulty of the mode; null if players can choose.</summary>
    public Difficulty? Difficulty { get; init; }

    /// <summary>
    /// Whether players choose the difficulty for each song. Challenges, nights of an event and the food mode set their own.
    /// </summary>
    public bool LetsChooseDifficulty => Difficulty is null && Id is not (Challenge or EventMode or Food);

    /// <summary>Whether songs can be played with the music of another one.</summary>
    public bool CanCustomMusicSong => !IsStory && Id != Challenge;

    /// <summary>Whether the events of stages leave health unchanged.</summary>
    public bool IsIgnoreHealthChangeFromTool { get; init; }

    /// <summary>Whether the player takes no damage for a while after a revival.</summary>
    public bool HasRevivalGrace { get; init; } = true;

    /// <summary>The mode in which the same songs are played with rising notes; null for none.</summary>
    public GameMode? Rising { get; init; }

    /// <summary>The mode in whose list songs are unlocked and rising notes are switched on.</summary>
    public GameMode ListMode => Array.Find(all, mode => mode.Rising == Id)?.Id ?? Id;

    /// <summary>Whether the mode is played on a wide screen.</summary>
    public bool IsWide { get; init; }

    /// <summary>Whether players whose sound may be delayed are asked about it after a song.</summary>
    public bool OffersSoundCheck => !IsWide && Id != Food;

    /// <summary>Returns the songs from which <see cref="Takes"/> selects those of the mode.</summary>
    public Func<LevelController, List<Song>> Songs { get; init; } = level => level.songData.listSong;
    public Predicate<Song> Takes { get; init; } = _ => true;

    /// <summary>Folder of the charts that ship for the mode.</summary>
    public string ChartFolder { get; init; } = "Level";

    /// <summary>
    /// Returns the coins for won songs that set no amount themselves, from easy to hell; a single amount applies to all.
    /// </summary>
    public Func<SongChoice, int[]> Coins { get; init; } = _ =>
        [NUM_COIN_BONUS_EACH_SONG_EASY, NUM_COIN_BONUS_EACH_SONG, NUM_COIN_BONUS_EACH_SONG_HARD, NUM_COIN_BONUS_EACH_SONG_HELL];

    /// <summary>Whether the character's coin multiplier applies.</summary>
    public bool MultipliesCoins { get; init; } = true;

    /// <summary>Name and icon of the screen to which players return after a song.</summary>
    public (string Name, string Icon) WayBack => Id switch
    {
        _ when IsStory || (IsPractice && ComesFromStory) => ("Story", "story"),
        Challenge => ("Challenges", "challenges"),
        EventMode when LevelController.ins.eventSongData.eventData is { } data => (data.eventName, "event"),
        CharacterTest => ("Character test", "character-test"),
        _ when SellsSongs || Id == CharacterTestV2 => ("Songs", "song"),
        _ => ("Home", "home"),
    };

    /// <summary>Whether the player came from the story, to practise a lost song, and returns there.</summary>
    bool ComesFromStory => PlayerDataStore.SubScreen(List()).Value.StartsWith(nameof(StoryMode), StringComparison.Ordinal);

    // On the result screen
    /// <summary>Whether locked songs can be unlocked on the result screen.</summary>
    public bool SellsSongs { get; init; }
    public bool RecommendsSongs { get; init; }
    /// <summary>Whether the player can practise a lost song.</summary>
    public bool OffersPractice { get; init; }

    /// <summary>The mode under which the best scores of songs are saved.</summary>
    public GameMode SongMode { get; init; } = Id;

    /// <summary>Inserts the name of the mode into a text, both in the player's language.</summary>
    public string FillInName(string english)
    {
        var text = TextTranslator.Translate(english);
        var name = TextTranslator.Translate(TextUtils.GetEnumDescription(Id));
        return string.Format(CultureInfo.InvariantCulture, text, name);
    }

    static readonly HashSet<string> runScenes = [.. all.Select(mode => mode.Scene), .. all.Select(mode => mode.ChallengeScene)];

    /// <summary>Whether songs are played in a scene.</summary>
    public static bool IsRunScene(string scene) => runScenes.Contains(scene);

    /// <summary>Whether players return to a scene after a song.</summary>
    public static bool IsListScene(string scene) => Array.Exists(all, mode => mode.List() == scene);

    public static bool IsWideScene(string scene) => Array.Exists(all, mode => mode.IsWide && mode.Scene == scene);

    /// <summary>Returns a mode in whose list the player has unlocked a song; null for none.</summary>
    public static Mode? FindUnlockedIn(Song song) =>
        Array.Find(all, mode => mode.SellsSongs && mode.ListMode == mode.Id && PlayerDataStore.WasSongOpened(mode.Id, song.id));

    public static Mode Of(GameMode id)
    {
        foreach (var mode in all)
            if (mode.Id == id) return mode;
        throw new ArgumentOutOfRangeException(nameof(id));
    }
}
