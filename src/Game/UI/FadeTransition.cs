using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>
/// Fades a screen in when it is shown, and out when it is hidden. Ignores touches at first, so that the second half of a double
/// click doesn't press anything on the new screen or on the one below.
/// </summary>
public sealed class FadeTransition : Component
{
    const float FadeSeconds = 0.22f;

    /// <summary>Seconds in which a panel fades out.</summary>
    public const float LeaveSeconds = 0.14f;

    /// <summary>Scale of a part that takes up its room, but isn't visible yet.</summary>
    public static readonly Vector2 HiddenScale = new(0.001f);

    readonly Fader fader;

    /// <summary>Whether touches count at once, for screens where a wrong press does no harm.</summary>
    public bool TakesTouchesAtOnce { get; init; }

    public FadeTransition(Node screen) => fader = screen.Add(new Fader { FadeOutSeconds = LeaveSeconds });

    /// <summary>Shows a part of a screen, which quickly grows to its size.</summary>
    public static void PopIn(Node part)
    {
        part.Active = true;
        part.LocalScale = new(0.9f);
        Tweens.Scale(part, 1, 0.18f).With(Ease.OutBack).InRealTime();
    }

    /// <summary>Ignores touches for the length of a double click. Must be called when a visible screen gets other buttons.</summary>
    public void IgnoreTouches()
    {
        fader.SwallowsTouches = true;
        Tweens.Stop(this);
        Tweens.After(this, UIInput.DoubleClickSeconds, () => fader.SwallowsTouches = false).InRealTime();
    }

    protected override void OnShow()
    {
        Tweens.Fade(fader, 1, FadeSeconds).From(0).InRealTime();
        if (!TakesTouchesAtOnce) IgnoreTouches();
    }
}
