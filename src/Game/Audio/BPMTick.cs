using Hitline.Engine;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;

namespace Hitline.Game.Audio;

/// <summary>Receives the beats of every <see cref="BPMTick"/> on which its node is registered.</summary>
public interface ITickable
{
    void Tick(int bpm);
}

/// <summary>
/// Calls the registered nodes on every beat. It counts its own time, unless <see cref="SongTime"/> or <see cref="Follow"/> makes
/// it follow music.
/// </summary>
public class BPMTick : Component
{
    readonly List<Node> listTick = [];
    BeatCounter beats = new(0);
    double elapsedTime;
    Func<double>? tempoTime;

    /// <summary>The clock that follows the song of the current run; null outside a run.</summary>
    public static BPMTick? OfRun { get; private set; }

    /// <summary>Beats per minute. Below 1 the clock stands still.</summary>
    public int bpm
    {
        get => beats.Bpm;
        set => beats = new(value);
    }

    /// <summary>
    /// Returns the position in the music by which beats are counted, in seconds; null to count the clock's own time.
    /// </summary>
    public Func<double>? SongTime { get; set; }

    /// <summary>Length of a beat in seconds.</summary>
    public float timePerBeat => (float)beats.TimePerBeat;

    /// <summary>A quarter of a beat, in seconds.</summary>
    public float stepCrochet => timePerBeat * 0.25f;

    /// <summary>Index of the latest beat, from 0.</summary>
    public int beatIndex => Math.Max(0, beats.Next - 1);

    /// <summary>Follows a song and its tempo changes from now on.</summary>
    /// <param name="time">Returns the time by which beats are counted, in seconds; usually the song position heard now.</param>
    /// <param name="tempoTime">Returns the song position that sets the tempo; null to use <paramref name="time"/>.</param>
    public void Follow(int bpm, TempoTimeline tempo, Func<double> time, Func<double>? tempoTime = null)
    {
        beats = new(bpm, tempo);
        SongTime = time;
        this.tempoTime = tempoTime;
        OfRun = this;
    }

    /// <summary>Registers a node that has an <see cref="ITickable"/>. Registering it again has no effect.</summary>
    public void Add(Node? listener)
    {
        if (listener.Exists() && listener.Get<ITickable>() is not null && !listTick.Contains(listener)) listTick.Add(listener);
    }

    public void AddRange(IEnumerable<Node?> listeners)
    {
        foreach (var listener in listeners) Add(listener);
    }

    public void Remove(Node? listener)
    {
        if (listener is not null) listTick.Remove(listener);
    }

    // A copy of a clock must not share the beat counter of the original.
    protected override void OnCreate() => beats = new(beats.Bpm);

    protected override void OnFrame()
    {
        elapsedTime += GameTime.Delta;
        if (beats.HasNewBeat(SongTime?.Invoke() ?? elapsedTime, tempoTime?.Invoke())) FireTick(bpm);
    }

    protected override void OnDestroy()
    {
        if (OfRun == this) OfRun = null;
    }

    /// <summary>Calls all registered nodes. Inactive ones are skipped, but stay registered.</summary>
    protected void FireTick(int bpm)
    {
        for (var i = 0; i < listTick.Count; i++)
            if (listTick[i] is { IsDestroyed: false, Active: true } listener) listener.Get<ITickable>()?.Tick(bpm);
    }
}
