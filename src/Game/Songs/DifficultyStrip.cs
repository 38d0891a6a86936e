using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.Songs;

/// <summary>The usual look of <see cref="SelectMode"/>: all four difficulties side by side, with the chosen one marked.</summary>
public static class DifficultyStrip
{
    const float Inset = 6;

    // Fractions of the width, based on the length of the words.
    static readonly float[] widths = [0.22f, 0.31f, 0.24f, 0.23f];

    public static Node Build(Node parent, float height)
    {
        var well = parent.Plate("difficulty", "well").Tall(height).Row(padding: new(Inset, Inset, Inset, Inset));
        var select = well.Add<SelectMode>();
        var marks = new List<Node>();
        for (var i = 0; i < widths.Length; i++)
        {
            var difficulty = (Difficulty)i;
            var name = TextUtils.DifficultyName(difficulty);
            var width = widths[i];
            var cell = well.Box(name).Tall(height - 2 * Inset).Flex(width);
            cell.Add(new Button { Click = () => select.Choose(difficulty) });
            cell.Caption(name, TextSize.Small, align: Align.Center).Node.Stretch(4, 0, 4);
            var mark = cell.Plate("mark", "chosen").Stretch();
            mark.Caption(name, TextSize.Small, Theme.Cream, Align.Center).Node.Stretch(4, 0, 4);
            marks.Add(mark);
        }
        select.listDifficultMode = [.. marks];
        return well;
    }
}
