namespace Hitline.Studio.Art;

/// <summary>Maps the name that other programs give a pose to the game's own. Upper and lower case don't matter.</summary>
/// <param name="Key">Words that the foreign name contains, separated by commas.</param>
/// <param name="Name">The game's name for the pose.</param>
/// <param name="NotKey">Words that the foreign name doesn't contain, separated by commas.</param>
sealed record MappingKey(string Key, string Name, string NotKey = "")
{
    static readonly MappingKey[] all =
    [
        new("miss", "miss"),
        new("left,hold", "hold-left"), new("down,hold", "hold-down"), new("up,hold", "hold-up"), new("right,hold", "hold-right"),
        new("left", "left", "hold,miss"), new("down", "down", "hold,miss"),
        new("up", "up", "hold,miss"), new("right", "right", "hold,miss"),
        new("idle", "idle", "dance,beat"), new("dance", "beat"), new("beat", "beat"),
    ];

    /// <summary>
    /// Returns the first rule whose words all match, or else the first whose first word matches; null if there is none.
    /// </summary>
    public static MappingKey? Find(string name) =>
        Array.Find(all, rule => rule.Matches(name, rule.Key.Split(',')))
        ?? Array.Find(all, rule => rule.Matches(name, rule.Key.Split(',')[..1]));

    bool Matches(string name, string[] words) =>
        Array.TrueForAll(words, word => Has(name, word))
        && (NotKey.Length == 0 || !Array.Exists(NotKey.Split(','), word => Has(name, word)));

    static bool Has(string name, string word) => name.Contains(word.Trim(), StringComparison.OrdinalIgnoreCase);
}
