using System.Text;

namespace Hitline.Engine;

/// <summary>A glyph of a font, with its width as a fraction of the font size.</summary>
public sealed record Glyph(FontFace? Face, int Number, float Advance);

/// <summary>A list of faces: glyphs that the first one lacks are taken from the next.</summary>
public sealed class Font : IShared
{
    /// <summary>The narrow space that separates thousands in French numbers. Few faces have it.</summary>
    const int NarrowBlank = 0x202F;

    static readonly Glyph nothing = new(null, 0, 0.5f);

    readonly FontFace[] faces;
    readonly Dictionary<Rune, Glyph> glyphs = [];

    /// <param name="files">Names of files in the game's content. Missing ones are skipped.</param>
    public Font(params string[] files)
    {
        faces = [.. files.Select(FontFace.Open).OfType<FontFace>()];
        if (faces.Length > 0) (Ascent, Descent) = (faces[0].Ascent, faces[0].Descent);
    }

    /// <summary>Height above and depth below the baseline, as fractions of the font size.</summary>
    public float Ascent { get; } = 1;
    public float Descent { get; } = 0.3f;

    public Glyph Find(Rune letter)
    {
        if (!glyphs.TryGetValue(letter, out var glyph)) glyphs[letter] = glyph = Search(letter);
        return glyph;
    }

    Glyph Search(Rune letter)
    {
        foreach (var face in faces)
        {
            var number = face.Find(letter.Value);
            if (number != 0) return new(face, number, face.Advance(number));
        }
        if (letter.Value == NarrowBlank) return Find(new(' '));
        return faces.Length == 0 ? nothing : new(faces[0], 0, faces[0].Advance(0));
    }
}
