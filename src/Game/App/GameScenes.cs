using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Debug;
using Hitline.Game.Play;
using Hitline.Game.UI;

namespace Hitline.Game.App;

/// <summary>All scenes and templates by the names under which they are asked for.</summary>
public static class GameScenes
{
    /// <summary>What players see first.</summary>
    public const string First = "Demo";

    public static void Register()
    {
        Scenes.Register("Demo", DemoScene.Build);
        Scenes.Register("Gallery", GalleryScene.Build);
        Scenes.Register("Game", GameScene.Build);
        Scenes.Register("Cast", CastScene.Build);

        Cast.Register();
        Resources.Register("SceneLoadingCanvas", SceneLoading.Build);
        Resources.Register("AlphaLoadingCanvas", AlphaLoading.Build);
        Resources.Register("SceneLoadingIcon", SceneLoadingIcon.Build);
        Resources.Register("ToastHolder", ToastManager.BuildHolder);
        Resources.Register("Toast", ToastManager.BuildToast);
    }
}
