using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>
/// A button over a running song. It acts as soon as it is touched, at the exact time of the touch in the song, and not at the end
/// of a frame.
/// </summary>
public sealed class RunButton : Button
{
    public required GameController controller { get; init; }

    protected override void OnShow()
    {
        base.OnShow();
        controller.ReadingTouches += HandleTouches;
    }

    protected override void OnHide()
    {
        controller.ReadingTouches -= HandleTouches;
        base.OnHide();
    }

    // The button has already acted when it was touched
    protected override void OnRelease(Vector2 point, bool inside) => base.OnRelease(point, inside: false);

    void HandleTouches(double until)
    {
        if (controller.IsOver || controller.gameState == GameState.PAUSE) return;
        foreach (var touch in Input.TouchEvents)
        {
            if (touch.Phase != TouchPhase.Began || touch.IsKey) continue;
            if (Node.MakeArea().Contains(touch.Position) && UIInput.IsReachable(this)) controller.InvokeAtTouch(Press, touch);
        }
    }
}
