using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>What an object shows: one picture, text or the like. An object has at most one.</summary>
public abstract class Visual : Component, IColored
{
    public Color Color { get; set; } = Color.White;

    /// <summary>In the world, higher is drawn later; at the same order the later object in the tree. Controls follow the tree alone.</summary>
    public int Order { get; set; }

    /// <summary>Takes the touches that land on it, so that nothing below reacts.</summary>
    public bool Blocks { get; set; }

    /// <summary>Writes its quads; the matrix leads from the object's own space to the screen.</summary>
    protected internal abstract void Paint(DrawList list, in Matrix3x2 place);
}

/// <summary>Fades everything on its object and below it.</summary>
public sealed class Group : Component, IColored
{
    /// <summary>Only its alpha counts.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>When off, touches pass through to what lies below.</summary>
    public bool Touchable { get; set; } = true;
}

/// <summary>Cuts off everything below its object at the object's own rectangle.</summary>
public sealed class Window : Component
{
    internal Clip Clip
    {
        get
        {
            var area = Node.MakeArea();
            var (a, b) = (Node.ToWorld(new(area.Left, area.Bottom)), Node.ToWorld(new(area.Right, area.Top)));
            return new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
        }
    }
}
