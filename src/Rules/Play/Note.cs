using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

public enum NoteState
{
    /// <summary>Still in the chart, or left out of the run.</summary>
    Unplayed,
    /// <summary>On its way, untouched.</summary>
    Coming,
    Held,
    /// <summary>Touched, and let go if it was held.</summary>
    Played,
    Missed,
}

/// <summary>What a note is of a long one that was cut into several.</summary>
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

    /// <summary>Song time at which the head, and the end of a long note, are on the hit line.</summary>
    public double Start { get; internal set; }
    public double End { get; internal set; }

    /// <summary>World units along the lane when the note appeared. Settles whether it is held and what holding it pays.</summary>
    public float Size { get; internal set; }

    public NoteState State { get; internal set; }

    /// <summary>The note that appeared before this one, on either side.</summary>
    public Note? Previous { get; internal set; }

    /// <summary>The opponent's notes hide while the player is busy.</summary>
    public bool HasRoom { get; internal set; }

    /// <summary>The head has reached the hit line.</summary>
    public bool Crossed { get; internal set; }

    /// <summary>When the note was touched, and how that was judged.</summary>
    public double TouchedAt { get; internal set; }
    public JudgementKind Judgement { get; internal set; }

    /// <summary>
    /// By how many milliseconds the touch came late (early below 0), cut to two decimals.
    /// </summary>
    public double Late => Math.Truncate((TouchedAt - Start) * 100_000 + Math.Sign(TouchedAt - Start) * 0.4) / 100;

    /// <summary>How much of <see cref="Size"/> was held.</summary>
    public float HeldLength { get; internal set; }

    /// <summary>Not to be touched: it counts for nothing, and letting it pass is no miss. Who plays by itself lets it pass.</summary>
    public bool Hurts { get; set; }

    /// <summary>Special notes may ask for an exact touch, or to be taken before (lower) or after others under one finger.</summary>
    public bool MustTouchExactly { get; set; }
    public int Priority { get; set; } = 10;

    public bool IsLong => Size >= LongSize - Judge.Rounding;

    public bool IsTouched => State is NoteState.Held or NoteState.Played;

    /// <summary>The time that the chart's author wrote, which 32 bits keep only nearly: 5.434 and not 5.43400002.</summary>
    internal static double Written(double time) => Math.Round(time, time < 128 ? 5 : 4);

    /// <summary>Length units of a stretch of note, by which misses of long notes cost and holds heal.</summary>
    public static int Units(float size) =>
        Math.Clamp((int)MathF.Ceiling(size / GameConfig.DEFAULT_BOX_SIZE * 0.5f - Judge.Rounding), 1, Math.Max(1, GameConfig.MAX_HEALTH_LONG_NOTE_CHANGE));
}
