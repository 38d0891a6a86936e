using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>Shows a lucky star that falls down the lanes. Once caught, it flies to its place beside the health bar.</summary>
sealed class FallingStar : Component
{
    const float FlightSpeed = 7;

    GameUI ui = null!;
    LuckyStarItem item = null!;
    Image picture = null!;
    Node place = null!;
    float caughtFor;

    public static void Place(GameUI ui, LuckyStarItem item, Node place)
    {
        var image = ui.underBars.Picture("falling star", Atlas.Get("run")["falling-star"]);
        image.Enabled = false;
        image.Node.Apart().Add(new FallingStar { ui = ui, item = item, picture = image, place = place });
    }

    protected override void OnLateFrame()
    {
        picture.Enabled = item.IsFalling || item.IsActivating;
        if (item.IsFalling)
        {
            var layout = ui.controller.Layout;
            Node.Position = ui.controller.mainCamera.WorldToScreen(new(item.X, layout.LineOf(Side.Player) + layout.ComingTo(Side.Player) * item.Height));
            caughtFor = 0;
        }
        else if (item.IsActivating)
        {
            if (caughtFor == 0) AudioManager2.Instance.PlaySFX("star-catch-1");
            caughtFor += GameTime.Delta;
            Node.Position = Vector2.Lerp(Node.Position, place.ToWorld(new(0, ui.controller.Help.BoostStar.IsShown ? -LuckyStars.Size : 0)), 1 - MathF.Exp(-FlightSpeed * GameTime.Delta));
            Node.LocalScale = new((0.5f + 0.5f * MathF.Exp(-FlightSpeed * caughtFor)) * LuckyStars.Pulse(caughtFor));
        }
    }
}
