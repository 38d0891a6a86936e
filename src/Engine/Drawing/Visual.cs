using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>What an object shows: a picture, text or the like. An object has at most one visual.</summary>
public abstract class Visual : Component, IColored
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Drawing order in the world: higher is later; equal ones follow the tree, as the interface always does.</summary>
    public int Order { get; set; }

    /// <summary>Whether it takes the touches that land on it, so that nothing behind it reacts.</summary>
    public bool BlocksTouches { get; set; }

    /// <summary>Adds its quads to the draw list. The matrix transforms the object's local space to the screen.</summary>
    protected internal abstract void Paint(DrawList list, in Matrix3x2 matrix);
}
