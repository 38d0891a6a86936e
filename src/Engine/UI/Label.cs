using System.Numerics;
using System.Runtime.CompilerServices;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Shows text in its rectangle.</summary>
public sealed class Label(Font font, float size) : Visual
{
    static readonly Vector2[] around =
    [
        .. Enumerable.Range(0, 8)
            .Select(i => i * MathF.Tau / 8)
            .Select(angle => new Vector2(MathF.Cos(angle), MathF.Sin(angle))),
    ];

    readonly TextLayout layout = new(font, size);
    bool isArranged;

    /// <summary>May contain colour spans and line feeds. Everything else is shown as it is.</summary>
    public string Text { get => layout.Text; set => layout.Text = value; }

    /// <summary>Sets the text without creating a string, for texts that change all the time.</summary>
    public void SetText(ReadOnlySpan<char> text) => layout.SetText(text);

    /// <summary>
    /// Sets an interpolated text like $"{number} | {name}" without creating a string, for texts that change all the time.
    /// Numbers are formatted in the player's culture.
    /// </summary>
    public void SetText(ref DefaultInterpolatedStringHandler pieces)
    {
        layout.SetText(pieces.Text);
        pieces.Clear();
    }

    public Font Font { get => layout.Font; set => layout.Font = value; }
    public Align Align { get => layout.Align; set => layout.Align = value; }
    public bool Wraps { get => layout.Wraps; set => layout.Wraps = value; }
    public float LineHeight { get => layout.LineHeight; set => layout.LineHeight = value; }

    /// <summary>How far a text that doesn't fit may shrink, as a fraction of its size.</summary>
    public float MinScale { get => layout.MinScale; set => layout.MinScale = value; }

    /// <summary>Number of letters that are shown, for texts that appear as if typed.</summary>
    public int ShownCount { get => layout.ShownCount; set => layout.ShownCount = value; }

    public int Letters => layout.Letters;

    /// <summary>Whether the text shrinks first, and is only broken if it doesn't fit even at its smallest size.</summary>
    public bool PrefersOneLine { get => layout.PrefersOneLine; set => layout.PrefersOneLine = value; }

    public bool IsEmpty => layout.IsEmpty;

    /// <summary>Whether a word had to be broken in two.</summary>
    public bool CutsWord => layout.CutsWord;

    /// <summary>Width of the longest line before any line is broken, at full size.</summary>
    public float NaturalWidth => layout.NaturalWidth;

    /// <summary>Vertical position of the text in its rectangle: 0 at the top, 1 at the bottom.</summary>
    public float VerticalAlign { get; set; } = 0.5f;

    /// <summary>Width of the outline around the letters, in pixels, and its colour, which colour spans don't change.</summary>
    public float Outline { get; set; }
    public Color OutlineColor { get; set; } = Color.Black;

    /// <summary>Whether the rectangle takes the size of the text.</summary>
    public bool FitsText { get; set; }

    /// <summary>Width and height of the text in its current layout.</summary>
    public Vector2 Extent
    {
        get
        {
            UpdateLayoutSize();
            return layout.Extent;
        }
    }

    /// <summary>Returns the height that the text needs at a width. From now on, only the width limits the text.</summary>
    internal float HeightAt(float width)
    {
        isArranged = true;
        layout.Width = width;
        layout.Height = float.PositiveInfinity;
        return layout.Extent.Y;
    }

    // Also when it is first shown, as its row would have a wrong layout for one frame otherwise.
    protected internal override void OnShow() => Fit();

    protected internal override void OnLateFrame() => Fit();

    void Fit()
    {
        if (FitsText) Node.MakeArea().SetActualSize(Extent);
    }

    protected internal override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        if (layout.IsEmpty) return;
        UpdateLayoutSize();
        var area = Node.MakeArea();
        var corner = new Vector2(area.Left, area.Top - (area.Height - layout.Extent.Y) * VerticalAlign);
        if (Outline > 0)
            foreach (var side in around)
            {
                var shifted = Matrix3x2.CreateTranslation(corner + side * Outline) * matrix;
                layout.Draw(list, shifted, OutlineColor.Fade(Color.A), isPlain: true);
            }
        layout.Draw(list, Matrix3x2.CreateTranslation(corner) * matrix, Color);
    }

    void UpdateLayoutSize()
    {
        var area = Node.MakeArea();
        var isWidthLimited = isArranged || !FitsText || Wraps;
        var isHeightLimited = !isArranged && !FitsText && MinScale < 1;
        layout.Width = isWidthLimited ? area.Width : float.PositiveInfinity;
        layout.Height = isHeightLimited ? area.Height : float.PositiveInfinity;
    }
}
