using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Modes;

/// <summary>
/// The layout of the stone-hop mode, in which the player steers a ball. Only the horizontal position of a touch counts.
/// </summary>
sealed class StoneHopLayout : Layout
{
    /// <summary>Sensitivity at which the ball is exactly under the mouse.</summary>
    const float DefaultSensitivity = 2.7f;

    /// <summary>
    /// Lowest sensitivity of the mouse, relative to the usual one. Below it, the mouse would leave the window before the ball
    /// reaches the edge of the road.
    /// </summary>
    const float MinRelativeSensitivity = 0.8f;

    /// <summary>Distances by which the keys push the ball, in road units.</summary>
    static readonly float[] pushes = [-2 * Platform.LaneWidth, -Platform.LaneWidth, Platform.LaneWidth, 2 * Platform.LaneWidth];

    public override Vector2 JudgementPosition(Side side) => new(-1.15f, -0.1f);

    /// <summary>The words don't move, as they are already beside the road. Any lower, they would cover the ball.</summary>
    public override float JudgementShift => 0;

    public override LaneKeys? KeysOf(Side side) => side == Side.Player ? LaneKeys.Steering : null;

    /// <summary>Returns a position that is as far from the middle of the road as the key pushes the ball.</summary>
    protected override Vector2 KeyPosition(Side side, int lane) => StoneHopCamera.Project(pushes[lane], 0, 0);

    /// <summary>Returns the position on the road under the ball.</summary>
    public override Vector2 PositionOf(Side side, int lane, float distance) =>
        StoneHopCamera.Project((float)((StoneHopCourse)Controller.CurrentRun.Course).BallX, 0, 0);

    public override void UpdateTapAreaPosition(float duration)
    {
    }

    public override void HandleTouch(in Touch touch)
    {
        if (Camera.Main is not { } camera) return;
        var isMouse = touch.IsMouse;
        if (!isMouse && touch.Phase == TouchPhase.Began && UIInput.IsCovered(touch.Position)) return;
        var x = camera.ScreenToWorld(touch.Position).X / StoneHopCamera.Scale(0) * SensitivityOf(touch);
        // It makes no difference whether the mouse button is pressed
        var phase = isMouse ? LaneTouchPhase.Up : PhaseOf(touch.Phase);
        var steered = new LaneTouch(0, touch.Id, phase, Side.Player, x, CanPress: isMouse, IsSteering: touch.IsKey);
        Controller.Clock.Handle(steered, SoundSystem.Main.HeardTime - touch.Time);
    }

    static float SensitivityOf(in Touch touch)
    {
        if (touch.IsKey) return 1;
        var chosen = SettingController.PlayerSensitivity;
        return touch.IsMouse ? Math.Max(MinRelativeSensitivity, chosen / DefaultSensitivity) : chosen;
    }
}
