namespace Hitline.Rules.Play;

/// <summary>Touches known beforehand, given to a run as its song reaches them.</summary>
/// <param name="touches">In order of time.</param>
public sealed class KnownTouches(IReadOnlyList<LaneTouch> touches)
{
    int next;

    /// <summary>Gives those up to a time of the song. A song that waits for its singer gets the next one at once; without any left, the singer has gone.</summary>
    public void Give(Run run, double until)
    {
        while (next < touches.Count && touches[next].Time <= until) run.Handle(touches[next++]);
        if (!run.Rules.WaitsForSinger) return;
        while (next < touches.Count && run.IsWaiting) run.Handle(touches[next++] with { Time = run.Now });
        if (run.IsWaiting) run.Finish(lost: true);
    }
}
