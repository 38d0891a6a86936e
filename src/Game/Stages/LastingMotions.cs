using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Swings its object from side to side around its position, starting at a random point whenever it is shown.</summary>
sealed class MovingLoop : Component
{
    float angle, currentOffset;

    public required SwingRecord record { get; init; }

    protected override void OnShow() => angle = Dice.Shared.Float(0, MathF.Tau);

    protected override void OnFrame()
    {
        angle = (angle + record.speed * GameTime.Delta) % MathF.Tau;
        var offset = record.range * MathF.Cos(angle);
        Node.LocalPosition += new Vector2(offset - currentOffset, 0);
        currentOffset = offset;
    }
}

/// <summary>Rotates its object evenly, without end.</summary>
sealed class RotationLoop : Component
{
    /// <summary>Seconds for a full rotation.</summary>
    public required float timePerLoop { get; init; }

    protected override void OnFrame() => Node.LocalRotation = (Node.LocalRotation + 360 / timePerLoop * GameTime.Delta) % 360;
}

/// <summary>Lets its object follow another one smoothly, at the distance that they had at first.</summary>
sealed class Follower : Component
{
    const float SmoothTime = 0.5f;

    Node? leader;
    Vector2 offset, velocity;

    public required ScriptedStage stage { get; init; }
    public required string target { get; init; }

    Vector2 Goal => Node.Parent!.ToLocal(leader!.Position) + offset;

    protected override void OnStart()
    {
        leader = stage.Find(target);
        if (leader is null) Log.Error($"{Node.Name} follows '{target}', which isn't on the stage");
        else offset = Node.LocalPosition - Goal - new Vector2(0, leader.Get<MoveToLane>()?.Lowered ?? 0);
    }

    // A critically damped spring, which never overshoots its goal
    protected override void OnLateFrame()
    {
        if (!leader.Exists()) return;
        var stiffness = 2 / SmoothTime;
        var away = Node.LocalPosition - Goal;
        var left = MathF.Exp(-stiffness * GameTime.Delta);
        var pull = (velocity + stiffness * away) * GameTime.Delta;
        velocity = (velocity - stiffness * pull) * left;
        Node.LocalPosition = Goal + (away + pull) * left;
    }
}
