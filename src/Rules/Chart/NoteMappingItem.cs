namespace Hitline.Rules.Chart;

/// <summary>A stage's rule that turns the notes it matches into others.</summary>
public sealed class NoteMappingItem
{
    /// <summary>Column to match, or -2 for any.</summary>
    public int id;
    /// <summary>New column, or -2 to keep it.</summary>
    public int mappingId;
    /// <summary>Tag to match; empty matches ordinary notes.</summary>
    public string tag = "";
    /// <summary>New tag, also when empty.</summary>
    public string mappingTag = "";
    /// <summary>0 both sides, 1 only the opponent's notes, 2 only the player's.</summary>
    public int noteType;
    /// <summary>-1 drops the note, 1 gives it to the opponent, 2 to the player; any other keeps its side.</summary>
    public int mappingNoteType;

    public BoxBaseData ApplyTo(BoxBaseData note)
    {
        if (mappingId != NoteMappingData.ID_FOR_ALL_NOTE) note.note_id = mappingId;
        note.note_tag = mappingTag;
        if (mappingNoteType == -1) note.isSkip = true;
        if (mappingNoteType is 1 or 2) note.mustHitSection = mappingNoteType == 2;
        note.mappingItem = this;
        return note;
    }
}
