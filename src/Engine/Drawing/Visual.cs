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
