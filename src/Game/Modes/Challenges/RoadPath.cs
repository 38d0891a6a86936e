using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Modes;

/// <summary>The striped path from one stop of a road to the next ones.</summary>
static class RoadPath
{
    const float PieceLength = 60, HalfWidth = 20;

    /// <summary>Adds a path that leads from the centre to the middle of each branch.</summary>
    /// <param name="branch">Width of a branch.</param>
    public static void Add(Node parent, float width, float branch, int branches)
    {
        var path = parent.Box("path").Tall(2 * PieceLength);
        // The next stop covers a part of the mushroom
        path.Picture("mushroom", Atlas.Get("hills")["mushroom"], 0.42f).Node.Bottom(-40, (branches > 1 ? 0.42f : -0.34f) * width);
        path.Piece("straight").Top(0);
        if (branches == 1)
        {
            path.Piece("straight").Top(PieceLength);
            return;
        }
        var reach = (width - branch) / 2;
        for (var i = 1; i < branches - 1; i++)
            path.Piece("straight").Top(PieceLength, 2 * reach * i / (branches - 1) - reach);
        path.Piece("fork").Top(PieceLength);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            path.Piece("corner").Top(PieceLength, side * (reach - HalfWidth / 2)).LocalScale = new(-side, 1);
            // Fills the gap between fork and corner
            var length = reach - 4 * HalfWidth;
            var stones = (int)MathF.Round(length / PieceLength);
            for (var i = 0; i < stones; i++)
            {
                var offset = 2 * HalfWidth + (i + 0.5f) * length / stones;
                var stone = path.Piece("straight").Sized(2 * HalfWidth, length / stones).Center(side * offset, -HalfWidth);
                stone.LocalRotation = 90;
            }
        }
    }

    static Node Piece(this Node path, string piece) => path.Picture(piece, Theme.Picture($"road-{piece}")).Node;
}
