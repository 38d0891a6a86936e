using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Touch = Hitline.Engine.Touch;
using TouchPhase = Hitline.Rules.Play.TouchPhase;

namespace Hitline.Game.Modes;

/// <summary>The player steers a ball: what counts of a touch is only how far it is to the side.</summary>
sealed class StoneHopLayout : Layout
{
    /// <summary>With it the ball is right under the mouse.</summary>
    const float UsualSensitivity = 2.7f;

    /// <summary>With less than this share of it the mouse would leave the window before the ball is at the road's edge.</summary>
    const float LeastShare = 0.8f;

    public override Vector2 WordsOf(Side side) => new(-1.15f, -0.1f);

    /// <summary>There are no lanes to press.</summary>
    public override LaneKeys? KeysOf(Side side) => null;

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
        if (!isMouse && touch.Phase == Engine.TouchPhase.Began && Fingers.IsCovered(touch.Position)) return;
        var x = camera.ScreenToWorld(touch.Position).X / StoneHopCamera.Scale(0)
            * (isMouse ? Math.Max(LeastShare, SettingController.PlayerSensitivity / UsualSensitivity) : SettingController.PlayerSensitivity);
        // Whether the mouse is pressed means nothing
        Controller.Clock.Handle(new(0, touch.Id, isMouse ? TouchPhase.Up : PhaseOf(touch.Phase), Side.Player, x, Presses: isMouse), SoundSystem.Main.Moment - touch.Time);
    }
}
