using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Modes;

/// <summary>The striped path from one stop of a road to the next ones.</summary>
static class RoadPath
{
    const float Stone = 60, Half = 20; // length of a piece, and half of its width

    /// <summary>Adds a path that leads from the centre to the middle of each branch.</summary>
    /// <param name="branch">Width of a branch.</param>
    public static void Add(Node parent, float width, float branch, int branches)
    {
        var path = parent.Box("path").Tall(2 * Stone);
        // The next stop covers a part of the mushroom
        path.Picture("mushroom", Atlas.Get("hills")["mushroom"], 0.42f).Node.Bottom(-40, (branches > 1 ? 0.42f : -0.34f) * width);
        path.Piece("straight").Top(0);
        if (branches == 1)
        {
            path.Piece("straight").Top(Stone);
            return;
        }
        var reach = (width - branch) / 2;
        for (var i = 1; i < branches - 1; i++)
            path.Piece("straight").Top(Stone, 2 * reach * i / (branches - 1) - reach);
        path.Piece("fork").Top(Stone);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            path.Piece("corner").Top(Stone, side * (reach - Half / 2)).LocalScale = new(-side, 1);
            // Fills the gap between fork and corner
            var length = reach - 4 * Half;
            var stones = (int)MathF.Round(length / Stone);
            for (var i = 0; i < stones; i++)
            {
                var offset = 2 * Half + (i + 0.5f) * length / stones;
                var stone = path.Piece("straight").Sized(2 * Half, length / stones).Center(side * offset, -Half);
                stone.LocalRotation = 90;
            }
        }
    }

    static Node Piece(this Node path, string piece) => path.Picture(piece, Theme.Picture($"road-{piece}")).Node;
}
