using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Scrolls its content when it is dragged, thrown or moved with the mouse wheel. Its rectangle is the window.</summary>
public sealed class ScrollView : Control
{
    const float WheelStep = 160, Friction = 4, MinGlideSpeed = 100;

    float speed, lastPoint, dragged, reportedOffset = -1;
    bool isHeld;

    /// <summary>The object that moves, anchored at the top (or left). It is as large as everything that it contains.</summary>
    public required Node Content { get; set; }

    public bool Horizontal { get; init; }

    /// <summary>Called with the new <see cref="NormalizedOffset"/> when it has changed.</summary>
    public Action<float>? Scrolled { get; set; }

    /// <summary>Length of the content that doesn't fit into the window, in pixels.</summary>
    public float MaxOffset
    {
        get
        {
            var (view, content) = (Node.MakeArea(), Content.MakeArea());
            return Math.Max(0, Horizontal ? content.Width - view.Width : content.Height - view.Height);
        }
    }

    /// <summary>Distance from the start of the content to the start of the window, in pixels.</summary>
    public float Offset
    {
        get => Horizontal ? -Content.MakeArea().Position.X : Content.MakeArea().Position.Y;
        set
        {
            var kept = Math.Clamp(value, 0, MaxOffset);
            var area = Content.MakeArea();
            area.Position = Horizontal ? new(-kept, area.Position.Y) : new(area.Position.X, kept);
        }
    }

    /// <summary>How far it is scrolled: horizontally from 0 (left) to 1 (right), vertically from 0 (bottom) to 1 (top).</summary>
    public float NormalizedOffset
    {
        get
        {
            var hidden = MaxOffset;
            var fraction = hidden > 0 ? Offset / hidden : 0;
            return Horizontal ? fraction : 1 - fraction;
        }
        set => Offset = (Horizontal ? value : 1 - value) * MaxOffset;
    }

    /// <summary>Scrolls just as far as needed to show a part of the content.</summary>
    public void Reveal(Node part)
    {
        var (view, area) = (Node.MakeArea(), part.MakeArea());
        var low = Node.ToLocal(part.ToWorld(new(area.Left, area.Bottom)));
        var high = Node.ToLocal(part.ToWorld(new(area.Right, area.Top)));
        if (Horizontal) Offset += Math.Min(0, low.X - view.Left) + Math.Max(0, high.X - view.Right);
        else Offset += Math.Max(0, view.Bottom - low.Y) - Math.Max(0, high.Y - view.Top);
    }

    /// <summary>Whether the content still glides after a throw, so fast that a touch is meant to stop it.</summary>
    internal bool IsGliding => !isHeld && Math.Abs(speed) > MinGlideSpeed;

    internal float DistanceAlong(Vector2 distance) => Math.Abs(Horizontal ? distance.X : distance.Y);

    internal void Wheel(float notches)
    {
        speed = 0;
        Offset -= notches * WheelStep;
    }

    protected internal override void OnPress(Vector2 point)
    {
        isHeld = true;
        speed = 0;
        lastPoint = Coordinate(point);
    }

    protected internal override void OnDrag(Vector2 point)
    {
        var moved = Coordinate(point) - lastPoint;
        lastPoint += moved;
        dragged += moved;
        Offset += Horizontal ? -moved : moved;
    }

    protected internal override void OnRelease(Vector2 point, bool inside) => isHeld = false;

    protected internal override void OnHide() => (isHeld, speed) = (false, 0);

    protected internal override void OnFrame()
    {
        if (isHeld && GameTime.RealDelta > 0) speed = dragged / GameTime.RealDelta * 0.6f + speed * 0.4f;
        dragged = 0;
        if (!isHeld && Math.Abs(speed) > 5)
        {
            var before = Offset;
            Offset += (Horizontal ? -speed : speed) * GameTime.RealDelta;
            speed = Offset == before ? 0 : speed * MathF.Exp(-Friction * GameTime.RealDelta);
        }
        Offset = Offset; // clamps it, as the content may have become shorter
        if (NormalizedOffset == reportedOffset) return;
        reportedOffset = NormalizedOffset;
        Scrolled.Raise(reportedOffset, Node);
    }

    float Coordinate(Vector2 point) => Horizontal ? Node.ToLocal(point).X : Node.ToLocal(point).Y;
}
