namespace Hitline.Rules.Chart;

/// <summary>A note of a chart, with the marks that it gets while a run is prepared and played.</summary>
public sealed class BoxBaseData
{
    /// <summary>Number of lanes on each side.</summary>
    public const int Lanes = 4;

    /// <summary>Column in the chart: 0 to 3 are the lanes, 4 to 7 a second group of the same lanes. Skipped if below 0.</summary>
    public int note_id;
    /// <summary>Whether the note is the player's; otherwise it is the opponent's.</summary>
    public bool mustHitSection;
    /// <summary>Whether the companion sings the note instead of the side's singer.</summary>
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
    /// <summary>Whether the run has taken the note out of the list. The note only comes again after a jump back.</summary>
    public bool isGenerate;
    /// <summary>Whether the note is left out of the run.</summary>
    public bool isSkip;
    /// <summary>In a voice chart, whether the player's and the opponent's singer sing the note.</summary>
    public bool isPlayerVoice, isOpVoice;
    /// <summary>Whether both singers have something to sing at this time.</summary>
    public bool isDuet;
    /// <summary>The rule that has changed the note; null if none has.</summary>
    public NoteMappingItem? mappingItem;
    /// <summary>Added to the drawing order, so that an earlier note lies above a later one.</summary>
    public int offsetSortingOrder;

    public bool IsLongNote => length > 0;

    public float end_time => start_time + length;

    public int Lane => Math.Max(0, note_id % Lanes);

    public BoxBaseData Copy() => (BoxBaseData)MemberwiseClone();
}
