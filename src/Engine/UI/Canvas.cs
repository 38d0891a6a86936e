using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// A part of the interface: lies over all cameras and covers the screen. Everything on it is measured in pixels of an
/// upright screen.
/// </summary>
public sealed class Canvas : Component
{
    static readonly Vector2 reference = new(1080, 1920);
    static readonly List<Canvas> all = [];
    static float foot;

    /// <summary>Those that are shown, the topmost last.</summary>
    internal static List<Canvas> All => all;

    /// <summary>Higher lies over the others; at the same order the one that was shown later.</summary>
    public int Order { get; init; }

    /// <summary>0 scales by the width, 1 by the height, shares between them mix.</summary>
    public float MatchHeight { get; init; }

    /// <summary>How much of the screen's height, from below, is taken by something that shall cover no control.</summary>
    public static float Foot
    {
        get => foot;
        set
        {
            foot = value;
            foreach (var canvas in all) canvas.Fit();
        }
    }

    /// <summary>Everything on it becomes smaller, to stand above the <see cref="Foot"/>.</summary>
    public bool MakesWay { get; init; }

    float Room => MakesWay ? Screen.Height - foot : Screen.Height;

    /// <summary>Pixels of the screen for one pixel of an upright one.</summary>
    public float Factor => MathF.Pow(Screen.Width / reference.X, 1 - MatchHeight) * MathF.Pow(Screen.Height / reference.Y, MatchHeight) * Room / Screen.Height;

    protected internal override void OnCreate()
    {
        Fit();
        Screen.Changed += Fit;
    }

    protected internal override void OnShow()
    {
        Fit();
        var at = all.FindLastIndex(other => other.Order <= Order) + 1;
        all.Insert(at, this);
    }

    protected internal override void OnHide() => all.Remove(this);

    protected internal override void OnDestroy() => Screen.Changed -= Fit;

    internal static void Reset()
    {
        all.Clear();
        foot = 0;
    }

    void Fit()
    {
        var area = Node.MakeArea();
        (area.From, area.To) = (Vector2.Zero, Vector2.Zero);
        area.Size = new Vector2(Screen.Width, Room) / Factor;
        area.Position = new(Screen.Width / 2f, Screen.Height - Room / 2);
        Node.LocalScale = new(Factor);
    }
}
