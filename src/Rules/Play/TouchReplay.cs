namespace Hitline.Rules.Play;

/// <summary>Gives a run a prepared list of touches, each when the song reaches its time.</summary>
/// <param name="touches">In order of time.</param>
public sealed class TouchReplay(IReadOnlyList<LaneTouch> touches)
{
    int next;

    /// <summary>
    /// Gives the run all touches up to a song time. A run that waits for its singer gets the next touch at once, and
    /// is lost when none is left.
    /// </summary>
    public void Advance(Run run, double until)
    {
        while (next < touches.Count && touches[next].Time <= until) run.Handle(touches[next++]);
        if (!run.Rules.WaitsForSinger) return;
        while (next < touches.Count && run.IsWaiting) run.Handle(touches[next++] with { Time = run.Now });
        if (run.IsWaiting) run.Finish(lost: true);
    }
}
