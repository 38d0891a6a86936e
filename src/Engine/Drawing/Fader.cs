using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Fades its object and everything below it.</summary>
public sealed class Fader : Component, IColored
{
    /// <summary>Only the alpha is used.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Whether the objects react to touches. If not, touches reach what lies behind them.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Whether the objects ignore touches, and still keep them from what lies behind.</summary>
    public bool SwallowsTouches { get; set; }

    /// <summary>Seconds in which the group fades out after it has been hidden; 0 hides it at once.</summary>
    public float FadeOutSeconds { get; init; }

    /// <summary>The group's quads in the draw list of the frame <see cref="LastSeen"/>.</summary>
    internal Range QuadRange { get; set; }
    internal int LastSeen { get; set; }

    protected internal override void OnShow()
    {
        if (FadeOutSeconds > 0) FadeOuts.Cancel(this);
    }

    protected internal override void OnHide()
    {
        if (FadeOutSeconds > 0 && !Scenes.IsUnloading) FadeOuts.Start(this);
    }
}
