using System.Buffers.Binary;
using Hitline.Base;
using static StbTrueTypeSharp.StbTrueType;

namespace Hitline.Engine;

/// <summary>A TrueType or OpenType font file. Its measurements are fractions of the font size.</summary>
public sealed unsafe class FontFace : IShared
{
    static readonly Dictionary<string, FontFace?> cache = [];

    readonly stbtt_fontinfo info;
    readonly float perEm;
    readonly Dictionary<(int Left, int Right), float> kerning = [];
    readonly Dictionary<(int Glyph, int Size), GlyphPicture> pictures = [];

    FontFace(stbtt_fontinfo info)
    {
        this.info = info;
        perEm = stbtt_ScaleForMappingEmToPixels(info, 1);
        int ascent, descent, gap;
        stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        (Ascent, Descent) = (ascent * perEm, -descent * perEm);
    }

    /// <summary>Height above and depth below the baseline.</summary>
    public float Ascent { get; }
    public float Descent { get; }

    /// <summary>Opens a font file of the game's content. Returns null and logs an error if it can't be read.</summary>
    public static FontFace? Open(string file)
    {
        if (cache.TryGetValue(file, out var face)) return face;
        if (Folder.Content.Read(file) is not { } bytes) Log.Error($"The font {file} is missing.");
        else if (!IsWhole(bytes) || CreateFont(bytes, 0) is not { } info) Log.Error($"{file} can't be read as a font.");
        else face = new(info);
        return cache[file] = face;
    }

    /// <summary>
    /// Whether a font is undamaged: the checksum of every font has the same value. The font reader follows all offsets in a
    /// file without checking them, so it must never be given a damaged font, nor one from an unknown source.
    /// </summary>
    static bool IsWhole(ReadOnlySpan<byte> font)
    {
        var sum = 0u;
        for (; font.Length >= 4; font = font[4..]) sum += BinaryPrimitives.ReadUInt32BigEndian(font);
        return font.IsEmpty && sum == 0xB1B0AFBA;
    }

    /// <summary>Returns the number of a letter's glyph; 0 if the face doesn't have it.</summary>
    public int Find(int letter) => stbtt_FindGlyphIndex(info, letter);

    public float Advance(int glyph)
    {
        int advance, bearing;
        stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        return advance * perEm;
    }

    public float Kerning(int left, int right)
    {
        if (!kerning.TryGetValue((left, right), out var width))
            kerning[(left, right)] = width = stbtt_GetGlyphKernAdvance(info, left, right) * perEm;
        return width;
    }

    /// <summary>Returns the picture of a glyph at a size in pixels. It is drawn at its first use.</summary>
    public GlyphPicture Picture(int glyph, int size)
    {
        if (!pictures.TryGetValue((glyph, size), out var picture))
            pictures[(glyph, size)] = picture = Draw(glyph, size);
        return picture;
    }

    GlyphPicture Draw(int glyph, int size)
    {
        int left, top, right, bottom;
        var scale = perEm * size;
        stbtt_GetGlyphBitmapBox(info, glyph, scale, scale, &left, &top, &right, &bottom);
        var (width, height) = (right - left, bottom - top);
        if (width <= 0 || height <= 0) return GlyphPicture.Blank;
        var coverage = new byte[width * height];
        fixed (byte* target = coverage) stbtt_MakeGlyphBitmap(info, target, width, height, width, scale, scale, glyph);
        var (page, x, y) = GlyphAtlas.Add(coverage, width, height);
        return new(page, left, -top, x, y, width, height);
    }
}

/// <summary>The position of a glyph on its page, and the offset of its upper left corner from the pen, with y up.</summary>
public sealed record GlyphPicture(Texture Page, int Left, int Top, int X, int Y, int Width, int Height)
{
    public static GlyphPicture Blank { get; } = new(PixelTexture.White, 0, 0, 0, 0, 0, 0);
}
