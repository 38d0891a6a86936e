using System.Globalization;
using Hitline.Engine;

namespace Hitline.Game.Hud;

/// <summary>The values of a run that the HUD shows as text.</summary>
public readonly record struct RunInfo(
    int Score, int Misses, float Accuracy, string Singer, string Song, float Speed, string Rating);

/// <summary>
/// Writes the values of a run into a translated text with numbered placeholders, like <c>Score:{0} | Speed:x{5:0.#}</c>. The text
/// is parsed once and filled in often, without allocating strings.
/// </summary>
public sealed class InfoText
{
    const int MaxLetters = 400;

    /// <summary>
    /// The text before a placeholder, the placeholder's number, and the format of its value. The number is -1 after the last
    /// placeholder.
    /// </summary>
    readonly record struct Piece(string Before, int Gap, string Form);

    readonly List<Piece> pieces = [];
    readonly char[] text = new char[MaxLetters];
    readonly string lineBreak;
    string line = "", before = "";
    int length;

    /// <param name="lineBreak">Separates song and score.</param>
    public InfoText(string lineBreak) => this.lineBreak = lineBreak;

    /// <summary>Parses a text, unless it is the same as before, and sets what is written in front of it.</summary>
    public void Parse(string translated, string before = "")
    {
        this.before = before;
        if (translated == line) return;
        line = translated;
        var lines = translated.Replace("\n ", "\n"); // translations may indent their lines
        pieces.Clear();
        var done = 0;
        for (var open = lines.IndexOf('{'); open >= 0; open = lines.IndexOf('{', open + 1))
        {
            var close = lines.IndexOf('}', open);
            if (close < 0) break;
            var gap = lines[(open + 1)..close].Split(':', 2);
            if (!int.TryParse(gap[0], CultureInfo.InvariantCulture, out var number)) continue;
            pieces.Add(new(lines[done..open], number, gap.Length > 1 ? gap[1] : ""));
            done = close + 1;
        }
        pieces.Add(new(lines[done..], -1, ""));
    }

    public void Write(Label label, in RunInfo info)
    {
        length = 0;
        Add(before);
        foreach (var piece in pieces)
        {
            Add(piece.Before);
            switch (piece.Gap)
            {
                case 0: Add(info.Score, "#,###0"); break;
                case 1: Add(info.Misses, piece.Form); break;
                case 2: Add(info.Accuracy, piece.Form); break;
                case 3: Add(info.Singer); break;
                case 4: Add(info.Song); break;
                case 5: Add(info.Speed, piece.Form); break;
                case 6: Add(lineBreak); break;
                case 7: Add(info.Rating); break;
            }
        }
        label.SetText(text.AsSpan(0, length));
    }

    void Add(string letters)
    {
        var fitting = letters.AsSpan(0, Math.Min(letters.Length, MaxLetters - length));
        fitting.CopyTo(text.AsSpan(length));
        length += fitting.Length;
    }

    void Add<T>(T number, string form) where T : ISpanFormattable
    {
        if (number.TryFormat(text.AsSpan(length), out var digits, form, CultureInfo.CurrentCulture)) length += digits;
    }
}
