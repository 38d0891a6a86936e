using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

public enum NoteState
{
    /// <summary>Still in the chart, or left out of the run.</summary>
    Unplayed,
    /// <summary>On its lane, and not touched yet.</summary>
    Coming,
    Held,
    /// <summary>Touched, and no longer held.</summary>
    Played,
    Missed,
}

/// <summary>Which part of a long note this is, if the long note was cut into several.</summary>
public enum HoldPart { Whole, First, Middle, Last }

/// <summary>A note of the chart as the run plays it.</summary>
public sealed class Note
{
    /// <summary>Notes of at least this size are held; shorter ones are taps, whatever length the chart gives them.</summary>
    public const float LongSize = 2.8f;

    public required BoxBaseData Data { get; init; }
    public HoldPart Part { get; init; }
    public Side Side { get; internal set; }
    public int Lane { get; internal set; }

    /// <summary>Song times at which the note's head and its end reach the hit line; the same for a tap.</summary>
    public double Start { get; internal set; }
    public double End { get; internal set; }

    /// <summary>Length in world units when the note appeared. Decides whether the note is held, and what a hold pays.</summary>
    public float Size { get; internal set; }

    public NoteState State { get; internal set; }

    /// <summary>The note that appeared before this one, on either side.</summary>
    public Note? Previous { get; internal set; }

    /// <summary>Whether there is room to show the note. The opponent's notes are hidden while the player is busy.</summary>
    public bool HasRoom { get; internal set; }

    /// <summary>Whether the head has reached the hit line.</summary>
    public bool HasReachedLine { get; internal set; }

    /// <summary>Song time at which the note was touched, and the judgement of this touch.</summary>
    public double TouchedAt { get; internal set; }
    public JudgementKind Judgement { get; internal set; }

    /// <summary>How late the touch was, in milliseconds cut to two decimals; below 0 if early.</summary>
    public double LateMs => Math.Truncate((TouchedAt - Start) * 100_000 + Math.Sign(TouchedAt - Start) * 0.4) / 100;

    /// <summary>The part of <see cref="Size"/> that was held.</summary>
    public float HeldLength { get; internal set; }

    /// <summary>Whether the note must be avoided. It counts as neither hit nor missed, and automatic sides let it pass.</summary>
    public bool IsTrap { get; set; }

    /// <summary>
    /// Whether only a press right on the note hits it; and the note's priority when one finger is on several notes,
    /// the lowest number first.
    /// </summary>
    public bool MustTouchExactly { get; set; }
    public int Priority { get; set; } = 10;

    public bool IsLong => Size >= LongSize - Judge.Tolerance;

    public bool IsTouched => State is NoteState.Held or NoteState.Played;

    /// <summary>Returns the time as the chart's author wrote it, such as 5.434, where 32 bits only hold 5.43400002.</summary>
    internal static double RoundChartTime(double time) => Math.Round(time, time < 128 ? 5 : 4);

    /// <summary>Returns a length in the units that decide what a missed long note costs and how much a hold heals.</summary>
    public static int LengthUnits(float size)
    {
        var units = (int)MathF.Ceiling(size / GameConfig.DEFAULT_BOX_SIZE * 0.5f - Judge.Tolerance);
        return Math.Clamp(units, 1, Math.Max(1, GameConfig.MAX_HEALTH_LONG_NOTE_CHANGE));
    }
}
