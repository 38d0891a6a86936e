using Hitline.Base;

namespace Hitline.Rules.Chart;

/// <summary>How a stage changes the notes of its chart, and with which templates it draws special notes.</summary>
public sealed class NoteMappingData : IChecked
{
    const float MaxOffset = 60_000;

    /// <summary>Matches every column. As a new column, it keeps the note's own.</summary>
    public const int ID_FOR_ALL_NOTE = -2;

    public List<NoteMappingItem> list = [];
    /// <summary>Whether the player's notes in columns 4 to 7 become the opponent's.</summary>
    public bool isConvertPlayerToOpId4_7;
    /// <summary>Whether the opponent's notes in columns 4 to 7 become the player's.</summary>
    public bool isConvertOpToPlayerId4_7;
    /// <summary>Milliseconds by which the stage's notes come later.</summary>
    public float dataOffsetTime;
    /// <summary>Rules added during the song. They go before those in <see cref="list"/>.</summary>
    public List<NoteMappingItem> listRuntime = [];
    public List<NoteMappingPrefab> listNotePrefab = [];

    public void Check(Action<string> report)
    {
        if (Math.Abs(dataOffsetTime) <= MaxOffset) return;
        report($"moves the notes by {dataOffsetTime} ms; the maximum is {MaxOffset}");
        dataOffsetTime = 0;
    }

    public NoteMappingItem? FindMappingItem(int id, string tag, bool mustHit) =>
        Find(listRuntime, id, tag, mustHit) ?? Find(list, id, tag, mustHit);

    public NoteMappingPrefab? FindTemplateEntry(int id, string tag, bool mustHit)
    {
        foreach (var entry in listNotePrefab)
            if (Matches(entry.id, entry.tag, entry.noteType, id, tag, mustHit)) return entry;
        return null;
    }

    /// <summary>Returns the path of the stage's own template for a note; null if there is none.</summary>
    public string? GetNoteTemplate(int id, string tag, bool mustHit, bool isLong) =>
        FindTemplateEntry(id, tag, mustHit)?.GetTemplate(isLong);

    static NoteMappingItem? Find(List<NoteMappingItem> rules, int id, string tag, bool mustHit)
    {
        foreach (var rule in rules)
            if (Matches(rule.id, rule.tag, rule.noteType, id, tag, mustHit)) return rule;
        return null;
    }

    static bool Matches(int wantedId, string wantedTag, int side, int id, string tag, bool mustHit)
    {
        if (wantedId != ID_FOR_ALL_NOTE && wantedId != id) return false;
        return wantedTag == tag && (side == 0 || side == (mustHit ? 2 : 1));
    }
}
