using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;

namespace Hitline.Game.Hud;

/// <summary>
/// The HUD of a match between two players. All bars are on a band between the halves, and the stage behind them is dimmed.
/// </summary>
public static class TwoPlayerHud
{
    const float BandHeight = 240, BarWidth = 898, Dimness = 0.82f;

    static readonly Color rail = Color.Hex("#7A4A5E"), upper = Color.Hex("#151A40");

    public static GameUI Build(Node scene, GameController controller)
    {
        Dim(controller.Node, "upper water", upper, 1);
        Dim(controller.Node, "lower water", Theme.River, -1);

        var ui = UprightHud.Build(scene, controller);
        scene.Find<HitEffects>(withHidden: true)!.ComboOf = side => controller.CurrentRun.Match![side].Combo;
        var band = ui.Node.Plate("band", "", Theme.Deep).Sized(1080, BandHeight).Center();
        band.SiblingIndex = 0;
        band.Plate("rail", "", rail).TopBar(12);
        band.Plate("rail", "", rail).BottomBar(12);
        ui.healthBar.Node.Sized(BarWidth, 88).Left(Kit.Margin);
        ui.timeBar.Node.Sized(420, MusicTimeBar.Height).Center(180, -84);
        var groove = ui.timeBar.sliderTime.Node.Plate("ground", "pill", Theme.Dusk).Stretch();
        groove.SiblingIndex = 0;
        ui.buttonPause.Right(Kit.Margin);
        ui.countIn.Node.Center();
        ui.ShownHealth = TwoRumblerHealthBar.Build(band, ui.healthBar, controller).ScoreShare;
        return ui;
    }

    static void Dim(Node parent, string name, Color color, int side)
    {
        var half = new Node(name, parent) { LocalPosition = new(0, 3 * side) };
        half.Add(new SpriteView
        {
            Sprite = Sprite.White, Size = new(6, 6), Color = color.Fade(Dimness), Order = DrawOrders.Lanes - 1,
        });
    }
}
