using System.Numerics;

namespace Hitline.Engine;

/// <summary>Lays out children one below another, or in lines of equally wide cells. Its height follows its content.</summary>
public sealed class Column : LayoutGroup
{
    public int CellsPerLine { get; init; } = 1;
    /// <summary>Space between two cells of a line.</summary>
    public float CellGap { get; init; }

    /// <summary>Whether the last child takes all the width that is left in its line.</summary>
    public bool FillsLastLine { get; init; }

    protected override void Arrange()
    {
        var area = Node.MakeArea();
        area.SetActualSize(PlaceChildren(area.Width, MinHeight));
    }

    protected override Vector2 PlaceChildren(float width, float minHeight)
    {
        var cell = (width - Padding.Left - Padding.Right - (CellsPerLine - 1) * CellGap) / CellsPerLine;
        var down = Padding.Top;
        var start = First(0);
        while (start >= 0)
        {
            if (down > Padding.Top) down += Gap;
            var height = 0f;
            var count = 0;
            var end = start;
            for (; end < Node.Children.Count && count < CellsPerLine; end++)
            {
                if (!IsIncluded(Node.Children[end])) continue;
                height = Math.Max(height, SizeChild(Node.Children[end], cell));
                count++;
            }
            PutLine(start, end, cell, down, height);
            down += height;
            start = First(end);
        }
        return new(width, Math.Max(minHeight, down + Padding.Bottom));
    }

    // All cells of a line are as high as the highest one.
    void PutLine(int from, int until, float cell, float down, float height)
    {
        var x = Padding.Left;
        var right = Padding.Left + CellsPerLine * (cell + CellGap) - CellGap;
        for (var i = from; i < until; i++)
        {
            if (!IsIncluded(Node.Children[i])) continue;
            var width = FillsLastLine && First(i + 1) < 0 ? right - x : cell;
            if (CellsPerLine > 1) SizeChild(Node.Children[i], width, height);
            PlaceChild(Node.Children[i], x, down);
            x += cell + CellGap;
        }
    }

    int First(int from)
    {
        for (var i = from; i < Node.Children.Count; i++)
            if (IsIncluded(Node.Children[i])) return i;
        return -1;
    }
}
