using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Game.Settings;
using Hitline.Game.UI;

namespace Hitline.Game.Modes;

/// <summary>The scene in which songs are played, with the pieces of the chosen mode.</summary>
public static class RunScene
{
    public static void Build(Node scene)
    {
        var mode = PlayMode.Enter(scene.Name);
        if (mode.Scene is { } fill) fill(scene);
        else BuildRun(scene, mode);
        CommonPopup.Build(scene);
    }

    /// <summary>Adds the run of a song with its cameras, music and HUD.</summary>
    public static GameController BuildRun(Node scene, PlayMode mode)
    {
        var song = new Node("song", scene);
        var controller = new Node("run", scene).Add(new GameController
        {
            Pieces = mode.Pieces(),
            musicController = song.Add(new MusicController { musicPlayer = song.Add<MusicPlayer>() }),
            mainCamera = View.Field.AddCamera(scene, "field camera", new() { IsMain = true, Layers = Layers.Field, Order = 1 }),
            mapCamera = View.Stage.AddCamera(scene, "stage camera", new() { Layers = Layers.Map }),
            background = new Node("background", scene),
        });
        controller.gameUI = mode.Hud(scene, controller);
        if (scene.Find<SettingPanel>(withHidden: true) is { } settings) settings.Closed += controller.ApplySettings;
        return controller;
    }
}
