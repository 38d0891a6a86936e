using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// Lays out children side by side, vertically centred. Texts are as wide as their words, and everything else keeps its own
/// size. If there isn't enough room, the texts become narrower.
/// </summary>
public sealed class Row : Arrangement
{
    /// <summary>Where the children are placed if there is spare room: 0 at the start, 1 at the end.</summary>
    public float Along { get; set; }
    /// <summary>Whether the row is as wide as its content, as rows that scroll are.</summary>
    public bool FitsWidth { get; init; }

    protected override void Arrange()
    {
        var area = Node.MakeArea();
        var size = Place(FitsWidth ? float.PositiveInfinity : area.Width, Math.Max(Least, area.Height));
        if (FitsWidth) area.SetActual(new(size.X, area.Height));
    }

    protected override Vector2 Place(float width, float least)
    {
        float words = 0, others = Padding.Left + Padding.Right - Gap, shares = 0;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            others += Gap;
            if (child.Area!.Rest > 0) shares += child.Area.Rest;
            else if (child.Visual is Label text) words += text.WordsWidth;
            else others += WidthOf(child);
        }
        var room = FitsWidth ? words : Math.Max(0, width - others);
        if (FitsWidth) width = others + words;
        var (shown, spare) = (words > room ? room / words : 1, Math.Max(0, room - words));
        var height = least;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            var own = child.Area!.Rest > 0 ? spare * child.Area.Rest / shares
                : child.Visual is Label text ? text.WordsWidth * shown
                : WidthOf(child);
            height = Math.Max(height, HeightAt(child, own) + Padding.Top + Padding.Bottom);
        }
        var at = Padding.Left + (shares > 0 ? 0 : spare * Along);
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            Put(child, at, Padding.Top + (height - Padding.Top - Padding.Bottom - child.Area!.Size.Y) / 2);
            at += child.Area.Size.X + Gap;
        }
        return new(width, height);
    }

    static float WidthOf(Node child) =>
        child.Get<Row>() is { IsActive: true, FitsWidth: true } inner ? inner.Place(float.PositiveInfinity, 0).X : child.Area!.Size.X;
}
