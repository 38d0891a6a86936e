using Hitline.Engine;
using Hitline.Game.Play;

namespace Hitline.Game.Hud;

/// <summary>The HUD of a run on a wide screen: flat along the upper edge, with the player on the right.</summary>
public static class WideHud
{
    const float Width = 1740, BarScale = 0.78f, Edge = 36;

    public static GameUI Build(Node scene, GameController controller)
    {
        var ui = UprightHud.Build(scene, controller);
        ui.textInfo.Node.Sized(Width, 62).TopLeft(Edge, 2);
        ui.healthBar.Mirror();
        ui.healthBar.Node.Sized(Width / BarScale, 58).TopLeft(Edge, 84);
        ui.healthBar.Node.LocalScale = new(BarScale);
        ui.timeBar.Node.Sized(Width, 44).TopLeft(Edge, 130);
        ui.underBars.TopBar(0, down: 190, margin: Edge);
        ui.gButtonSkip.TopRight(Edge, 400);
        ui.gButtonSkipTutorial.TopRight(Edge, 400);
        return ui;
    }
}
