using System.Numerics;
using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Regex = System.Text.RegularExpressions.Regex;

namespace Hitline.Game.Tests;

/// <summary>
/// Checks every visible text and control and names what a player would notice: overlaps, cut-off texts, buttons too small for
/// their words, and texts in another language.
/// </summary>
sealed class ScreenWalk(string screen)
{
    const float Tolerance = 3;
    const int SmallestWord = 3;

    readonly List<string> faults = [];
    /// <summary>Names that are the same in all languages, the longest first, as one may begin like another.</summary>
    readonly string names = string.Join('|', LevelController.ins.songData.listSong
        .SelectMany(song => new[] { song.songName, song.singer })
        .Concat("Hitline Enter FPS PERFECT GOOD COOL BAD READY SET DAY Anonymous".Split(' '))
        .Concat(GameConfig.LANGUAGES_NAME)
        .OrderByDescending(name => name.Length)
        .Select(Regex.Escape));

    /// <summary>An element of a canvas, listed in drawing order. For a text, the rectangle is that of its letters.</summary>
    readonly record struct Part(Node Node, Vector2 Low, Vector2 High, Label? Text, bool Covers);

    public static List<string> Faults(string screen)
    {
        var walk = new ScreenWalk(screen);
        foreach (var canvas in Scenes.FindAll<Canvas>())
        {
            var parts = new List<Part>();
            walk.Collect(canvas.Node, parts);
            for (var i = 0; i < parts.Count; i++)
                for (var j = i + 1; j < parts.Count; j++) walk.Compare(parts[i], parts[j]);
        }
        return walk.faults;
    }

    void Collect(Node node, List<Part> parts)
    {
        if (!node.Active || node.Get<Fader>() is { Color.A: < 0.5f } || node.LocalScale.X is > -0.01f and < 0.01f) return;
        if (node.Get<Label>() is { IsActive: true, Color.A: > 0, IsEmpty: false } text) Check(text, parts);
        else if (node.Get<Control>() is { IsActive: true } and not ScrollView || IsPicture(node.Get<Image>()))
            parts.Add(PartOf(node, null));
        foreach (var child in node.Children) Collect(child, parts);
    }

    static bool IsPicture(Image? image) =>
        image is { IsActive: true } and ({ BlocksTouches: true } or { KeepRatio: true, Sprite: not null });

    void Check(Label text, List<Part> parts)
    {
        var part = PartOf(text.Node, text);
        parts.Add(part);
        var words = $"'{text.Text.ReplaceLineEndings(" ")}'";
        var area = text.Node.MakeArea();
        if (text.Extent.X > area.Width + Tolerance || text.Extent.Y > area.Height * 1.2f + Tolerance)
            Add($"{words} does not fit its area");
        if (text.CutsWord) Add($"{words} breaks a word in two");
        if (text.Node.FindAbove<Button>() is { } button && Sticks(part, PartOf(button.Node, null)))
            Add($"{words} sticks out of its button");
        var isOutside = part.Low.X < -Tolerance || part.High.X > Screen.Width + Tolerance
            || part.Low.Y < -Tolerance || part.High.Y > Screen.Height + Tolerance;
        if (isOutside && text.Node.FindAbove<ClipMask>() is null) Add($"{words} leaves the screen");
        if (SettingController.CurrentLanguageCode == "ja" && IsEnglish(text)) Add($"{words} is not translated");
    }

    bool IsEnglish(Label text)
    {
        var rest = Regex.Replace(text.Text, $"(?i)<[^>]*>|(?<![a-z])({names})(?![a-z])", "");
        return rest.Split([' ', '\n', '-', ':', '|', '(', ')', '.', ',', '/'])
            .Any(word => word.Length >= SmallestWord && word.All(char.IsAsciiLetter));
    }

    // Some overlaps are intended: those of parent and child, of an element that lies wholly on a larger one, and of a cover,
    // which hides everything. Pictures may be hidden, but must not hide words.
    void Compare(Part low, Part high)
    {
        if (low.Text is null && (high.Text is null && !high.Covers || low.Node.Get<Image>() is { KeepRatio: true })) return;
        if (IsAbove(low.Node, high.Node) || !Sticks(high, low) || IsCover(high)) return;
        if (low.Node.FindAbove<ClipMask>() != high.Node.FindAbove<ClipMask>()) return;
        var overlap = Vector2.Min(low.High, high.High) - Vector2.Max(low.Low, high.Low);
        if (overlap.X > Tolerance && overlap.Y > Tolerance) Add($"'{Name(low)}' is covered by '{Name(high)}'");
    }

    static bool IsCover(Part part) =>
        part.Text is null && (part.High - part.Low) is { } size && size.X * size.Y > 0.8f * Screen.Width * Screen.Height;

    static string Name(Part part) => part.Text?.Text.ReplaceLineEndings(" ") ?? part.Node.Name;

    static bool Sticks(Part part, Part of) =>
        part.Low.X < of.Low.X - Tolerance || part.Low.Y < of.Low.Y - Tolerance
        || part.High.X > of.High.X + Tolerance || part.High.Y > of.High.Y + Tolerance;

    static bool IsAbove(Node node, Node other)
    {
        for (var above = other; above is not null; above = above.Parent)
            if (above == node) return true;
        return false;
    }

    static Part PartOf(Node node, Label? text)
    {
        var area = node.MakeArea();
        var (low, high) = (new Vector2(area.Left, area.Bottom), new Vector2(area.Right, area.Top));
        if (text is not null)
        {
            var (width, height) = (text.Extent.X, text.Extent.Y * 0.75f);
            var left = text.Align switch
            {
                Align.Center => (low.X + high.X - width) / 2,
                Align.Right => high.X - width,
                _ => low.X,
            };
            var top = high.Y - (area.Height - text.Extent.Y) * text.VerticalAlign - text.Extent.Y * 0.125f;
            (low, high) = (new(left, top - height), new(left + width, top));
        }
        var (a, b) = (node.ToWorld(low), node.ToWorld(high));
        return new(node, Vector2.Min(a, b), Vector2.Max(a, b), text, Covers: node.Get<Control>() is not null);
    }

    void Add(string fault) => faults.Add($"{screen}, {SettingController.CurrentLanguageCode}: {fault}");
}
