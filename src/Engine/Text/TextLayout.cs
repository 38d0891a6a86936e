using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Hitline.Base;

namespace Hitline.Engine;

public enum Align { Left, Center, Right }

/// <summary>
/// Measures and lays out a text without a graphics device. The origin is its upper left corner, with y up. The layout is
/// computed again only after a setting has changed.
/// </summary>
public sealed class TextLayout
{
    // A letter without a position yet. Its width is a fraction of the font size and includes the kerning before it.
    record struct Letter(Glyph Glyph, float Width, LetterKind Kind, uint? Rgb);

    record struct Line(int First, int Count, float Width);

    record struct PlacedGlyph(FontFace Face, int Glyph, int X, int Y, uint? Rgb, GlyphPicture? Picture);

    readonly ColorSpans spans = new();
    readonly List<Letter> letters = [];
    readonly List<Line> lines = [];
    char[] characters = [];
    int length;
    string? text = "";
    PlacedGlyph[] placed = [];
    int placedCount, pixels;
    float widest, naturalWidth;
    bool isRead, isSet, cutsWord, isBroken;

    public TextLayout(Font font, float size) => (Font, Size) = (font, size);

    /// <summary>May contain colour spans and line feeds. Spaces are kept as they are.</summary>
    public string Text
    {
        get => text ??= new(characters, 0, length);
        set
        {
            if (SetText(value)) text = value;
        }
    }

    public bool IsEmpty => length == 0;

    public Font Font { get; set => Change(ref field, value, newText: true); }

    /// <summary>The font size in pixels, before any shrinking.</summary>
    public float Size { get; set => Change(ref field, value); }

    /// <summary>Distance between two lines, as a fraction of the font size.</summary>
    public float LineHeight { get; set => Change(ref field, value); } = 1.34f;

    public Align Align { get; set => Change(ref field, value); }

    /// <summary>The space that is available for the text. Lines are aligned within the width.</summary>
    public float Width { get; set => Change(ref field, value); } = float.PositiveInfinity;
    public float Height { get; set => Change(ref field, value); } = float.PositiveInfinity;

    /// <summary>Whether lines longer than the width are broken.</summary>
    public bool Wraps { get; set => Change(ref field, value); }

    /// <summary>Whether the text shrinks first, and is only broken if it doesn't fit even at its smallest size.</summary>
    public bool PrefersOneLine { get; set => Change(ref field, value); }

    /// <summary>How far a text that doesn't fit may shrink, as a fraction of its size.</summary>
    public float MinScale { get; set => Change(ref field, value); } = 1;

    /// <summary>Number of letters that are shown, for texts that appear as if typed.</summary>
    public int ShownCount { get; set; } = int.MaxValue;

    /// <summary>Number of all letters, without tags and line feeds.</summary>
    public int Letters => UpdateLayout().placedCount;

    /// <summary>Width and height of the text. They exceed the available space if the text doesn't fit.</summary>
    public Vector2 Extent
    {
        get
        {
            UpdateLayout();
            return new(widest, lines.Count * pixels * LineHeight);
        }
    }

    /// <summary>Width of the longest line before any line is broken, at full size.</summary>
    public float NaturalWidth => UpdateLayout().naturalWidth;

    /// <summary>Whether a word had to be broken in two.</summary>
    public bool CutsWord => UpdateLayout().cutsWord;

    /// <summary>The font size at which the text is drawn, after any shrinking.</summary>
    public int Pixels => UpdateLayout().pixels;

    /// <summary>Sets the text from a buffer that the caller reuses, for texts that change all the time.</summary>
    /// <returns>False if the text was the same already.</returns>
    public bool SetText(ReadOnlySpan<char> value)
    {
        if (value.SequenceEqual(characters.AsSpan(0, length))) return false;
        if (value.Length > characters.Length) characters = new char[GrowCapacity(value.Length, characters.Length)];
        value.CopyTo(characters);
        length = value.Length;
        text = null;
        isSet = isRead = false;
        return true;
    }

    /// <summary>Adds the glyphs to the draw list. Colour spans replace the colour, but not its alpha.</summary>
    /// <param name="matrix">Transform of the upper left corner.</param>
    /// <param name="isPlain">Whether to ignore colour spans.</param>
    public void Draw(DrawList list, in Matrix3x2 matrix, Color color, bool isPlain = false)
    {
        UpdateLayout();
        var at = matrix;
        // Text that is neither turned nor scaled is moved to whole pixels, which keeps it crisp.
        if (at is { M11: 1, M12: 0, M21: 0, M22: 1 })
            (at.M31, at.M32) = (MathF.Round(at.M31), MathF.Round(at.M32));
        var soft = at.M12 == 0 ? 0 : 0.5f; // smooths the edges of rotated text with half of the empty pixel around each glyph
        var rgba = DrawList.Pack(color);
        for (var i = 0; i < Math.Min(placedCount, ShownCount); i++)
        {
            ref var letter = ref placed[i];
            var picture = letter.Picture ??= letter.Face.Picture(letter.Glyph, pixels);
            if (picture.Width == 0) continue;
            float left = letter.X + picture.Left, top = letter.Y + picture.Top;
            var letterRgba = letter.Rgb is { } rgb && !isPlain ? Fade(rgb, color.A) : rgba;
            list.Add(
                picture.Page, at, left - soft, top - picture.Height - soft, left + picture.Width + soft, top + soft,
                picture.X - soft, picture.Y - soft, picture.X + picture.Width + soft, picture.Y + picture.Height + soft,
                letterRgba);
        }
    }

