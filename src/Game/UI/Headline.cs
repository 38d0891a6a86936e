using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>A few large words in slightly tilted paper letters, in the player's language.</summary>
/// <param name="english">The text in English.</param>
/// <param name="addition">Text that follows in every language, such as a name.</param>
public sealed class Headline(string english, string addition = "") : Visual
{
    const float LargestSize = 190, TiltDegrees = 2;
    const int Directions = 16;

    /// <summary>Relative to the size of the letters.</summary>
    const float PaperEdge = 0.06f, Shadow = 0.15f, ShadowDrop = 0.05f, Gap = 0.03f, Rise = 0.02f;

    static readonly Vector2[] around =
    [
        .. Enumerable.Range(0, Directions)
            .Select(number => number * MathF.Tau / Directions)
            .Select(angle => new Vector2(MathF.Cos(angle), MathF.Sin(angle))),
    ];

    readonly List<(TextLayout Text, Matrix3x2 Matrix)> letters = [];
    float size;

    public string Text { get; private set; } = "";

    // The language may have changed since the headline was last shown
    protected override void OnShow() => Cut((TextTranslator.Translate(english) + addition).ToUpperInvariant());

    protected override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        var area = Node.MakeArea();
        var middle = Matrix3x2.CreateTranslation((area.Left + area.Right) / 2, (area.Bottom + area.Top) / 2) * matrix;
        var drop = Matrix3x2.CreateTranslation(0, -ShadowDrop * size);
        foreach (var (letter, at) in letters) Surround(list, letter, drop * at * middle, Shadow, Theme.Deep);
        foreach (var (letter, at) in letters)
        {
            Surround(list, letter, at * middle, PaperEdge, Theme.Cream);
            letter.Draw(list, at * middle, Color);
        }
    }

    void Surround(DrawList list, TextLayout letter, in Matrix3x2 at, float width, Color color)
    {
        foreach (var side in around)
            letter.Draw(list, Matrix3x2.CreateTranslation(side * width * size) * at, color.Fade(Color.A));
    }

    // Uses the largest size that fits the width.
    void Cut(string text)
    {
        if (text == Text) return;
        Text = text;
        letters.Clear();
        var font = Theme.ForLanguage(Theme.Title);
        var width = text.EnumerateRunes().Sum(letter => font.Find(letter).Advance + Gap);
        size = MathF.Floor(Math.Min(LargestSize, Node.MakeArea().Width / (width + 2 * Shadow)));
        var pen = -width / 2;
        foreach (var rune in text.EnumerateRunes())
        {
            var letter = new TextLayout(font, size) { Text = rune.ToString() };
            var advance = font.Find(rune).Advance + Gap;
            var side = letters.Count % 2 == 0 ? 1 : -1;
            var letterMatrix = Matrix3x2.CreateTranslation(-letter.Extent.X / 2, letter.Extent.Y / 2)
                * Matrix3x2.CreateRotation(side * TiltDegrees * MathF.PI / 180)
                * Matrix3x2.CreateTranslation((pen + advance / 2) * size, side * Rise * size);
            letters.Add((letter, letterMatrix));
            pen += advance;
        }
    }
}
