using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Takes its object to where a lane lies on the screen, and leaves its height.</summary>
sealed class MoveToLane : Component
{
    /// <summary>Pixels of a wide screen down to where its bars end; they would cover what is to be seen.</summary>
    const float Bars = 170;

    const float BelowBars = Measures.WideMiddle + Measures.WideHalfHeight - Bars / Measures.WideScale / Measures.PixelsPerUnit;

    Motion moving;

    public float timeMove;

    /// <summary>By how much it hangs lower than its file says.</summary>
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
