using System.Globalization;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Storage;
using static Hitline.Rules.Config.GameConfig;
using static Hitline.Rules.Config.GameMode;
using static Hitline.Rules.Config.SceneNames;

namespace Hitline.Rules.Songs;

/// <summary>What a way to play is, apart from the rules of its run and from what is seen of it.</summary>
/// <param name="Scene">In which it is played.</param>
public sealed record Mode(GameMode Id, string Scene)
{
    static readonly Mode[] all =
    [
        new(FreePlay, SCENE_GAME)
        {
            List = () => SCENE_LEVEL_SELECT, ChallengeScene = SCENE_GAME_CHALLENGE, SellsSongs = true, RecommendsSongs = true, OffersPractice = true,
            Rising = FreePlayNoteUp,
        },
        new(StoryMode, SCENE_GAME)
        {
            ChallengeScene = SCENE_GAME_CHALLENGE, IsStory = true, Takes = song => !song.isFreePlayOnly, SongMode = FreePlay, OffersPractice = true,
        },
        new(EventMode, SCENE_GAME) { List = () => LevelController.ins.eventId, Songs = level => level.eventSongData.listSong },
        new(Challenge, SCENE_GAME_CHALLENGE)
        {
            OpensAfter = () => CHALLENGE_UNLOCK_WEEK,
            List = () => SCENE_CHALLENGE,
            Coins = choice => choice.gameModeChallenge == SkywayFreePlay ? [NUM_COIN_BONUS_EACH_SONG_CHALLENGE]
                : [NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY, NUM_COIN_BONUS_EACH_SONG_CHALLENGE, NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD,
                    NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL],
            MultipliesCoins = false,
        },
        new(SkywayFreePlay, SCENE_GAME_SKYWAY)
        {
            OpensAfter = () => SKYWAY_MODE_UNLOCK_WEEK,
            IsIgnoreHealthChangeFromTool = true, List = () => SCENE_LEVEL_SELECT_SKYWAY, ChallengeScene = SCENE_GAME_CHALLENGE_SKYWAY, SellsSongs = true,
            Coins = _ => [NUM_COIN_BONUS_EACH_SONG_SKYWAY], MultipliesCoins = false,
        },
        new(FreePlayShottingGame, SCENE_GAME_SHOTTING_GAME)
        {
            OpensAfter = () => SHOTTING_GAME_MODE_UNLOCK_WEEK,
            IsIgnoreHealthChangeFromTool = true, List = () => SCENE_LEVEL_SELECT_SHOTTING_GAME, ChallengeScene = SCENE_GAME_CHALLENGE_SHOOTING_GAME, SellsSongs = true, RecommendsSongs = true,
            Coins = _ => [NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY, NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME,
                NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD, NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL],
        },
        new(CharacterTest, SCENE_GAME_CHARACTER_TEST)
        {
            OpensAfter = () => CHARACTER_TEST_MODE_UNLOCK_WEEK,
            IsIgnoreHealthChangeFromTool = true, List = () => SCENE_LEVEL_SELECT_CHARACTER_TEST, Songs = level => level.songDataCharacterTest.listSong, ChartFolder = "LevelCharacterTest",
            Coins = _ => [NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST], MultipliesCoins = false,
        },
        new(FreePlayNoteUp, SCENE_GAME_NOTE_UP)
        {
            List = () => SCENE_LEVEL_SELECT, ChallengeScene = SCENE_GAME_CHALLENGE_NOTE_UP, Takes = song => song.hasNoteUpMode, SellsSongs = true, RecommendsSongs = true,
        },
        new(StoryModeNoteUp, SCENE_GAME_NOTE_UP)
        {
            OpensAfter = () => NODE_UP_MODE_UNLOCK_WEEk,
            IsStory = true, Takes = song => !song.isFreePlayOnly && song.hasNoteUpMode, SongMode = FreePlayNoteUp,
        },
        new(TwoRumbler, SCENE_GAME_TWO_RUMBLER)
        {
            OpensAfter = () => TWO_RUMBLER_MODE_UNLOCK_WEEK,
            TwoPlayers = true, IsIgnoreHealthChangeFromTool = true, SellsSongs = true, List = () => SCENE_LEVEL_SELECT_TWO_RUMBLER,
        },
        new(Food, SCENE_GAME + "Food") { IsIgnoreHealthChangeFromTool = true, SparesRevived = false },
        new(CharacterTestV2, SCENE_GAME_CHARACTER_TEST_V2)
        {
            IsIgnoreHealthChangeFromTool = true, List = () => SCENE_LEVEL_SELECT_CHARACTER_TEST_V2, Takes = song => song.hasVocal,
            SingsOpponent = true, Difficulty = Config.Difficulty.hard,
            Coins = _ => [NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST], MultipliesCoins = false,
        },
        new(FreePlayLandscape, SCENE_GAME_LANDSCAPE)
        {
            List = () => SCENE_LEVEL_SELECT_LANDSCAPE, IsWide = true, SellsSongs = true, RecommendsSongs = true, Rising = FreePlayNoteUpLandscape,
        },
        new(FreePlayNoteUpLandscape, SCENE_GAME_NOTE_UP_LANDSCAPE)
        {
            List = () => SCENE_LEVEL_SELECT_LANDSCAPE, IsWide = true, Takes = song => song.hasNoteUpMode, SellsSongs = true,
        },
        new(PracticeFreePlay, SCENE_GAME) { List = () => SCENE_LEVEL_SELECT, IsPractice = true, SellsSongs = true },
    ];

