using System.Numerics;
using System.Runtime.CompilerServices;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Text in its rectangle.</summary>
public sealed class Label(Font font, float size) : Visual
{
    static readonly Vector2[] around = [.. Enumerable.Range(0, 8).Select(i => new Vector2(MathF.Cos(i * MathF.Tau / 8), MathF.Sin(i * MathF.Tau / 8)))];

    readonly TextLayout layout = new(font, size);
    bool isArranged;

    /// <summary>Colour spans and line feeds count; everything else shows as given.</summary>
    public string Text { get => layout.Text; set => layout.Text = value; }

    /// <summary>For texts that change all the time: makes no string.</summary>
    public void Write(ReadOnlySpan<char> text) => layout.Write(text);

    /// <summary>For texts put together from pieces, like $"{number} | {name}", that change all the time; numbers as the player's culture writes them.</summary>
    public void Write(ref DefaultInterpolatedStringHandler pieces)
    {
        layout.Write(pieces.Text);
        pieces.Clear();
    }

    public Font Font { get => layout.Font; set => layout.Font = value; }
    public Align Align { get => layout.Align; set => layout.Align = value; }
    public bool Wraps { get => layout.Wraps; set => layout.Wraps = value; }
    public float LineHeight { get => layout.LineHeight; set => layout.LineHeight = value; }

    /// <summary>How far a text that finds no room may shrink, as a share of its size.</summary>
    public float SmallestShare { get => layout.SmallestShare; set => layout.SmallestShare = value; }

    /// <summary>How many letters show, for texts that appear as if typed.</summary>
    public int Shown { get => layout.Shown; set => layout.Shown = value; }

    public int Letters => layout.Letters;

    /// <summary>Stays on one line as long as it may shrink, and is broken only then.</summary>
    public bool KeepsLine { get => layout.KeepsLine; set => layout.KeepsLine = value; }

    public bool IsEmpty => layout.IsEmpty;

    /// <summary>A word had to be broken in two.</summary>
    public bool CutsWord => layout.CutsWord;

    /// <summary>Width of the longest line as it is written, at full size.</summary>
    public float WordsWidth => layout.WordsWidth;

    /// <summary>Where the text stands in the height: 0 at the top, 1 at the bottom.</summary>
    public float Down { get; set; } = 0.5f;

    /// <summary>Width of a border around the letters, and its colour; their own colours don't count for it.</summary>
    public float Outline { get; set; }
    public Color OutlineColor { get; set; } = Color.Black;

    /// <summary>The rectangle takes the size of the text.</summary>
    public bool FitsText { get; set; }

    /// <summary>Width and height of the text as it is set now.</summary>
    public Vector2 Extent
    {
        get
        {
            GiveRoom();
            return layout.Extent;
        }
    }

    /// <summary>The height that the text needs at a width. From now on only the width counts.</summary>
    internal float HeightAt(float width)
    {
        (isArranged, layout.Width, layout.Height) = (true, width, float.PositiveInfinity);
        return layout.Extent.Y;
    }

    // Also when first shown, or its row would be laid out wrongly for a frame.
    protected internal override void OnShow() => Fit();

    protected internal override void OnLateFrame() => Fit();

    void Fit()
    {
        if (FitsText) Node.MakeArea().SetActual(Extent);
    }

    protected internal override void Paint(DrawList list, in Matrix3x2 place)
    {
        if (layout.IsEmpty) return;
        GiveRoom();
        var area = Node.MakeArea();
        var corner = new Vector2(area.Left, area.Top - (area.Height - layout.Extent.Y) * Down);
        if (Outline > 0)
            foreach (var side in around)
                layout.Draw(list, Matrix3x2.CreateTranslation(corner + side * Outline) * place, OutlineColor.Fade(Color.A), isPlain: true);
        layout.Draw(list, Matrix3x2.CreateTranslation(corner) * place, Color);
    }

    void GiveRoom()
    {
        var area = Node.MakeArea();
        if (isArranged) (layout.Width, layout.Height) = (area.Width, float.PositiveInfinity);
        else (layout.Width, layout.Height) = FitsText
            ? (Wraps ? area.Width : float.PositiveInfinity, float.PositiveInfinity)
            : (area.Width, SmallestShare < 1 ? area.Height : float.PositiveInfinity);
    }
}
