using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Story;

/// <summary>Draws paths of vertical and horizontal lines, with a pin on each corner.</summary>
public sealed class LinePathUI : Component
{
    static readonly Color trail = Color.Hex("#365C7A");

    public float lineThickness { get; init; } = 5;

    /// <param name="points">In the coordinates of the node; neighbouring points have the same x or the same y.</param>
    public void DrawLines(Color color, params ReadOnlySpan<Vector2> points)
    {
        Draw("edge", Theme.Deep, 2 * lineThickness, points);
        Draw("line", color, lineThickness, points);
        for (var i = 1; i < points.Length - 1; i++)
            Node.Plate("pin", "pin").Sized(lineThickness * 3, lineThickness * 3).Center(points[i].X, points[i].Y);
    }

    /// <summary>Draws a path in a faint colour, as part of the background.</summary>
    public void DrawFaintly(ReadOnlySpan<Vector2> points) => Draw("trail", trail, lineThickness, points);

    void Draw(string name, Color color, float thickness, ReadOnlySpan<Vector2> points)
    {
        for (var i = 1; i < points.Length; i++)
        {
            var size = Vector2.Abs(points[i] - points[i - 1]) + new Vector2(thickness);
            var middle = (points[i] + points[i - 1]) / 2;
            Node.Plate(name, "", color).Sized(size.X, size.Y).Center(middle.X, middle.Y);
        }
    }
}
