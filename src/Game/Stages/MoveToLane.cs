using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Moves its object sideways to a lane, keeping its height.</summary>
sealed class MoveToLane : Component
{
    /// <summary>Height of the bars at the top of a wide screen, in pixels. They would cover higher objects.</summary>
    const float Bars = 170;

    const float BelowBars = Metrics.WideMiddle + Metrics.WideHalfHeight - Bars / Metrics.WideScale / Metrics.PixelsPerUnit;

    Tween moving;

    public float timeMove;

    /// <summary>How much lower the object hangs than its file says.</summary>
    public float Lowered { get; private set; }

    protected override void OnCreate()
    {
        if (!Screen.Landscape || Node.Get<SpriteView>() is not { } picture) return;
        var (at, half) = (Node.LocalPosition, picture.UnitSize.Y * Node.LocalScale.Y / 2);
        Lowered = Math.Max(0, at.Y + half - BelowBars);
        Node.LocalPosition = at with { Y = at.Y - Lowered };
    }

    public void MoveToLaneX(int lane, GameController run)
    {
        var onScreen = run.mainCamera.WorldToScreen(new(run.Layout.FieldOf(Side.Player).LaneX[lane], 0));
        var target = run.mapCamera.ScreenToWorld(onScreen);
        moving.Stop();
        moving = Tweens.Move(Node, Node.Parent!.ToLocal(target) with { Y = Node.LocalPosition.Y }, timeMove).With(Ease.InOutSine);
    }
}
