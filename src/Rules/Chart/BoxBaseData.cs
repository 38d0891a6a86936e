namespace Hitline.Rules.Chart;

/// <summary>One note of a chart, with the marks that preparing and playing a run put on it.</summary>
public sealed class BoxBaseData
{
    /// <summary>So many each side has.</summary>
    public const int Lanes = 4;

    /// <summary>Column in the chart: 0 to 3 are the lanes, 4 to 7 the same lanes as a second group. A negative one is passed over.</summary>
    public int note_id;
    /// <summary>The player's note; otherwise the opponent's.</summary>
    public bool mustHitSection;
    /// <summary>Sung by the companion in place of the side's singer.</summary>
    public bool gfSection;
    /// <summary>Kind of note; empty for an ordinary one.</summary>
    public string note_tag = "";
    /// <summary>Seconds to hold; 0 for a tap.</summary>
    public float length;
    /// <summary>Seconds of song time.</summary>
    public float start_time;
    /// <summary>New tempo of the song from this note on, or -1.</summary>
    public int bpm = -1;
    /// <summary>Pitch as a MIDI key number.</summary>
    public int midi;
    /// <summary>The run has taken the note out of the list; it never comes again.</summary>
    public bool isGenerate;
    /// <summary>Taken out without being shown.</summary>
    public bool isSkip;
    /// <summary>Who sings it in a voice chart.</summary>
    public bool isPlayerVoice, isOpVoice;
    /// <summary>Both have something to sing there.</summary>
    public bool isDuet;
    /// <summary>The rule that rewrote the note.</summary>
    public NoteMappingItem? mappingItem;
    /// <summary>Added to the drawing order, so that an earlier note lies above a later one.</summary>
    public int offsetSortingOrder;

    public bool IsLongNote => length > 0;

    public float end_time => start_time + length;

    public int Lane => Math.Max(0, note_id % Lanes);

    public BoxBaseData Copy() => (BoxBaseData)MemberwiseClone();
}
