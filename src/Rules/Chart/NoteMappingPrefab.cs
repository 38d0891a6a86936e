namespace Hitline.Rules.Chart;

/// <summary>The templates with which a stage draws the notes of a tag.</summary>
public sealed class NoteMappingPrefab
{
    /// <summary>Column to match, or -2 for any.</summary>
    public int id = NoteMappingData.ID_FOR_ALL_NOTE;
    public string tag = "";
    /// <summary>Path of the template of a short note.</summary>
    public string? prefab;
    /// <summary>Path of the template of a long note.</summary>
    public string? prefabLong;
    /// <summary>Whether these notes are drawn and played as short ones, whatever their length.</summary>
    public bool isShortNoteOnly;
    /// <summary>Side to match: 0 both, 1 only the opponent's notes, 2 only the player's.</summary>
    public int noteType;
    /// <summary>Whether only a press right on the note hits it.</summary>
    public bool isMustTouchExactly;
    /// <summary>Priority when one finger is on several notes: the lowest number is hit. Ordinary notes have 10.</summary>
    public int priorityCheckTouch = 10;

    public string? GetTemplate(bool isLong) => isLong && !isShortNoteOnly ? prefabLong : prefab;
}
