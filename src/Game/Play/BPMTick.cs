using Hitline.Engine;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Moves on the beat.</summary>
public interface ITickable
{
    void Tick(int bpm);
}

/// <summary>Counts beats in game time and calls everyone who moves with them.</summary>
public class BPMTick : Component
{
    readonly List<Node> listTick = [];
    Beats? beats;
    double elapsed;

    public int bpm { get; set; } = 100;

    public double timePerBeat => 60.0 / bpm;

    /// <summary>A quarter of a beat, in seconds.</summary>
    public double stepCrochet => timePerBeat / 4;

    /// <summary>Number of the next beat.</summary>
    public virtual int beatIndex => beats?.Next ?? 0;

    /// <summary>Takes only objects that can tick, and each once.</summary>
    public void Add(Node? node)
    {
        if (node.Exists() && node.Get<ITickable>() is not null && !listTick.Contains(node)) listTick.Add(node);
    }

    public void AddRange(IEnumerable<Node?> nodes)
    {
        foreach (var node in nodes) Add(node);
    }

    public void Remove(Node? node)
    {
        if (node is not null) listTick.Remove(node);
    }

    protected override void OnFrame()
    {
        beats ??= new(bpm);
        beats.Change(bpm);
        elapsed += GameTime.Delta;
        if (beats.HasCome(elapsed)) FireTick(bpm);
    }

    /// <summary>Hidden objects miss the beat but stay on the list.</summary>
    protected void FireTick(int tempo)
    {
        for (var i = 0; i < listTick.Count; i++)
            if (listTick[i] is { IsDestroyed: false, Active: true } node) node.Get<ITickable>()?.Tick(tempo);
    }
}
