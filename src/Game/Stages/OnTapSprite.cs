using Hitline.Engine;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Lets the player press an object of the stage, and reacts at the exact song time of the touch.</summary>
public sealed class OnTapSprite : Component
{
    int? finger;

    public required ScriptedStage stage { get; init; }
    public required StageButton record { get; init; }
    public required Action onTap { get; init; }
    public Action? onTapUp { get; init; }

    /// <summary>Whether presses have no effect at the moment. They are tracked anyway.</summary>
    bool IsIgnored => (record.ignoreWhenPauseGame && stage.Run.gameState == GameState.PAUSE)
        || (record.ignoreWhenGameOver && stage.Run.IsOver);

    protected override void OnShow()
    {
        stage.Run.ReadingTouches += HandleTouches;
        if (Node.Get<SpriteView>() is { } picture) Node.Sized(picture.UnitSize.X, picture.UnitSize.Y);
        if (record.isPreventTouchNoteBehide) stage.Run.Layout.PushObjectPreventTouchDown(Node);
    }

    protected override void OnHide()
    {
        stage.Run.ReadingTouches -= HandleTouches;
        stage.Run.Layout.RemoveObjectPreventTouchDown(Node);
        finger = null;
    }

    void HandleTouches(double until)
    {
        foreach (var touch in Input.TouchEvents)
        {
            if (finger is null && touch is { Phase: TouchPhase.Began, IsKey: false } && HitTest(touch))
            {
                finger = touch.Id;
                Invoke(onTap, touch);
            }
            else if (touch.Id == finger && (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled || !HitTest(touch)))
            {
                Release(touch);
            }
        }
        // The object may have moved away from a finger that rests
        foreach (var touch in Input.Touches)
            if (touch.Id == finger && !HitTest(touch)) Release(touch with { Time = SoundSystem.Main.HeardTime });
    }

    void Release(in Touch touch)
    {
        finger = null;
        Invoke(onTapUp, touch);
    }

    bool HitTest(in Touch touch) => stage.Run.Layout.HitTest(Node, touch.Position);

    void Invoke(Action? action, in Touch touch)
    {
        if (!IsIgnored && action is not null) stage.Run.InvokeAtTouch(action, touch);
    }
}
