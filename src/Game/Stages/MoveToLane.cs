using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Takes its object to where a lane lies on the screen, and leaves its height.</summary>
sealed class MoveToLane : Component
{
    Motion moving;

    public float timeMove;

    public void MoveToLaneX(int lane, GameController run)
    {
        if (lane is < 0 or > 3) throw new FormatException($"there is no lane {lane}; they are 0 to 3");
        var onScreen = run.mainCamera.WorldToScreen(run.Layout.GetDefaultBoxPos(Side.Player, lane));
        var target = run.mapCamera.ScreenToWorld(onScreen);
        moving.Stop();
        moving = Tweens.Move(Node, Node.Parent!.ToLocal(target) with { Y = Node.LocalPosition.Y }, timeMove).With(Ease.InOutSine);
    }
}
