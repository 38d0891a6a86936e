using System.Numerics;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Characters;

/// <summary>
/// The scenery of a stage in parallax layers: the further back a layer is, the less it moves on the screen when the camera moves.
/// </summary>
public sealed class Backdrop : Component
{
    readonly List<(Node Node, Vector2 At, float Size, float Share, bool IsZoomed)> layers = [];
    (Vector2 Shift, float Zoom, float Scale) shown = (Vector2.Zero, 1, 1);
    Backdrop? replacement;
    bool showsCorners = true;

    internal List<SpriteView> Pictures { get; } = [];

    /// <summary>Those of the <see cref="Pictures"/> that are drawn over the notes, in the lower corners of the screen.</summary>
    internal List<SpriteView> Corners { get; } = [];

    public Color Water { get; internal set; }

    /// <summary>Half the width of the stage, in world units.</summary>
    public float HalfWidth { get; internal set; }

    /// <param name="isZoomed">Whether the layer is drawn by the stage camera, which zooms.</param>
    internal void Add(Node layer, float share, bool isZoomed) =>
        layers.Add((layer, layer.LocalPosition, layer.LocalScale.X, share, isZoomed));

    /// <summary>Shows another backdrop instead of this one.</summary>
    internal void SwitchTo(Backdrop other)
    {
        replacement = other;
        Water = other.Water;
        HalfWidth = other.HalfWidth;
        shown = default;
        foreach (var picture in Pictures) picture.Enabled = false;
        other.ShowCorners(showsCorners);
    }

    /// <summary>Shows or hides the pictures that are drawn over the notes.</summary>
    public void ShowCorners(bool on)
    {
        showsCorners = on;
        if (replacement is not null) replacement.ShowCorners(on);
        else foreach (var picture in Corners) picture.Enabled = on;
    }

    /// <summary>
    /// Places the layers for a stage that is moved by <paramref name="shift"/> world units, under a camera that magnifies by
    /// <paramref name="zoom"/>.
    /// </summary>
    public void UpdateParallax(Vector2 shift, float zoom) => UpdateParallax(shift, zoom, Node.LocalScale.X);

    void UpdateParallax(Vector2 shift, float zoom, float scale)
    {
        replacement?.UpdateParallax(shift, zoom, scale);
        if (shown == (shift, zoom, scale) || scale == 0) return;
        shown = (shift, zoom, scale);
        foreach (var (layer, at, baseSize, share, isZoomed) in layers)
        {
            var near = isZoomed ? zoom : 1;
            var nearness = (1 + (near - 1) * share) / near;
            var size = 1 + (scale - 1) * share;
            layer.LocalPosition = ((shift * share + at * size) * nearness - shift) / scale;
            layer.LocalScale = new(baseSize * size * nearness / scale);
        }
    }
}
