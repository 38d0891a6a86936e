using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A value that is dragged along the control's rectangle. Changes made by code are reported as well.</summary>
public sealed class Slider : Control
{
    const int StepCount = 50;

    float value;

    public float Min { get; init; }
    public float Max { get; init; } = 1;
    public bool WholeNumbers { get; init; }
    public bool Vertical { get; init; }

    /// <summary>Moves along the rectangle with the value.</summary>
    public Node? Handle { get; set; }

    /// <summary>Is filled up to the value.</summary>
    public Image? Bar { get; set; }

    public Action<float>? Changed { get; set; }

    /// <summary>Called when the finger has left the slider.</summary>
    public Action? Released { get; set; }

    public float Value
    {
        get => value;
        set
        {
            if (SetSilently(value)) Changed.Raise(this.value, Node);
        }
    }

    public float NormalizedValue => Max > Min ? (value - Min) / (Max - Min) : 0;

    public static readonly Channel ValueChannel = Channel.Of<Slider>(s => new(s.Value, 0, 0, 0), (s, v) => s.Value = v.X);

    /// <summary>Changes the value by some steps, like a short drag: <see cref="Released"/> is called as well.</summary>
    public void Nudge(int steps)
    {
        Value += steps * (WholeNumbers ? 1 : (Max - Min) / StepCount);
        Released.Raise(Node);
    }

    /// <summary>Sets the value without calling <see cref="Changed"/>. Returns false if it was the same already.</summary>
    public bool SetSilently(float wanted)
    {
        wanted = Math.Clamp(WholeNumbers ? MathF.Round(wanted) : wanted, Min, Max);
        if (wanted == value) return false;
        value = wanted;
        Refresh();
        return true;
    }

    protected internal override void OnShow() => Refresh();

    protected internal override void OnPress(Vector2 point) => OnDrag(point);

    /// <summary>Includes the handle, which may be larger than the rectangle.</summary>
    protected internal override bool HitTest(Vector2 point) =>
        base.HitTest(point) || (Handle.Exists() && Handle.Area?.Contains(point) == true);

    protected internal override void OnDrag(Vector2 point)
    {
        var area = Node.MakeArea();
        var local = Node.ToLocal(point);
        var fraction = Vertical ? (local.Y - area.Bottom) / area.Height : (local.X - area.Left) / area.Width;
        Value = Min + Math.Clamp(fraction, 0, 1) * (Max - Min);
    }

    protected internal override void OnRelease(Vector2 point, bool inside) => Released.Raise(Node);

    void Refresh()
    {
        if (Bar.Exists()) Bar.Fill = NormalizedValue;
        if (!Handle.Exists() || Handle.Area is not { } area) return;
        var at = Vertical ? new Vector2(0.5f, NormalizedValue) : new Vector2(NormalizedValue, 0.5f);
        area.AnchorMin = area.AnchorMax = at;
        area.Position = Vector2.Zero;
    }
}
