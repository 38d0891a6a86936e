using System.Numerics;

namespace Hitline.Engine;

/// <summary>Fills the frame's draw list from the object tree: the world, camera by camera, then the interface on top.</summary>
static class Painter
{
    /// <summary>Initial capacity of the arrays, in visuals.</summary>
    const int InitialCapacity = 512;

    static Visual[] visuals = new Visual[InitialCapacity];
    static float[] opacities = new float[InitialCapacity];
    static long[] sortKeys = new long[InitialCapacity];
    static int[] sortedIndices = new int[InitialCapacity];
    static int count;

    internal static void Paint(DrawList list)
    {
        count = 0;
        Gather(Scenes.Root, 1);
        Gather(Scenes.Persistent, 1);
        PaintWorld(list);
        foreach (var canvas in Canvas.All) PaintControls(list, canvas.Node);
        FadeOuts.Paint(list);
        Array.Clear(visuals, 0, count);
    }

    static void Gather(Node node, float opacity)
    {
        if (!node.Active || node.Canvas is not null) return;
        if (node.Fader is { IsActive: true } fader) opacity *= fader.Color.A;
        if (node.Visual is { IsActive: true } visual) Add(visual, opacity);
        for (var i = 0; i < node.Children.Count; i++) Gather(node.Children[i], opacity);
    }

    static void Add(Visual visual, float opacity)
    {
        if (count == visuals.Length)
        {
            Array.Resize(ref visuals, count * 2);
            Array.Resize(ref opacities, count * 2);
            Array.Resize(ref sortKeys, count * 2);
            Array.Resize(ref sortedIndices, count * 2);
        }
        visuals[count] = visual;
        opacities[count] = opacity;
        sortKeys[count] = ((long)visual.Order << 32) + count; // with equal orders, the order in the tree decides
        sortedIndices[count] = count;
        count++;
    }

    static void PaintWorld(DrawList list)
    {
        Array.Sort(sortKeys, sortedIndices, 0, count);
        foreach (var camera in Camera.All)
        {
            var toScreen = camera.ToScreen;
            for (var i = 0; i < count; i++)
            {
                var visual = visuals[sortedIndices[i]];
                if ((visual.Node.Layer & camera.Layers) == 0) continue;
                list.Opacity = opacities[sortedIndices[i]];
                Paint(visual, list, visual.Node.WorldMatrix * toScreen);
            }
        }
        list.Opacity = 1;
    }

    static void Paint(Visual visual, DrawList list, in Matrix3x2 matrix) =>
        Guard.Run(visual, (list, matrix), static (visual, on) => visual.Paint(on.list, on.matrix));

    static void PaintControls(DrawList list, Node node)
    {
        if (!node.Active) return;
        var clip = list.Clip;
        var opacity = list.Opacity;
        var first = list.QuadCount;
        if (node.Fader is { IsActive: true } fader) list.Opacity *= fader.Color.A;
        if (node.Visual is { IsActive: true } visual) Paint(visual, list, node.WorldMatrix);
        if (node.ClipMask is { IsActive: true } window) list.Clip = clip.Within(window.Clip);
        if (!list.Clip.IsEmpty && list.Opacity > 0)
            for (var i = 0; i < node.Children.Count; i++) PaintControls(list, node.Children[i]);
        list.Clip = clip;
        list.Opacity = opacity;
        if (node.Fader is { FadeOutSeconds: > 0 } seen)
        {
            seen.QuadRange = first..list.QuadCount;
            seen.LastSeen = GameTime.Frame;
        }
    }
}
