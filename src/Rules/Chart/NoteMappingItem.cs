namespace Hitline.Rules.Chart;

/// <summary>A stage's rule that changes the notes it matches.</summary>
public sealed class NoteMappingItem
{
    /// <summary>Column to match, or -2 for any.</summary>
    public int id;
    /// <summary>New column, or -2 to keep it.</summary>
    public int mappingId;
    /// <summary>Tag to match; empty matches ordinary notes.</summary>
    public string tag = "";
    /// <summary>New tag, even if it is empty.</summary>
    public string mappingTag = "";
    /// <summary>Side to match: 0 both, 1 only the opponent's notes, 2 only the player's.</summary>
    public int noteType;
    /// <summary>New side: 1 the opponent's, 2 the player's. -1 drops the note, and any other value keeps its side.</summary>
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
