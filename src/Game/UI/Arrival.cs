using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>
/// Fades a screen in whenever it is shown, and out when it is hidden. It takes no touches at first: the second half of a double click on what
/// opened it must not press what now lies there.
/// </summary>
public sealed class Arrival : Component
{
    const float FadeSeconds = 0.22f;

    /// <summary>The time in which a panel fades out.</summary>
    public const float LeaveSeconds = 0.14f;

    /// <summary>Scale of a part that has its room already, but is not seen yet.</summary>
    public static readonly Vector2 Unseen = new(0.001f);

    readonly Group group;

    /// <summary>For screens whose controls harm nobody.</summary>
    public bool TakesTouchesAtOnce { get; init; }

    public Arrival(Node screen) => group = screen.Add(new Group { Lingers = LeaveSeconds });

    /// <summary>Lets a part of a screen appear: it swells to its size.</summary>
    public static void Pop(Node part)
    {
        part.Active = true;
        part.LocalScale = new(0.9f);
        Tweens.Scale(part, 1, 0.18f).With(Ease.OutBack).InRealTime();
    }

    protected override void OnShow()
    {
        Tweens.Fade(group, 1, FadeSeconds).From(0).InRealTime();
        if (TakesTouchesAtOnce) return;
        group.Touchable = false;
        Tweens.After(this, Fingers.DoubleClickSeconds, () => group.Touchable = true).InRealTime();
    }
}
