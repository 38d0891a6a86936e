namespace Hitline.Rules.Chart;

/// <summary>
/// The tempo of a song over time. In a section chart, each span starts with its change of tempo, so that <see
/// cref="BPMInfo.toBpm"/> is the tempo within it. In a track chart, each span ends with the change, and <see
/// cref="BPMInfo.fromBpm"/> is the tempo within it. <see cref="BpmAt"/> handles both.
/// </summary>
public sealed class TempoTimeline
{
    /// <summary>The timeline without a song, which has no tempo.</summary>
    public static readonly TempoTimeline None = new(0, true);

    readonly int startBpm;
    readonly bool changesAtStart;

    TempoTimeline(int startBpm, bool changesAtStart) => (this.startBpm, this.changesAtStart) = (startBpm, changesAtStart);

    /// <summary>The spans in order of time; empty for a song with a single tempo.</summary>
    public List<BPMInfo> Spans { get; } = [];

    /// <summary>Returns the tempo at a song time. A change applies from its exact time on.</summary>
    public int BpmAt(double time)
    {
        for (var i = Spans.Count - 1; i >= 0; i--)
            if (Spans[i].startTime <= time) return BpmIn(Spans[i]);
        return startBpm;
    }

    /// <summary>Returns the song time at which the tempo of a given time began. There is a beat at the time returned.</summary>
    public double StartOfTempo(double time)
    {
        var i = Spans.Count - 1;
        while (i >= 0 && Spans[i].startTime > time) i--;
        while (i > 0 && BpmIn(Spans[i - 1]) == BpmIn(Spans[i])) i--;
        return i <= 0 ? 0 : Spans[i].startTime;
    }

    int BpmIn(BPMInfo span) => changesAtStart ? span.toBpm : span.fromBpm;

    /// <summary>Returns the song time of a beat. Beats are counted from 0.</summary>
    public double TimeOfBeat(double beat)
    {
        foreach (var span in Spans)
        {
            var time = span.startTime + Math.Max(0, beat - span.curBeatAtStartTime) * 60 / BpmIn(span);
            if (time < span.endTime || span == Spans[^1]) return time;
        }
        return beat * 60 / startBpm;
    }

    /// <summary>A section of a chart: its length, and its new tempo; null if the tempo stays the same.</summary>
    public readonly record struct Section(int Beats, int? Bpm);

    public static TempoTimeline FromSections(int bpm, List<Section> sections)
    {
        var timeline = new TempoTimeline(bpm, changesAtStart: true);
        var spans = timeline.Spans;
        int current = bpm, beats = 0, steps = 0;
        var time = 0f;
        foreach (var section in sections)
        {
            if (section.Bpm is { } changed && changed != current)
            {
                spans.Add(new BPMInfo(time, time, current, changed)
                {
                    curStepAtStartTime = steps,
                    curBeatAtStartTime = beats,
                });
                current = changed;
            }
            time += 60f / current * 0.25f * (section.Beats * 4);
            if (spans.Count > 0) spans[^1].endTime = time;
            beats += section.Beats;
            steps += section.Beats * 4;
        }
        if (spans.Count == 0) return timeline;

        if (spans[0].startTime > 0) spans.Insert(0, new BPMInfo(0, spans[0].startTime, 0, spans[0].fromBpm));
        for (var i = 0; i < spans.Count; i++)
        {
            var next = i + 1 < spans.Count ? spans[i + 1] : null;
            spans[i].curStepAtEndTime = next?.curStepAtStartTime ?? BPMInfo.OpenEnd;
            spans[i].curBeatAtEndTime = next?.curBeatAtStartTime ?? BPMInfo.OpenEnd;
        }
        return timeline;
    }

    /// <summary>Creates the timeline from the changes of tempo that notes carry.</summary>
    public static TempoTimeline FromNotes(int bpm, List<BoxBaseData> notes)
    {
        var timeline = new TempoTimeline(bpm, changesAtStart: false);
        var spans = timeline.Spans;
        foreach (var note in notes)
        {
            if (note.bpm <= 0) continue;
            var last = spans.LastOrDefault();
            var span = new BPMInfo(last?.endTime ?? 0, note.start_time, last?.toBpm ?? bpm, note.bpm)
            {
                curStepAtStartTime = last?.curStepAtEndTime ?? 0,
                curBeatAtStartTime = last?.curBeatAtEndTime ?? 0,
            };
            span.curStepAtEndTime = span.curStepAtStartTime + Count(span, 15);
            span.curBeatAtEndTime = span.curBeatAtStartTime + Count(span, 60);
            spans.Add(span);
        }
        if (spans.Count == 0) return timeline;

        var end = spans[^1];
        spans.Add(new BPMInfo(end.endTime, BPMInfo.OpenEnd, end.toBpm, end.toBpm)
        {
            curStepAtStartTime = end.curStepAtEndTime,
            curBeatAtStartTime = end.curBeatAtEndTime,
            curStepAtEndTime = BPMInfo.OpenEnd,
            curBeatAtEndTime = BPMInfo.OpenEnd,
        });
        return timeline;
    }

    /// <summary>
    /// Returns how many steps (15) or beats (60) a track chart's span holds. The last one counts even if the span
    /// ends slightly too early through rounding.
    /// </summary>
    static int Count(BPMInfo span, float secondsAtOneBpm) =>
        (int)((span.endTime - span.startTime) * span.fromBpm / secondsAtOneBpm + 0.01f);
}
