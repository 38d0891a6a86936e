using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>
/// The layout of the shooting mode, in which the hit line has a fixed height. The sight is where the mouse is. A finger can be
/// anywhere on the screen and moves the sight along.
/// </summary>
sealed class SightLayout : Layout
{
    /// <summary>Maximum distance of the sight from the centre, in world units.</summary>
    const float MaxDistance = 2.5f;

    /// <summary>Speed of the sight relative to the finger, which can reach all lanes within half of the screen's width.</summary>
    const float FingerSpeed = 2;

    float speed = 1, offset;

    GunInput Gun => (GunInput)Controller.CurrentRun.Input;

    public override LaneKeys? KeysOf(Side side) => null;
    protected override float HeightOf(float chosen) => GameConfig.SHOTTING_GAME_LINE_POS_Y;
    protected override Field NewField(Side side, float chosen) => base.NewField(side, GameConfig.SHOTTING_GAME_LINE_POS_Y);

    protected override (Side Side, float X, bool Presses) ResolveTouch(Vector2 at) =>
        (Side.Player, Math.Clamp(at.X * speed + offset, -MaxDistance, MaxDistance), true);

    public override void HandleTouch(in Touch touch)
    {
        if (touch.IsMouse)
        {
            speed = 1;
            offset = 0;
        }
        else if (touch.Phase == TouchPhase.Began && !Gun.IsPressed && Camera.Main is { } camera)
        {
            speed = FingerSpeed;
            offset = Gun.SightX - camera.ScreenToWorld(touch.Position).X * FingerSpeed;
        }
        base.HandleTouch(touch);
    }
}
