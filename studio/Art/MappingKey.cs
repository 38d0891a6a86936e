namespace Hitline.Studio.Art;

/// <summary>Gives a pose that was named elsewhere the name by which the game asks for it. Letters count alike, large or small.</summary>
/// <param name="Key">Words that are in the foreign name, with commas between them.</param>
/// <param name="Name">The game's own.</param>
/// <param name="NotKey">Words that are not in it.</param>
sealed record MappingKey(string Key, string Name, string NotKey = "")
{
    static readonly MappingKey[] all =
    [
        new("miss", "miss"),
        new("left,hold", "hold-left"), new("down,hold", "hold-down"), new("up,hold", "hold-up"), new("right,hold", "hold-right"),
        new("left", "left", "hold,miss"), new("down", "down", "hold,miss"), new("up", "up", "hold,miss"), new("right", "right", "hold,miss"),
        new("idle", "idle", "dance,beat"), new("dance", "beat"), new("beat", "beat"),
    ];

    /// <summary>The first rule all of whose words are in the name; else the first whose first word is.</summary>
    public static MappingKey? Find(string name) => Array.Find(all, rule => rule.Matches(name, rule.Key.Split(','))) ?? Array.Find(all, rule => rule.Matches(name, rule.Key.Split(',')[..1]));

    bool Matches(string name, string[] words) =>
        Array.TrueForAll(words, word => Has(name, word)) && (NotKey.Length == 0 || !Array.Exists(NotKey.Split(','), word => Has(name, word)));

    static bool Has(string name, string word) => name.Contains(word.Trim(), StringComparison.OrdinalIgnoreCase);
}
