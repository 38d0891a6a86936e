using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Debug;
using Hitline.Game.Flow;
using Hitline.Game.Modes;
using Hitline.Game.Play;
using Hitline.Game.Results;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.App;

/// <summary>All scenes and templates by the names under which they are asked for.</summary>
public static class GameScenes
{
    public static void Register()
    {
        Scenes.Register(SceneNames.SCENE_HOME, HomeScene.Build);
        Scenes.Register(SceneNames.SCENE_MODE_SELECT, ModeSelectScene.Build);
        Scenes.Register(SceneNames.SCENE_GAME_RESULT, ResultScene.Build);
        Scenes.Register("LevelSelect2", FreePlayController.BuildScene);
        foreach (var mode in PlayMode.All) Scenes.Register(mode.Mode.Scene, RunScene.Build);
        Scenes.Register("Demo", DemoScene.Build);
        Scenes.Register("Gallery", GalleryScene.Build);
        Scenes.Register("Cast", CastScene.Build);
        Scenes.Register("Stage", StageScene.Build);

        Cast.Register();
        TutorialHints.Register();
        Resources.Register("SceneLoadingCanvas", SceneLoading.Build);
        Resources.Register("AlphaLoadingCanvas", AlphaLoading.Build);
        Resources.Register("SceneLoadingIcon", SceneLoadingIcon.Build);
        Resources.Register("ToastHolder", ToastManager.BuildHolder);
        Resources.Register("Toast", ToastManager.BuildToast);
    }
}