    static uint Fade(uint rgb, float alpha) => DrawList.Pack(
        new((rgb & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb >> 16 & 255) / 255f, alpha));

    // Doubles the room of a text that keeps growing, so that it rarely needs new arrays.
    static int GrowCapacity(int wanted, int before) => Math.Max(wanted, 2 * before);

    void Change<T>(ref T field, T value, bool newText = false)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        isSet = false;
        if (newText) isRead = false;
    }

    TextLayout UpdateLayout()
    {
        if (isSet) return this;
        if (!isRead) Read();
        pixels = Math.Max(1, (int)MathF.Round(Size));
        Measure();
        BreakLines();
        while (!Fits && pixels - 1 >= Size * MinScale)
        {
            pixels--;
            BreakLines();
        }
        PlaceGlyphs();
        isRead = isSet = true;
        return this;
    }

    bool Fits =>
        !cutsWord && !(PrefersOneLine && isBroken)
        && widest <= Width && lines.Count * pixels * LineHeight <= Height;

    void Read()
    {
        letters.Clear();
        spans.Start(characters.AsMemory(0, length));
        Glyph? before = null;
        for (var at = spans.Skip(0); at < length; at = spans.Skip(at))
        {
            Rune.DecodeFromUtf16(characters.AsSpan(at, length - at), out var rune, out var taken);
            at += taken;
            if (rune.Value == '\r') continue;
            var glyph = Font.Find(rune.Value == '\t' ? new(' ') : rune);
            var kerning = before?.Face is { } face && face == glyph.Face ? face.Kerning(before.Number, glyph.Number) : 0;
            uint? rgb = spans.Color is { } color ? DrawList.Pack(color) : null;
            letters.Add(new(glyph, glyph.Advance + kerning, LetterKinds.Of(rune), rgb));
            before = rune.Value == '\n' ? null : glyph;
        }
    }

    void Measure()
    {
        naturalWidth = 0;
        var width = 0f;
        foreach (var letter in letters)
        {
            width = letter.Kind == LetterKind.LineFeed ? 0 : width + letter.Width * pixels;
            naturalWidth = Math.Max(naturalWidth, width);
        }
    }

    void BreakLines()
    {
        lines.Clear();
        widest = 0;
        cutsWord = isBroken = false;
        int first = 0, mayBreak = 0;
        float width = 0, widthAtBreak = 0;
        for (var i = 0; i < letters.Count; i++)
        {
            var letter = letters[i];
            if (letter.Kind == LetterKind.LineFeed)
            {
                Add(first, i, width);
                first = i + 1;
                width = 0;
                continue;
            }
            if (i > first && LetterKinds.CanBreakBetween(letters[i - 1].Kind, letter.Kind))
            {
                mayBreak = i;
                widthAtBreak = width;
            }
            var grown = width + letter.Width * pixels;
            if (Wraps && grown > Width && letter.Kind != LetterKind.Blank && i > first)
            {
                if (mayBreak <= first)
                {
                    mayBreak = letters.FindLastIndex(i, i - first,
                        static letter => letter.Kind is not (LetterKind.Closing or LetterKind.KatakanaMark));
                    if (mayBreak < 0) mayBreak = i; // only marks that can't begin a line, as in a long cry
                    cutsWord = true;
                    widthAtBreak = width;
                    for (var next = mayBreak; next < i; next++) widthAtBreak -= letters[next].Width * pixels;
                }
                Add(first, mayBreak, widthAtBreak);
                isBroken = true;
                grown -= widthAtBreak;
                first = mayBreak;
            }
            width = grown;
        }
        Add(first, letters.Count, width);
    }

    // Spaces at the end of a broken line don't count towards its width.
    void Add(int first, int end, float width)
    {
        var isWrapped = end < letters.Count && letters[end].Kind != LetterKind.LineFeed;
        if (isWrapped)
            for (var i = end - 1; i >= first && letters[i].Kind == LetterKind.Blank; i--)
                width -= letters[i].Width * pixels;
        lines.Add(new(first, end - first, width));
        widest = Math.Max(widest, width);
    }

    void PlaceGlyphs()
    {
        if (placed.Length < letters.Count) placed = new PlacedGlyph[GrowCapacity(letters.Count, placed.Length)];
        placedCount = 0;
        var room = float.IsFinite(Width) ? Width : widest;
        var baseLine = (LineHeight - Font.Ascent - Font.Descent) / 2 + Font.Ascent;
        for (var i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            var spare = Math.Max(0, room - line.Width);
            var x = Align switch { Align.Center => spare / 2, Align.Right => spare, _ => 0 };
            var y = -(int)MathF.Round((i * LineHeight + baseLine) * pixels);
            foreach (var letter in CollectionsMarshal.AsSpan(letters).Slice(line.First, line.Count))
            {
                x += letter.Width * pixels;
                if (letter.Glyph.Face is not { } face) continue;
                var left = (int)MathF.Round(x - letter.Glyph.Advance * pixels);
                placed[placedCount++] = new(face, letter.Glyph.Number, left, y, letter.Rgb, null);
            }
        }
    }
}
