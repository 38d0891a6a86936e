using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Modes;

/// <summary>The player steers a ball: what counts of a touch is only how far it is to the side.</summary>
sealed class StoneHopLayout : Layout
{
    /// <summary>With it the ball is right under the mouse.</summary>
    const float UsualSensitivity = 2.7f;

    /// <summary>With less than this share of it the mouse would leave the window before the ball is at the road's edge.</summary>
    const float LeastShare = 0.8f;

    /// <summary>Road units by which the keys push the ball.</summary>
    static readonly float[] pushes = [-2 * Platform.LaneWidth, -Platform.LaneWidth, Platform.LaneWidth, 2 * Platform.LaneWidth];

    public override Vector2 WordsOf(Side side) => new(-1.15f, -0.1f);

    /// <summary>They are beside the road already; lower down they would lie over the ball.</summary>
    public override float WordsMakeWay => 0;

    public override LaneKeys? KeysOf(Side side) => side == Side.Player ? LaneKeys.Steering : null;

    /// <summary>As far from the middle of the road as they push.</summary>
    protected override Vector2 KeyPlace(Side side, int lane) => StoneHopCamera.Place(pushes[lane], 0, 0);

    /// <summary>On the road, under the ball.</summary>
    public override Vector2 PlaceOf(Side side, int lane, float distance) =>
        StoneHopCamera.Place((float)((StoneHopCourse)Controller.CurrentRun.Course).BallX, 0, 0);

    public override void UpdateTapAreaPosition(float duration)
    {
    }

    public override void Read(in Touch touch)
    {
        if (Camera.Main is not { } camera) return;
        var isMouse = touch.IsMouse;
        if (!isMouse && touch.Phase == TouchPhase.Began && Fingers.IsCovered(touch.Position)) return;
        var x = camera.ScreenToWorld(touch.Position).X / StoneHopCamera.Scale(0) * SensitivityOf(touch);
        // Whether the mouse is pressed means nothing
        var phase = isMouse ? LaneTouchPhase.Up : PhaseOf(touch.Phase);
        Controller.Clock.Handle(new(0, touch.Id, phase, Side.Player, x, Presses: isMouse, Pushes: touch.IsKey), SoundSystem.Main.Moment - touch.Time);
    }

    static float SensitivityOf(in Touch touch)
    {
        if (touch.IsKey) return 1;
        return touch.IsMouse ? Math.Max(LeastShare, SettingController.PlayerSensitivity / UsualSensitivity) : SettingController.PlayerSensitivity;
    }
}
