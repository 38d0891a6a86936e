using Hitline.Base;

namespace Hitline.Rules.Chart;

/// <summary>Thins out notes for the lower difficulties: where more than two are close to one of the player's, two stay.</summary>
static class RowThinner
{
    /// <param name="window">Seconds before and after the player's note.</param>
    /// <param name="boxes">In order of time.</param>
    public static void Thin(List<BoxBaseData> boxes, float window, bool swapSides, Dice dice)
    {
        foreach (var kind in boxes.Where(box => !box.isGenerate).GroupBy(box => box.note_tag))
            ThinKind([.. kind], window, swapSides, dice);
    }

    /// <summary>Thins out the notes of one tag. Each enters and leaves the row once, so that the time needed is linear.</summary>
    static void ThinKind(List<BoxBaseData> boxes, float window, bool swapSides, Dice dice)
    {
        var row = new List<BoxBaseData>();
        var next = 0;
        foreach (var note in boxes)
        {
            if (note.mustHitSection == swapSides) continue;
            row.RemoveAll(box => box.start_time < note.start_time - window);
            for (; next < boxes.Count && boxes[next].start_time <= note.start_time + window; next++)
                if (!boxes[next].isSkip && boxes[next].start_time >= note.start_time - window) row.Add(boxes[next]);
            if (row.Count <= 2) continue;

            var first = dice.Int(0, row.Count);
            var second = dice.Int(0, row.Count - 1);
            if (second >= first) second++;
            var (kept, alsoKept) = (row[first], row[second]);
            foreach (var box in row) box.isSkip = box != kept && box != alsoKept;
            row.RemoveAll(box => box.isSkip);
        }
    }
}
