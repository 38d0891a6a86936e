namespace Hitline.Rules.Chart;

/// <summary>What a stage draws the notes of a tag with.</summary>
public sealed class NoteMappingPrefab
{
    /// <summary>Column to match, or -2 for any.</summary>
    public int id = NoteMappingData.ID_FOR_ALL_NOTE;
    public string tag = "";
    /// <summary>Path of the template of a short note.</summary>
    public string? prefab;
    /// <summary>Path of the template of a long note.</summary>
    public string? prefabLong;
    /// <summary>However long they are held, these notes are drawn and played as short ones.</summary>
    public bool isShortNoteOnly;
    /// <summary>0 both sides, 1 only the opponent's notes, 2 only the player's.</summary>
    public int noteType;
    /// <summary>Touches beside them aren't meant for them.</summary>
    public bool isMustTouchExactly;
    /// <summary>Of several notes under one finger the lowest number is taken; others have 10.</summary>
    public int priorityCheckTouch = 10;

    public string? GetTemplate(bool isLong) => isLong && !isShortNoteOnly ? prefabLong : prefab;
}
