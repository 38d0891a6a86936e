using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// A part of the interface, which lies on top of all cameras and covers the screen. Everything on it is measured in pixels
/// of a portrait screen.
/// </summary>
public sealed class Canvas : Component
{
    static readonly Vector2 reference = new(1080, 1920);
    static readonly List<Canvas> all = [];
    static float bottomInset;

    /// <summary>All canvases that are shown, the topmost last.</summary>
    internal static List<Canvas> All => all;

    /// <summary>A canvas with a higher order lies on top. With equal orders, the one that was shown later does.</summary>
    public int Order { get; init; }

    /// <summary>Whether the canvas scales with the screen's width (0), its height (1) or a mixture (in between).</summary>
    public float MatchHeight { get; init; }

    /// <summary>Height that an ad covers at the bottom of the screen, in screen pixels. Controls keep clear of it.</summary>
    public static float BottomInset
    {
        get => bottomInset;
        set
        {
            bottomInset = value;
            foreach (var canvas in all) canvas.Fit();
        }
    }

    /// <summary>Whether everything on the canvas shrinks to leave the <see cref="BottomInset"/> free.</summary>
    public bool IsInset { get; init; }

    float UsableHeight => IsInset ? Screen.Height - bottomInset : Screen.Height;

    /// <summary>Screen pixels per pixel of a portrait screen.</summary>
    public float ScaleFactor
    {
        get
        {
            var fromWidth = MathF.Pow(Screen.Width / reference.X, 1 - MatchHeight);
            var fromHeight = MathF.Pow(Screen.Height / reference.Y, MatchHeight);
            return fromWidth * fromHeight * UsableHeight / Screen.Height;
        }
    }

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
        bottomInset = 0;
    }

    void Fit()
    {
        var area = Node.MakeArea();
        (area.AnchorMin, area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        area.Size = new Vector2(Screen.Width, UsableHeight) / ScaleFactor;
        area.Position = new(Screen.Width / 2f, Screen.Height - UsableHeight / 2);
        Node.LocalScale = new(ScaleFactor);
    }
}
