using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Debug;
using Hitline.Game.Flow;
using Hitline.Game.Leaderboards;
using Hitline.Game.Modes;
using Hitline.Game.Play;
using Hitline.Game.Results;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.App;

/// <summary>Registers all scenes and templates by name.</summary>
public static class GameScenes
{
    public static void Register()
    {
        Add(SceneNames.SCENE_HOME, HomeScene.Build);
        Add(SceneNames.SCENE_MODE_SELECT, ModeSelectScene.Build);
        Add(SceneNames.SCENE_GAME_RESULT, ResultScene.Build);
        Add(SceneNames.SCENE_TWO_RUMBLER_GAME_RESULT, TwoRumblerResultScene.Build);
        Add(SceneNames.SCENE_FOOD_GAME_RESULT, FoodResultScene.Build);
        Add(SceneNames.SCENE_CHALLENGE_GAME_RESULT, ChallengeResultScene.Build);
        Add(SceneNames.SCENE_LEADERBOARD, LeaderboardController.Build);
        Add("LevelSelect2", scene => ListScene.Build(scene, FreePlay.Mode, Practice.Mode));
        Add("LevelSelectLandscape", scene => ListScene.Build(scene, Landscape.Mode));
        Add("LevelSelectTwoRumbler", scene => ListScene.Build(scene, TwoPlayers.Mode));
        Add("CharacterSelect", scene => ListScene.Build(scene, CharacterTest.Mode));
        Add("Challenge", scene => ListScene.Build(scene, Challenges.Mode));
        foreach (var mode in PlayMode.All)
        {
            Add(mode.Mode.Scene, RunScene.Build);
            if (mode.Mode.ChallengeScene is { Length: > 0 } challenge) Add(challenge, RunScene.Build);
            if (mode.List is { } list) Add(mode.Mode.List(), list);
        }
        if (LevelController.ins.eventSongData.eventData is { } data) Add(data.eventId, EventController.Build);
        Add("Demo", DemoScene.Build);
        Add("Gallery", GalleryScene.Build);
        Add("Cast", CastScene.Build);
        Add("Stage", StageScene.Build);
        Add("Playground", PlaygroundScene.Build);
        Add("Pictures", CustomObjectCollectionManagerTool.Build);
        Add("Import", RhythmDataConverter.Build);
        Add("Beats", GenerateDataController.Build);
        Add("Checks", ChecksScene.Build);
        Add("RunTools", RunTools.Build);

        Cast.Register();
        TutorialHints.Register();
        Resources.Register("SceneLoadingCanvas", SceneLoading.Build);
        Resources.Register("AlphaLoadingCanvas", AlphaLoading.Build);
        Resources.Register("SceneLoadingIcon", SceneLoadingIcon.Build);
        Resources.Register("ToastHolder", ToastManager.BuildHolder);
        Resources.Register("Toast", ToastManager.BuildToast);
    }

    /// <summary>Registers a scene that switches the screen to its orientation before it is built.</summary>
    static void Add(string name, Action<Node> build) => Scenes.Register(name, scene =>
    {
        Screen.Landscape = Mode.IsWideScene(name);
        build(scene);
    });
}
