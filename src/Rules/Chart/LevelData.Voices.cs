namespace Hitline.Rules.Chart;

// The notes of a chart as a melody, for characters that sing with a voice of their own.
public sealed partial class LevelData
{
    /// <summary>Average of the MIDI keys that each side sings.</summary>
    public int averagePlayerMidi { get; private set; }
    public int averageOpMidi { get; private set; }

    /// <summary>
    /// Marks who sings each note of this melody: whoever has a note close to it in the run's chart. If the melody has
    /// separate lines for the two singers, each keeps to their own.
    /// </summary>
    /// <param name="before">Beats before a note that count as close to it.</param>
    /// <param name="after">Beats after a note that count as close to it.</param>
    public void PrepareVoiceData(LevelData chart, float before, float after, bool swapSides)
    {
        foreach (var box in chart.boxes)
        {
            var isPlayers = box.mustHitSection != swapSides;
            var (from, to) = (box.start_time - chart.TimePerBeat * before, box.start_time + chart.TimePerBeat * after);
            for (var i = FirstAfter(from); i < boxes.Count && boxes[i].start_time < to; i++)
            {
                boxes[i].isPlayerVoice |= isPlayers;
                boxes[i].isOpVoice |= !isPlayers;
                (box.isPlayerVoice, box.isOpVoice) = (isPlayers, !isPlayers);
            }
        }
        var hasLines = boxes.Exists(box => box.mustHitSection) && boxes.Exists(box => !box.mustHitSection);
        BoxBaseData? previous = null;
        foreach (var box in boxes)
        {
            if (box is { isPlayerVoice: false, isOpVoice: false })
            {
                box.isPlayerVoice = previous?.isPlayerVoice ?? true;
                box.isOpVoice = previous?.isOpVoice ?? false;
            }
            previous = box;
        }
        foreach (var box in boxes)
        {
            box.isDuet = box.isPlayerVoice && box.isOpVoice;
            if (!hasLines) continue;
            box.isPlayerVoice = box.mustHitSection != swapSides;
            box.isOpVoice = !box.isPlayerVoice;
        }
        averagePlayerMidi = AverageKey(box => box.isPlayerVoice);
        averageOpMidi = AverageKey(box => box.isOpVoice);
    }

    /// <summary>Sets the lane of each note by its key.</summary>
    public void CaculateMidi()
    {
        foreach (var box in boxes) box.note_id = box.midi % BoxBaseData.Lanes;
        averagePlayerMidi = AverageKey(box => box.mustHitSection);
        averageOpMidi = AverageKey(box => !box.mustHitSection);
    }

    int AverageKey(Predicate<BoxBaseData> isSung)
    {
        var sum = 0L;
        var count = 0;
        foreach (var box in boxes)
        {
            if (!isSung(box)) continue;
            sum += box.midi;
            count++;
        }
        return count == 0 ? 0 : (int)(sum / count);
    }

    int FirstAfter(float time)
    {
        var (low, high) = (0, boxes.Count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (boxes[middle].start_time > time) high = middle;
            else low = middle + 1;
        }
        return low;
    }
}
