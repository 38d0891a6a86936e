using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.Events;

/// <summary>A control that sets off triggers when one of certain others comes to lie over it.</summary>
public sealed class UIColliderDetector : Component
{
    /// <summary>Those that lie over it now. They are not forgotten while it is hidden.</summary>
    readonly List<UIColliderDetector> otherColliders = [];

    public DoTrigger[] triggers = [];

    /// <summary>What it is, and what it answers to.</summary>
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

    // Two that only touch don't count.
    bool Overlaps(UIColliderDetector other)
    {
        var ((low, high), (otherLow, otherHigh)) = (Bounds(), other.Bounds());
        return low.X < otherHigh.X && otherLow.X < high.X && low.Y < otherHigh.Y && otherLow.Y < high.Y;
    }

    (Vector2 Low, Vector2 High) Bounds()
    {
        var area = Node.MakeArea();
        var (a, b) = (Node.ToWorld(new(area.Left, area.Bottom)), Node.ToWorld(new(area.Right, area.Top)));
        return (Vector2.Min(a, b), Vector2.Max(a, b));
    }
}

/// <summary>Compares all detectors that are shown, fifty times a second.</summary>
public sealed class UIColliderDetectorManager : Singleton<UIColliderDetectorManager>
{
    readonly List<UIColliderDetector> detectors = [];

    public void RegistorDetector(UIColliderDetector detector)
    {
        if (!detectors.Contains(detector)) detectors.Add(detector);
    }

    public void UnRegistorDetector(UIColliderDetector detector) => detectors.Remove(detector);

    // By their places: a trigger may show or hide some of them.
    protected override void OnFixedStep()
    {
        for (var i = 0; i < detectors.Count; i++)
            for (var j = 0; j < detectors.Count && i < detectors.Count; j++)
                if (i != j) detectors[i].Watch(detectors[j]);
    }
}
