using Hitline.Engine;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;

namespace Hitline.Game.Audio;

/// <summary>Does something on every beat of a clock on which its object is registered.</summary>
public interface ITickable
{
    void Tick(int bpm);
}

/// <summary>
/// Calls the registered objects on every beat: by its own frames, or by the song of a run once <see cref="Follow"/> has
/// named one.
/// </summary>
public class BPMTick : Component
{
    readonly List<Node> listTick = [];
    Beats beats = new(0);
    double elapsedTime;
    Func<double>? place;

    /// <summary>The clock that follows the song of the run; none outside a run.</summary>
    public static BPMTick? OfRun { get; private set; }

    /// <summary>Below 1 the clock stands still.</summary>
    public int bpm
    {
        get => beats.Bpm;
        set => beats = new(value);
    }

    /// <summary>Seconds of the music that it counts; its own frames, unless set.</summary>
    public Func<double>? SongTime { get; set; }

    /// <summary>Seconds.</summary>
    public float timePerBeat => (float)beats.TimePerBeat;

    /// <summary>A quarter of a beat.</summary>
    public float stepCrochet => timePerBeat * 0.25f;

    /// <summary>Number of the beat that came last, from 0.</summary>
    public int beatIndex => Math.Max(0, beats.Next - 1);

    /// <summary>From now on beats come with a song and its changes of tempo.</summary>
    /// <param name="time">Seconds of the song, as the player hears it.</param>
    /// <param name="place">Where in the song the tempo is taken from, if time isn't always the song's.</param>
    public void Follow(int bpm, TempoTimeline tempo, Func<double> time, Func<double>? place = null)
    {
        (beats, SongTime, this.place) = (new(bpm, tempo), time, place);
        OfRun = this;
    }

    /// <summary>Registers an object that has something to do on the beat, once.</summary>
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

    // Copies of one clock count for themselves.
    protected override void OnCreate() => beats = new(beats.Bpm);

    protected override void OnFrame()
    {
        elapsedTime += GameTime.Delta;
        if (beats.HasCome(SongTime?.Invoke() ?? elapsedTime, place?.Invoke())) FireTick(bpm);
    }

    protected override void OnDestroy()
    {
        if (OfRun == this) OfRun = null;
    }

    /// <summary>Objects that are switched off are left out, but stay registered.</summary>
    protected void FireTick(int bpm)
    {
        for (var i = 0; i < listTick.Count; i++)
            if (listTick[i] is { IsDestroyed: false, Active: true } listener) listener.Get<ITickable>()?.Tick(bpm);
    }
}
