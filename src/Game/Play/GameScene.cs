using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Settings;
using Hitline.Game.UI;

namespace Hitline.Game.Play;

/// <summary>The scene in which a song is played.</summary>
public static class GameScene
{
    public static void Build(Node scene)
    {
        var song = new Node("song", scene);
        var controller = new Node("run", scene).Add(new GameController
        {
            musicController = song.Add(new MusicController { musicPlayer = song.Add<MusicPlayer>() }),
            mainCamera = new Node("field camera", scene).Add(new Camera { IsMain = true, Layers = Layers.Field, Order = 1 }),
            mapCamera = new Node("stage camera", scene).Add(new Camera { Layers = Layers.Map }),
            background = new Node("background", scene),
        });
        controller.gameUI = Hud.Place(scene, controller);
        if (scene.Find<SettingPanel>(withHidden: true) is { } settings) settings.Closed += controller.ApplySettings;
        CommonPopup.Place(scene);
    }
}
