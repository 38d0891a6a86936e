using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

public enum ShowAnimType
{
    ZOOM_IN = 0, ZOOM_OUT = 1, SHAKE = 2,
    MOVE_FROM_BOTTOM = 3, MOVE_FROM_TOP = 4, MOVE_FROM_LEFT = 5, MOVE_FROM_RIGHT = 6,
    FADE = 7,
}

/// <summary>Animates a control each time it is shown, even while the game is paused.</summary>
public sealed class ShowAnimation : Component
{
    Vector2 defaultScale;
    Vector2? defaultPosition;
    Tween running;

    public ShowAnimType showAnimType = ShowAnimType.ZOOM_OUT;

    /// <summary>Length of the animation, and delay before it, in seconds.</summary>
    public float timeAnim = 0.5f, delayTime;

    /// <summary>Initial scale for zooming in and for zooming out.</summary>
    public float maxZoom = 5, minZoom;

    /// <summary>Distance from which the control moves in, in pixels.</summary>
    public float maxWidth = 3000, maxHeight = 3000;

    /// <summary>Final position of the control. A change takes effect with the next animation.</summary>
    public Vector2 DefaultPosition { get => defaultPosition ?? Vector2.Zero; set => defaultPosition = value; }

    bool HasTarget => Node.Area is not null;

    /// <summary>Animates the control from its current state to its final one.</summary>
    public void PlayShow()
    {
        if (!HasTarget) return;
        running.Stop(complete: showAnimType == ShowAnimType.SHAKE);
        if (showAnimType == ShowAnimType.SHAKE) running = Tweens.Shake(Node, Channel.Rotation, new(10), timeAnim, randomness: 45);
        else if (Go(defaultScale, DefaultPosition, 1) is { } motion) running = motion.Delay(delayTime);
        else return;
        running.InRealTime();
    }

    /// <summary>Animates the control back to its hidden state, but leaves it active.</summary>
    public void HideAnimation()
    {
        if (!HasTarget) return;
        var (scale, position) = Hidden();
        if (Go(scale, position, 0) is not { } motion) return;
        running.Stop();
        running = motion;
        running.InRealTime();
    }

    protected override void OnCreate()
    {
        if (!HasTarget || defaultPosition is not null) return; // a copy of a live control already knows its position
        var position = Channel.AnchoredPosition.Read(Node);
        defaultScale = Node.LocalScale;
        defaultPosition = new(position.X, position.Y);
        ApplyHiddenState();
    }

    protected override void OnShow() => PlayShow();

    protected override void OnHide()
    {
        running.Stop(complete: true);
        ApplyHiddenState();
    }

    void ApplyHiddenState()
    {
        if (!HasTarget) return;
        var (scale, position) = Hidden();
        if (IsZoom) Node.LocalScale = scale;
        else if (IsMove) Channel.AnchoredPosition.Write(Node, new(position, 0, 0));
        else if (showAnimType == ShowAnimType.FADE && Get<Image>() is { } image) image.Color = image.Color.Fade(0);
    }

    bool IsZoom => showAnimType is ShowAnimType.ZOOM_IN or ShowAnimType.ZOOM_OUT;
    bool IsMove => showAnimType is >= ShowAnimType.MOVE_FROM_BOTTOM and <= ShowAnimType.MOVE_FROM_RIGHT;

    (Vector2 Scale, Vector2 Position) Hidden() => (
        defaultScale * (showAnimType == ShowAnimType.ZOOM_IN ? maxZoom : minZoom),
        DefaultPosition + showAnimType switch
        {
            ShowAnimType.MOVE_FROM_BOTTOM => new(0, -maxHeight),
            ShowAnimType.MOVE_FROM_TOP => new(0, maxHeight),
            ShowAnimType.MOVE_FROM_LEFT => new(-maxWidth, 0),
            ShowAnimType.MOVE_FROM_RIGHT => new(maxWidth, 0),
            _ => Vector2.Zero,
        });

    Tween? Go(Vector2 scale, Vector2 position, float alpha) =>
        IsZoom ? Tweens.Scale(Node, scale, timeAnim)
        : IsMove ? Tweens.Start(Node, Channel.AnchoredPosition, new(position, 0, 0), timeAnim)
        : showAnimType == ShowAnimType.FADE && Get<Image>() is { } image ? Tweens.Fade(image, alpha, timeAnim)
        : null;
}
