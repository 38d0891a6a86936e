using System.Numerics;

namespace Hitline.Engine;

/// <summary>Children side by side, or one below the other.</summary>
public sealed class Row : Arrangement
{
    public bool Vertical { get; init; }
    public float Gap { get; set; }

    /// <summary>Where the children stand across the row, and where the whole row stands along it: 0 start, 1 end.</summary>
    public float Across { get; set; }
    public float Along { get; set; }

    public override void Arrange()
    {
        var (length, width) = (-Gap, 0f);
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            var size = Turned(child.Area!.Actual);
            length += size.X + Gap;
            width = Math.Max(width, size.Y);
        }
        length = Math.Max(0, length);
        Fit(Turned(new(length, width)));
        var area = Node.MakeArea();
        var room = Turned(new(area.Width - Padding.Left - Padding.Right, area.Height - Padding.Top - Padding.Bottom));
        var at = Math.Max(0, room.X - length) * Along;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            var size = Turned(child.Area!.Actual);
            var place = Turned(new(at, (room.Y - size.Y) * Across));
            Put(child, Padding.Left + place.X, Padding.Top + place.Y);
            at += size.X + Gap;
        }
    }

    Vector2 Turned(Vector2 size) => Vertical ? new(size.Y, size.X) : size;
}
