using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Fades its object and everything below it.</summary>
public sealed class Group : Component, IColored
{
    /// <summary>Only the alpha is used.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Whether the objects react to touches. If not, touches reach what lies behind them.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Seconds in which the group fades out after it has been hidden; 0 hides it at once.</summary>
    public float Lingers { get; init; }

    /// <summary>The group's quads in the draw list of the frame <see cref="LastSeen"/>.</summary>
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
