using System.Numerics;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Characters;

/// <summary>
/// The scenery of a stage. The further back a layer lies, the less it follows when the camera moves: the sky stands
/// still on the screen.
/// </summary>
public sealed class Backdrop : Component
{
    readonly List<(Node Node, Vector2 At, float Size, float Share, bool IsZoomed)> layers = [];
    (Vector2 Shift, float Zoom, float Scale) shown = (Vector2.Zero, 1, 1);
    Backdrop? inner;
    bool showsCorners = true;

    internal List<SpriteView> Pictures { get; } = [];

    /// <summary>Those of them that lie over the notes, in the lower corners of the screen.</summary>
    internal List<SpriteView> Corners { get; } = [];

    public Color Water { get; internal set; }

    /// <summary>Units from the middle of the stage to its ends.</summary>
    public float HalfWidth { get; internal set; }

    /// <param name="isZoomed">Drawn by the camera that films the stage.</param>
    internal void Add(Node layer, float share, bool isZoomed) => layers.Add((layer, layer.LocalPosition, layer.LocalScale.X, share, isZoomed));

    /// <summary>Another scenery is seen in place of this one.</summary>
    internal void TakeOn(Backdrop other)
    {
        inner = other;
        (Water, HalfWidth, shown) = (other.Water, other.HalfWidth, default);
        foreach (var picture in Pictures) picture.Enabled = false;
        other.ShowCorners(showsCorners);
    }

    /// <summary>Whether something may lie over the notes there.</summary>
    public void ShowCorners(bool on)
    {
        showsCorners = on;
        if (inner is not null) inner.ShowCorners(on);
        else foreach (var picture in Corners) picture.Enabled = on;
    }

    /// <summary>Sets the layers for a stage that is moved by so many units, under a camera that shows all so much larger.</summary>
    public void Look(Vector2 shift, float zoom) => Look(shift, zoom, Node.LocalScale.X);

    void Look(Vector2 shift, float zoom, float scale)
    {
        inner?.Look(shift, zoom, scale);
        if (shown == (shift, zoom, scale) || scale == 0) return;
        shown = (shift, zoom, scale);
        foreach (var (layer, at, own, share, isZoomed) in layers)
        {
            var near = isZoomed ? zoom : 1;
            var (nearness, size) = ((1 + (near - 1) * share) / near, 1 + (scale - 1) * share);
            layer.LocalPosition = ((shift * share + at * size) * nearness - shift) / scale;
            layer.LocalScale = new(own * size * nearness / scale);
        }
    }
}
