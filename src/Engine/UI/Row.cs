using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// Lays out children side by side, vertically centred. Texts are as wide as their words, and everything else keeps its own
/// size. If there isn't enough room, the texts become narrower.
/// </summary>
public sealed class Row : LayoutGroup
{
    /// <summary>Where the children are placed if there is spare room: 0 at the start, 1 at the end.</summary>
    public float Alignment { get; set; }
    /// <summary>Whether the row is as wide as its content, as rows that scroll are.</summary>
    public bool FitsWidth { get; init; }

    protected override void Arrange()
    {
        var area = Node.MakeArea();
        var size = PlaceChildren(FitsWidth ? float.PositiveInfinity : area.Width, Math.Max(MinHeight, area.Height));
        if (FitsWidth) area.SetActualSize(new(size.X, area.Height));
    }

    protected override Vector2 PlaceChildren(float width, float minHeight)
    {
        float words = 0, others = Padding.Left + Padding.Right - Gap, weights = 0;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!IsIncluded(child)) continue;
            others += Gap;
            if (child.Area!.Flex > 0) weights += child.Area.Flex;
            else if (child.Visual is Label text) words += text.NaturalWidth;
            else others += WidthOf(child);
        }
        var room = FitsWidth ? words : Math.Max(0, width - others);
        if (FitsWidth) width = others + words;
        var shown = words > room ? room / words : 1;
        var spare = Math.Max(0, room - words);
        var height = minHeight;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!IsIncluded(child)) continue;
            float childWidth;
            if (child.Area!.Flex > 0) childWidth = spare * child.Area.Flex / weights;
            else if (child.Visual is Label text) childWidth = text.NaturalWidth * shown;
            else childWidth = WidthOf(child);
            height = Math.Max(height, SizeChild(child, childWidth) + Padding.Top + Padding.Bottom);
        }
        var at = Padding.Left + (weights > 0 ? 0 : spare * Alignment);
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!IsIncluded(child)) continue;
            PlaceChild(child, at, Padding.Top + (height - Padding.Top - Padding.Bottom - child.Area!.Size.Y) / 2);
            at += child.Area.Size.X + Gap;
        }
        return new(width, height);
    }

    static float WidthOf(Node child)
    {
        if (child.Get<Row>() is { IsActive: true, FitsWidth: true } row) return row.PlaceChildren(float.PositiveInfinity, 0).X;
        return child.Area!.Size.X;
    }
}
