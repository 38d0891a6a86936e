using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.Events;

/// <summary>Runs its triggers when the area of another detector with a matching id begins to overlap its own.</summary>
public sealed class UIColliderDetector : Component
{
    /// <summary>Detectors that overlap this one now. They are remembered while it is hidden.</summary>
    readonly List<UIColliderDetector> otherColliders = [];

    public DoTrigger[] triggers = [];

    /// <summary>The id of this detector, and the ids to which it reacts.</summary>
    public string myID = "";
    public string[] otherIDs = [];

    public void OnTrigger()
    {
        foreach (var trigger in triggers) trigger.Trigger();
    }

    internal void Watch(UIColliderDetector other)
    {
        if (triggers.Length == 0 || !otherIDs.Contains(other.myID)) return;
        if (Node.IsTiny || !Overlaps(other)) otherColliders.Remove(other);
        else if (!otherColliders.Contains(other))
        {
            OnTrigger();
            otherColliders.Add(other);
        }
    }

    protected override void OnShow() => UIColliderDetectorManager.Instance?.RegistorDetector(this);

    protected override void OnHide() => UIColliderDetectorManager.Instance?.UnRegistorDetector(this);

    // Areas that only touch don't overlap.
    bool Overlaps(UIColliderDetector other)
    {
        var (low, high) = Bounds();
        var (otherLow, otherHigh) = other.Bounds();
        return low.X < otherHigh.X && otherLow.X < high.X && low.Y < otherHigh.Y && otherLow.Y < high.Y;
    }

    (Vector2 Low, Vector2 High) Bounds()
    {
        var area = Node.MakeArea();
        var a = Node.ToWorld(new(area.Left, area.Bottom));
        var b = Node.ToWorld(new(area.Right, area.Top));
        return (Vector2.Min(a, b), Vector2.Max(a, b));
    }
}

/// <summary>Compares all visible detectors 50 times a second.</summary>
public sealed class UIColliderDetectorManager : Singleton<UIColliderDetectorManager>
{
    readonly List<UIColliderDetector> detectors = [];

    public void RegistorDetector(UIColliderDetector detector)
    {
        if (!detectors.Contains(detector)) detectors.Add(detector);
    }

    public void UnRegistorDetector(UIColliderDetector detector) => detectors.Remove(detector);

    // Uses indexes, because a trigger may show or hide detectors during the loop.
    protected override void OnFixedStep()
    {
        for (var i = 0; i < detectors.Count; i++)
            for (var j = 0; j < detectors.Count && i < detectors.Count; j++)
                if (i != j) detectors[i].Watch(detectors[j]);
    }
}
