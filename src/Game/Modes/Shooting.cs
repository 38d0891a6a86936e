using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Songs;
using Hitline.Game.Stages;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>
/// A mode in which the player moves a sight along the hit line, instead of pressing lanes. It shoots the notes that it covers.
/// </summary>
static class Shooting
{
    public static readonly PlayMode Mode = new(GameMode.FreePlayShottingGame)
    {
        Button = new("Shooting", "shooting", "FreePlayShottingGame", RemoteFeature.SHOOTING_GAME_MODE)
        {
            Teaser = "Hold and drag the Gun follow the rhythm (music)",
        },
        List = BuildList,
        Hud = (scene, controller) =>
        {
            controller.Node.Add(new GunController { game = controller });
            var ui = UprightHud.Build(scene, controller);
            ui.ShowHint("Hold the mouse button, and lead the sight to the notes");
            return ui;
        },
        Pieces = () => new() { Layout = new SightLayout(), Script = new ScriptedStage() },
    };

    static void BuildList(Node scene)
    {
        var songs = FreePlayController.BuildScene(scene, "Shooting", GameMode.FreePlayShottingGame);
        var guns = songs.Node.Button("Guns", "sand", 34, SelectGunController.Build(scene).Show, "shooting");
        songs.PlaceBesideSearch(guns.Node.Sized(270, 96));
    }
}
