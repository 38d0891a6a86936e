using Hitline.Base;

namespace Hitline.Rules.Story;

/// <summary>A line of dialogue.</summary>
/// <param name="Expression">Motion of the speaker.</param>
/// <param name="BoxState">Motion of the speech bubble.</param>
/// <param name="Sound">Sound of the line; empty for the speaker's own voice.</param>
public sealed record DialogueLine(string Speaker, string Expression, string Text, string BoxState = "", string Sound = "")
{
    /// <summary>Speaker id that stands for the character chosen by the player.</summary>
    public const string Player = "player";

    public bool IsPlayers => Speaker == Player;

    /// <summary>
    /// Reads a dialogue: JSON, or lines like ":player:Idle:Good evening!", either all with an expression or none.
    /// </summary>
    /// <param name="report">Receives the number of each ignored line, and what is wrong with it.</param>
    /// <exception cref="FormatException">The text is JSON, but no dialogue; the message gives the reason.</exception>
    public static DialogueLine[] Read(string text, Action<int, string>? report = null) =>
        text.StartsWith('{') ? ReadJson(Json.Parse(text)) : ReadLines(text, report);

    static DialogueLine[] ReadJson(Json json)
    {
        if (!json["dialogue"].IsArray) throw new FormatException("\"dialogue\" isn't a list");
        return [.. json["dialogue"].Items.Select(ReadLine)];

        static DialogueLine ReadLine(Json line) => new(
            RequiredText(line, "portrait"),
            RequiredText(line, "expression"),
            RequiredText(line, "text"),
            line["boxState"].Text,
            line["sound"].Text);

        static string RequiredText(Json line, string name) =>
            line[name].Exists ? line[name].Text : throw new FormatException($"a line has no \"{name}\": {line}");
    }

    static DialogueLine[] ReadLines(string text, Action<int, string>? report)
    {
        List<string> lines = [];
        foreach (var (index, line) in text.Split('\n').Index())
        {
            if (line.StartsWith(':')) lines.Add(line.TrimEnd('\r'));
            else if (!string.IsNullOrWhiteSpace(line))
                report?.Invoke(index + 1, "it doesn't begin with a colon, as in :player:Idle:Hello!");
        }
        var count = lines.All(line => line.Count(letter => letter == ':') >= 3) ? 3 : 2;
        return [.. lines.Where(line => line.Length > count).Select(ReadLine)];

        DialogueLine ReadLine(string line)
        {
            var parts = line[1..].Split(':', count);
            var expression = count == 3 ? parts[1] : "";
            var words = parts.Length == count ? parts[^1] : "";
            return new(parts[0], expression, words);
        }
    }
}