    /// <summary>The scene in which its songs are chosen, and to which players return.</summary>
    public Func<string> List { get; init; } = () => SCENE_MODE_SELECT;

    /// <summary>The scene in which it is played for the goal of a challenge.</summary>
    public string ChallengeScene { get; init; } = "";

    /// <summary>The week of the story that opens it; none, or a number below 0, when it is always open.</summary>
    public Func<int>? OpensAfter { get; init; }

    /// <summary>Songs come in weeks, and one after the other.</summary>
    public bool IsStory { get; init; }

    /// <summary>Songs come in weeks, or in the nights of an event, and one after the other.</summary>
    public bool HasWeeks => IsStory || Id == EventMode;

    /// <summary>No points, no coins, any number of revivals.</summary>
    public bool IsPractice { get; init; }

    /// <summary>A match of two people, who have a side each.</summary>
    public bool TwoPlayers { get; init; }

    /// <summary>The player always sings the opponent's part.</summary>
    public bool SingsOpponent { get; init; }

    /// <summary>The difficulty in which it is always played; none when players choose.</summary>
    public Difficulty? Difficulty { get; init; }

    /// <summary>Players choose it for each song. Challenges, the nights of an event and the food cart have their own.</summary>
    public bool LetsChooseDifficulty => Difficulty is null && Id is not (Challenge or EventMode or Food);

    /// <summary>Songs can be sung to the music of another.</summary>
    public bool CanCustomMusicSong => !IsStory && Id != Challenge;

    /// <summary>Events of stages don't change health.</summary>
    public bool IsIgnoreHealthChangeFromTool { get; init; }

    /// <summary>For a while after a revival nothing hurts.</summary>
    public bool SparesRevived { get; init; } = true;

    /// <summary>The mode in which its songs have rising notes, if they can.</summary>
    public GameMode? Rising { get; init; }

    /// <summary>The mode in whose list its songs are opened, and rising notes switched on.</summary>
    public GameMode OpensIn => Array.Find(all, mode => mode.Rising == Id)?.Id ?? Id;

    /// <summary>Across a wide screen.</summary>
    public bool IsWide { get; init; }

    /// <summary>After its songs, players who may hear them late are asked about it.</summary>
    public bool OffersSoundCheck => !IsWide && Id != Food;

    /// <summary>The catalogue from which it takes its songs, and which of them.</summary>
    public Func<LevelController, List<Song>> Songs { get; init; } = level => level.songData.listSong;
    public Predicate<Song> Takes { get; init; } = _ => true;

    /// <summary>Of the charts that ship for it.</summary>
    public string ChartFolder { get; init; } = "Level";

    /// <summary>Coins for a won song that names none itself, from easy to hell; a single amount holds for all.</summary>
    public Func<SongChoice, int[]> Coins { get; init; } = _ =>
        [NUM_COIN_BONUS_EACH_SONG_EASY, NUM_COIN_BONUS_EACH_SONG, NUM_COIN_BONUS_EACH_SONG_HARD, NUM_COIN_BONUS_EACH_SONG_HELL];

    /// <summary>Some characters earn a multiple.</summary>
    public bool MultipliesCoins { get; init; } = true;

    /// <summary>What players come back to after a song: the words of the way there, and its icon.</summary>
    public (string Name, string Icon) WayBack => Id switch
    {
        _ when IsStory || (IsPractice && ComesFromStory) => ("Story", "story"),
        Challenge => ("Challenges", "challenges"),
        EventMode when LevelController.ins.eventSongData.eventData is { } data => (data.eventName, "event"),
        CharacterTest => ("Character test", "character-test"),
        _ => SellsSongs || Id == CharacterTestV2 ? ("Songs", "song") : ("Home", "home"),
    };

    /// <summary>A lost song of the story can be practised, and players come back to where they were before.</summary>
    bool ComesFromStory => PlayerDataStore.SubScreen(List()).Value.StartsWith(nameof(StoryMode), StringComparison.Ordinal);

    // On the result screen
    /// <summary>Closed songs can be opened there.</summary>
    public bool SellsSongs { get; init; }
    public bool RecommendsSongs { get; init; }
    /// <summary>A lost song can be practised.</summary>
    public bool OffersPractice { get; init; }

    /// <summary>The mode under which the best scores of its songs are kept.</summary>
    public GameMode SongMode { get; init; } = Id;

    /// <summary>Puts its name into a text, both in the player's language.</summary>
    public string Tell(string english) =>
        string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), TextTranslator.Translate(TextUtils.GetEnumDescription(Id)));

    static readonly HashSet<string> runScenes = [.. all.Select(mode => mode.Scene), .. all.Select(mode => mode.ChallengeScene)];

    /// <summary>Something is sung in the scene.</summary>
    public static bool IsRunScene(string scene) => runScenes.Contains(scene);

    /// <summary>Players come back to it from a song.</summary>
    public static bool IsListScene(string scene) => Array.Exists(all, mode => mode.List() == scene);

    public static bool IsWideScene(string scene) => Array.Exists(all, mode => mode.IsWide && mode.Scene == scene);

    /// <summary>A mode in whose list the player has opened a song.</summary>
    public static Mode? WhereOpen(Song song) =>
        Array.Find(all, mode => mode.SellsSongs && mode.OpensIn == mode.Id && PlayerDataStore.WasSongOpened(mode.Id, song.id));

    public static Mode Of(GameMode id)
    {
        foreach (var mode in all)
            if (mode.Id == id) return mode;
        throw new ArgumentOutOfRangeException(nameof(id));
    }
}
