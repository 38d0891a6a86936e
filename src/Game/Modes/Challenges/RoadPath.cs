using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Modes;

/// <summary>The striped way from one stop of a road to those after it.</summary>
static class RoadPath
{
    const float Stone = 60, Half = 20; // of its width

    /// <summary>Leads from the middle of the width to the middle of each branch.</summary>
    /// <param name="branch">Width of one.</param>
    public static void Add(Node way, float width, float branch, int branches)
    {
        var path = way.Box("path").Tall(2 * Stone);
        path.Picture("mushroom", Atlas.Get("hills")["mushroom"], 0.42f).Node.Bottom(-40, (branches > 1 ? 0.42f : -0.34f) * width); // it stands behind the next stop
        path.Piece("straight").Top(0);
        if (branches == 1)
        {
            path.Piece("straight").Top(Stone);
            return;
        }
        var reach = (width - branch) / 2;
        for (var i = 1; i < branches - 1; i++) path.Piece("straight").Top(Stone, 2 * reach * i / (branches - 1) - reach);
        path.Piece("fork").Top(Stone);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            path.Piece("corner").Top(Stone, side * (reach - Half / 2)).LocalScale = new(-side, 1);
            // What is left between fork and corner
            var length = reach - 4 * Half;
            var stones = (int)MathF.Round(length / Stone);
            for (var i = 0; i < stones; i++)
                path.Piece("straight").Sized(2 * Half, length / stones).Center(side * (2 * Half + (i + 0.5f) * length / stones), -Half).LocalRotation = 90;
        }
    }

    static Node Piece(this Node path, string piece) => path.Picture(piece, Look.Picture($"road-{piece}")).Node;
}
