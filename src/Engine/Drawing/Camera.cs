using System.Numerics;

namespace Hitline.Engine;

/// <summary>Shows the objects of some layers of the world, seen from the position of its own object.</summary>
public sealed class Camera : Component
{
    static readonly List<Camera> all = [];

    /// <summary>The camera that converts between screen and world positions.</summary>
    public static Camera? Main { get; private set; }

    /// <summary>All cameras that are shown, in drawing order.</summary>
    internal static List<Camera> All => all;

    /// <summary>Half of the visible height, in world units.</summary>
    public float Size { get; set; } = 5;

    /// <summary>Bit mask of the layers that the camera draws.</summary>
    public int Layers { get; set; } = ~0;

    /// <summary>Cameras with a higher order draw later, over the others.</summary>
    public int Order { get; set; }

    public bool IsMain { get; set; }

    /// <summary>Whether the picture shrinks to leave the <see cref="Canvas.BottomInset"/> free.</summary>
    public bool IsInset { get; init; }

    public float PixelsPerUnit => Screen.Height / (2 * Size);

    /// <summary>Transforms world positions to screen pixels.</summary>
    public Matrix3x2 ToScreen => ToScreenWithoutInset * InsetTransform;

    /// <summary>Transforms world positions to screen pixels as if there were no <see cref="Canvas.BottomInset"/>.</summary>
    internal Matrix3x2 ToScreenWithoutInset
    {
        get
        {
            var back = Matrix3x2.CreateTranslation(-Node.Position);
            var turn = Node.Rotation;
            if (turn != 0) back *= Matrix3x2.CreateRotation(-turn * (MathF.PI / 180));
            return back * Matrix3x2.CreateScale(PixelsPerUnit) * Matrix3x2.CreateTranslation(Screen.Size / 2);
        }
    }

    /// <summary>Shrinks the picture to leave the <see cref="Canvas.BottomInset"/> free, if the camera makes way for it.</summary>
    internal Matrix3x2 InsetTransform
    {
        get
        {
            if (!IsInset) return Matrix3x2.Identity;
            var topMiddle = new Vector2(Screen.Width / 2f, Screen.Height);
            return Matrix3x2.CreateScale(1 - Canvas.BottomInset / Screen.Height, topMiddle);
        }
    }

    public Vector2 WorldToScreen(Vector2 point) => Vector2.Transform(point, ToScreen);

    public Vector2 ScreenToWorld(Vector2 point) =>
        Matrix3x2.Invert(ToScreen, out var back) ? Vector2.Transform(point, back) : Node.Position;

    protected internal override void OnShow()
    {
        all.Add(this);
        all.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        if (IsMain) Main = this;
    }

    protected internal override void OnHide()
    {
        all.Remove(this);
        if (Main == this) Main = null;
    }

    public static readonly Channel SizeChannel = Channel.Of<Camera>(c => new(c.Size, 0, 0, 0), (c, v) => c.Size = v.X);

    internal static void Reset()
    {
        all.Clear();
        Main = null;
    }
}
