using System.Globalization;
using Hitline.Engine;

namespace Hitline.Game.Hud;

/// <summary>What the lines over the stage tell of a run.</summary>
public readonly record struct RunInfo(int Score, int Misses, float Accuracy, string Singer, string Song, float Speed, string Rating);

/// <summary>
/// Writes the values of a run into a translated line with numbered gaps, like <c>Score:{0} | Speed:x{5:0.#}</c>. It is
/// read once and filled often, without making strings.
/// </summary>
public sealed class InfoText
{
    const int MostLetters = 400;

    /// <summary>Letters up to a gap, the gap's number and the form of its value. After the last gap the number is -1.</summary>
    readonly record struct Piece(string Before, int Gap, string Form);

    readonly List<Piece> pieces = [];
    readonly char[] text = new char[MostLetters];
    readonly string lineBreak;
    string line = "", before = "";
    int length;

    /// <param name="lineBreak">Parts song and score.</param>
    public InfoText(string lineBreak) => this.lineBreak = lineBreak;

    /// <summary>Takes another line, unless it is the same, and what stands before it.</summary>
    public void Read(string translated, string before = "")
    {
        this.before = before;
        if (translated == line) return;
        line = translated;
        var lines = translated.Replace("\n ", "\n"); // lines begin below one another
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
        label.Write(text.AsSpan(0, length));
    }

    void Add(string letters)
    {
        var fitting = letters.AsSpan(0, Math.Min(letters.Length, MostLetters - length));
        fitting.CopyTo(text.AsSpan(length));
        length += fitting.Length;
    }

    void Add<T>(T number, string form) where T : ISpanFormattable
    {
        if (number.TryFormat(text.AsSpan(length), out var digits, form, CultureInfo.CurrentCulture)) length += digits;
    }
}
