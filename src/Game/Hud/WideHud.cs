using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;

namespace Hitline.Game.Hud;

/// <summary>The HUD of a run on a wide screen: flat along the upper edge, with the player on the right.</summary>
public static class WideHud
{
    const float Width = 1740, BarScale = 0.78f;

    public static GameUI Build(Node scene, GameController controller)
    {
        var ui = UprightHud.Build(scene, controller);
        ui.textInfo.Node.Sized(Width, 62).TopLeft(Kit.Margin, 2);
        ui.healthBar.Mirror();
        ui.healthBar.Node.Sized(Width / BarScale, HealthBar.Height).TopLeft(Kit.Margin, 84);
        ui.healthBar.Node.LocalScale = new(BarScale);
        ui.timeBar.Node.Sized(Width, MusicTimeBar.Height).TopLeft(Kit.Margin, 130);
        ui.underBars.TopBar(0, down: 190, margin: Kit.Margin);
        ui.gButtonSkip.TopRight(Kit.Margin, 400);
        ui.gButtonSkipTutorial.TopRight(Kit.Margin, 400);
        return ui;
    }
}
