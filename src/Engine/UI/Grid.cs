using System.Numerics;

namespace Hitline.Engine;

/// <summary>Children of one size in rows, from the upper left.</summary>
public sealed class Grid : Arrangement
{
    public required int Columns { get; init; }
    public required Vector2 Cell { get; init; }
    public Vector2 Gap { get; set; }

    public override void Arrange()
    {
        var count = 0;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            child.Area!.Size = Cell;
            Put(child, Padding.Left + count % Columns * (Cell.X + Gap.X), Padding.Top + count / Columns * (Cell.Y + Gap.Y));
            count++;
        }
        var rows = (count + Columns - 1) / Columns;
        Fit(new(Columns * (Cell.X + Gap.X) - Gap.X, Math.Max(0, rows * (Cell.Y + Gap.Y) - Gap.Y)));
    }
}
