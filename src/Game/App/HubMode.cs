using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using static Hitline.Rules.Config.SceneNames;

namespace Hitline.Game.App;

/// <summary>A way to play that the hub offers.</summary>
/// <param name="Label">Names its button in the log.</param>
public sealed record HubMode(string Caption, string Icon, GameMode Mode, string Label)
{
    public static readonly HubMode Story = new("Story", "story", GameMode.StoryMode, "StoryMode");
    public static readonly HubMode FreePlay = new("Free play", "free-play", GameMode.FreePlay, "FreePlay") { List = () => SCENE_LEVEL_SELECT };

    /// <summary>The small buttons. A setting switches each of them.</summary>
    public static readonly HubMode[] Others =
    [
        new("Rising notes", "story-rising", GameMode.StoryModeNoteUp, "NoteUp") { Switch = RemoteFeature.NOTE_UP_MODE },
        new("Practice", "practice", GameMode.PracticeFreePlay, "PracticeFreePlay") { Switch = RemoteFeature.PRACTICE_MODE_ENABLE },
        new("Landscape", "landscape", GameMode.FreePlayLandscape, "FreePlayLandscape") { Switch = RemoteFeature.FREE_PLAY_LANDSCAPE_MODE, List = () => SCENE_LEVEL_SELECT_LANDSCAPE },
        new("Stone hop", "hopping", GameMode.SkywayFreePlay, "Skyway") { Switch = RemoteFeature.SKYWAY_MODE, List = () => SCENE_LEVEL_SELECT_SKYWAY },
        new("Two players", "two-players", GameMode.TwoRumbler, "TwoRumbler") { Switch = RemoteFeature.TWO_RUMBLER_MODE, List = () => SCENE_LEVEL_SELECT_TWO_RUMBLER },
        new("Challenges", "challenges", GameMode.Challenge, "Challenge") { Switch = RemoteFeature.CHALLENGE_MODE, List = () => SCENE_CHALLENGE },
        new("Shooting", "shooting", GameMode.FreePlayShottingGame, "Shotting") { Switch = RemoteFeature.SHOOTING_GAME_MODE, List = () => SCENE_LEVEL_SELECT_SHOTTING_GAME },
        new("Food cart", "food", GameMode.Food, "Food Mode") { Switch = RemoteFeature.FOOD_MODE, List = () => LevelController.GetSceneGameName(GameMode.Food) },
        new("Character test", "character-test", GameMode.CharacterTest, "Character test") { Switch = RemoteFeature.CHARACTER_TEST_MODE, List = () => SCENE_LEVEL_SELECT_CHARACTER_TEST },
        new("Character test 2", "character-test-2", GameMode.CharacterTestV2, "Character test V2") { Switch = RemoteFeature.CHARACTER_TEST_MODE2, List = () => SCENE_LEVEL_SELECT_CHARACTER_TEST_V2 },
    ];

    public RemoteFeature? Switch { get; init; }

    /// <summary>The scene in which its songs are chosen; in the hub itself each mode has a sub-screen.</summary>
    public Func<string> List { get; init; } = () => SCENE_MODE_SELECT;

    public bool IsInHub => List() == SCENE_MODE_SELECT;

    /// <summary>Both its songs and its run can be opened.</summary>
    public bool Exists => Scenes.Has(LevelController.GetSceneGameName(Mode))
        && (IsInHub ? GameScenes.HubScreens.ContainsKey(ScreenOf(Mode)) : Scenes.Has(List()));

    /// <summary>The sub-screen of the hub in which the songs of a mode are chosen.</summary>
    public static string ScreenOf(GameMode mode) => (mode == GameMode.StoryModeNoteUp ? GameMode.StoryMode : mode).ToString();
}
