using System.Numerics;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Debug;

/// <summary>An on-screen joystick, which returns to its centre when it is released.</summary>
public sealed class Joystick : Control
{
    const float Size = 420, KnobScale = 4;

    Node knob = null!;

    /// <summary>How far the stick is pushed to the right and up; the length is at most 1.</summary>
    public Vector2 Deflection { get; private set; }

    public static Joystick Build(Node parent)
    {
        var run = Atlas.Get("run");
        var ground = parent.Box("stick").Sized(Size, Size);
        ground.Add(new Image { Sprite = run["hint-ring"] });
        return ground.Add(new Joystick { knob = ground.Picture("knob", run["time-knob"], KnobScale).Node.Center() });
    }

    protected override void OnPress(Vector2 point) => OnDrag(point);

    protected override void OnDrag(Vector2 point)
    {
        var area = Node.MakeArea();
        var middle = new Vector2(area.Left + area.Right, area.Bottom + area.Top) / 2;
        var pushed = (Node.ToLocal(point) - middle) / (Size / 2);
        Push(pushed.Length() > 1 ? Vector2.Normalize(pushed) : pushed);
    }

    protected override void OnRelease(Vector2 point, bool inside) => Push(Vector2.Zero);

    protected override void OnHide() => Push(Vector2.Zero);

    void Push(Vector2 to)
    {
        Deflection = to;
        knob.Area!.Position = to * Size / 2;
    }
}

/// <summary>Moves a node within a rectangle by a joystick, which only gives the direction, not the speed.</summary>
public sealed class PlayerMoveController : Component
{
    const float FramesPerSecond = 60;

    public required Joystick inputControl { get; init; }
    public required Node target { get; init; }

    /// <summary>World units per 1/60 s, along the axis on which the stick is pushed further.</summary>
    public float moveSpeed { get; init; } = 0.06f;

    public bool canMove { get; set; } = true;

    /// <summary>Corners of the rectangle.</summary>
    public Vector2 low, high;

    /// <summary>Returns the direction of the stick, scaled so that its larger component is 1 or -1.</summary>
    public static Vector2 GetMoveDirection(Vector2 stick) =>
        stick == Vector2.Zero ? stick : stick / Math.Max(Math.Abs(stick.X), Math.Abs(stick.Y));

    protected override void OnFrame()
    {
        if (!canMove) return;
        var movement = GetMoveDirection(inputControl.Deflection) * moveSpeed * FramesPerSecond * GameTime.Delta;
        target.Position = Vector2.Clamp(target.Position + movement, low, high);
    }
}
