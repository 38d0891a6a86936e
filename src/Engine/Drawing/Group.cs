using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Fades everything on its object and below it.</summary>
public sealed class Group : Component, IColored
{
    /// <summary>Only its alpha counts.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>When off, touches pass through to what lies below.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Seconds in which a part of the interface fades away once it is hidden.</summary>
    public float Lingers { get; init; }

    /// <summary>Its place in the list of the frame in which it was seen last.</summary>
    internal Range Quads { get; set; }
    internal int LastSeen { get; set; }

    protected internal override void OnShow()
    {
        if (Lingers > 0) Afterimages.Drop(this);
    }

    protected internal override void OnHide()
    {
        if (Lingers > 0 && !Scenes.IsEnding) Afterimages.Keep(this);
    }
}
