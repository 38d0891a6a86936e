using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>Shows a lucky star that falls down the lanes. Once caught, it flies to the others beside the health bar.</summary>
sealed class FallingStar : Component
{
    const float FlightSpeed = 7;

    GameUI ui = null!;
    LuckyStarItem item = null!;
    Image picture = null!;
    Node target = null!;
    float sinceCaught;

    public static void AddTo(GameUI ui, LuckyStarItem item, Node target)
    {
        var image = ui.underBars.Picture("falling star", Atlas.Get("run")["falling-star"]);
        image.Enabled = false;
        image.Node.Floating().Add(new FallingStar { ui = ui, item = item, picture = image, target = target });
    }

    protected override void OnLateFrame()
    {
        picture.Enabled = item.IsFalling || item.IsActivating;
        if (item.IsFalling)
        {
            var layout = ui.controller.Layout;
            var height = layout.HitLineYOf(Side.Player) + layout.ApproachSign(Side.Player) * item.Height;
            Node.Position = ui.controller.mainCamera.WorldToScreen(new(item.X, height));
            sinceCaught = 0;
        }
        else if (item.IsActivating)
        {
            if (sinceCaught == 0) AudioManager2.Instance.PlaySFX("star-catch-1");
            sinceCaught += GameTime.Delta;
            var goal = target.ToWorld(new(0, ui.controller.PowerUps.BoostStar.IsShown ? -LuckyStars.Size : 0));
            Node.Position = Vector2.Lerp(Node.Position, goal, 1 - MathF.Exp(-FlightSpeed * GameTime.Delta));
            var size = 0.5f + 0.5f * MathF.Exp(-FlightSpeed * sinceCaught);
            Node.LocalScale = new(size * LuckyStars.Pulse(sinceCaught));
        }
    }
}
