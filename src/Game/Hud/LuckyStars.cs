using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Hud;

/// <summary>
/// The area beside the health bar for lucky stars: one that waits to be pressed, and those that were caught. The bars only make
/// room for it while it is needed.
/// </summary>
public sealed class LuckyStars : Component
{
    public const float Size = 132;
    const float Room = 150, HintSeconds = 6, HandY = -90;

    GameUI ui = null!;
    Node star = null!, hand = null!;
    Image picture = null!;
    float shownFor;
    bool hasRoom, wasActivating;

    public static void AddTo(GameUI ui)
    {
        var powerUps = ui.controller.PowerUps;
        var box = ui.underBars.Box("lucky stars").Sized(Size, Size).Floating();
        var star = box.Box("star").Stretch();
        var stars = new LuckyStars { ui = ui, star = star, picture = star.Add(new Image { KeepRatio = true }) };
        star.Add(new RunButton { controller = ui.controller, Click = powerUps.UseStar });
        stars.hand = box.Picture("hand", Atlas.Get("run")["hand"], 0.36f).Node.Center(24, HandY);
        star.Active = stars.hand.Active = false;
        box.Add(stars);
        foreach (var item in powerUps.FallingStars) FallingStar.AddTo(ui, item, box);
    }

    protected override void OnLateFrame()
    {
        var item = ui.controller.PowerUps.BoostStar;
        MakeRoom(item.IsShown || ui.controller.PowerUps.IsStarActive);
        if (item.IsActivating && !wasActivating) AudioManager2.Instance.PlaySFX("star-catch-2");
        wasActivating = item.IsActivating;
        star.Active = item.IsShown;
        hand.Active = star.Active && !item.IsActivating && shownFor < HintSeconds;
        if (!star.Active)
        {
            shownFor = 0;
            return;
        }
        shownFor += GameTime.Delta;
        picture.Sprite = Atlas.Get("run")[item.IsActivating ? "boost-star-on" : "boost-star-off"];
        var alpha = item.IsActivating ? 1 : 0.75f + 0.25f * MathF.Cos(shownFor * MathF.PI);
        picture.Color = picture.Color with { A = alpha };
        star.LocalScale = new(item.IsActivating ? Pulse(shownFor) : 1);
        hand.LocalPosition = hand.LocalPosition with { Y = HandY - 14 * MathF.Cos(shownFor * MathF.PI / 0.3f) };
    }

    /// <summary>Returns the scale of an active star, which pulses.</summary>
    public static float Pulse(float seconds) => 1 - 0.12f * MathF.Cos(seconds * MathF.PI / 0.2f);

    void MakeRoom(bool isNeeded)
    {
        if (hasRoom != isNeeded)
        {
            hasRoom = isNeeded;
            var change = isNeeded ? -Room : Room;
            foreach (var bar in (Node[])[ui.healthBar.Node, ui.timeBar.Node])
                bar.Sized(bar.Area!.Size.X + change / bar.LocalScale.X, bar.Area.Size.Y);
            ui.healthBar.Refresh();
        }
        var health = ui.healthBar.Node;
        var x = health.Area!.Right + (Room / 2 + 10) / health.LocalScale.X;
        var y = (health.Area.Top + health.Area.Bottom) / 2 - 16;
        Node.Position = health.ToWorld(new(x, y));
    }
}
