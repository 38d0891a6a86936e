using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.Modes;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.App;

/// <summary>A scene that holds a single song list, for modes whose list isn't a sub-screen of the hub.</summary>
sealed class ListScene : SceneController
{
    /// <param name="modes">Modes that use this scene. It shows the list of the current mode, or else of the first one.</param>
    public static void Build(Node scene, params PlayMode[] modes)
    {
        var mode = Array.Find(modes, mode => mode.Id == LevelController.ins.gameMode) ?? modes[0];
        var controller = HubStage.BuildScreen(scene).Add<ListScene>();
        var screen = controller.Node.Box(mode.Id.ToString()).Stretch();
        screen.Add(new BackKey { Press = controller.CloseSubScreen });
        mode.Screen!(screen);
        CommonPopup.Build(scene);
    }

    public override void CloseSubScreen() => LoadScene(SceneNames.SCENE_MODE_SELECT);
}
