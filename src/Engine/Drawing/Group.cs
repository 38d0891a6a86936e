using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Fades everything on its object and below it.</summary>
public sealed class Group : Component, IColored
{
    /// <summary>Only its alpha counts.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>When off, touches pass through to what lies below.</summary>
    public bool Touchable { get; set; } = true;
}
