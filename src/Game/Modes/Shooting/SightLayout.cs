using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>The hit line has one height. The sight is where the mouse is; a finger anywhere on the screen takes it along.</summary>
sealed class SightLayout : Layout
{
    /// <summary>So far from the middle the sight can go.</summary>
    const float Reach = 2.5f;

    /// <summary>Half the screen's width leads a finger over all lanes.</summary>
    const float FingerSpeed = 2;

    float speed = 1, offset;

    Gun Gun => (Gun)Controller.CurrentRun.Hands;

    public override LaneKeys? KeysOf(Side side) => null;
    protected override float HeightOf(float chosen) => GameConfig.SHOTTING_GAME_LINE_POS_Y;
    protected override Field NewField(Side side, float chosen) => base.NewField(side, GameConfig.SHOTTING_GAME_LINE_POS_Y);

    protected override (Side Side, float X, bool Presses) Understand(Vector2 at) =>
        (Side.Player, Math.Clamp(at.X * speed + offset, -Reach, Reach), true);

    public override void Read(in Touch touch)
    {
        if (touch.IsMouse) (speed, offset) = (1, 0);
        else if (touch.Phase == TouchPhase.Began && !Gun.IsPressed && Camera.Main is { } camera)
            (speed, offset) = (FingerSpeed, Gun.SightX - camera.ScreenToWorld(touch.Position).X * FingerSpeed);
        base.Read(touch);
    }
}
