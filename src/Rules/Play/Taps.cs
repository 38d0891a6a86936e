using System.Globalization;

namespace Hitline.Rules.Play;

/// <summary>
/// Presses written down in a text: one a line, with the song's second, the lane (0 to 3) and the seconds held, parted
/// by blanks or commas. A # begins a remark.
/// </summary>
public static class Taps
{
    readonly record struct Press(double Time, int Lane, double Held, int Finger);

    /// <summary>The touches that these presses make, in order of time.</summary>
    /// <exception cref="FormatException">Names the line that can't be read.</exception>
    public static List<LaneTouch> Read(string text, Field field)
    {
        var touches = new List<(double Time, int Order, LaneTouch Touch)>();
        foreach (var press in Presses(text))
        {
            var x = field.LaneX[press.Lane];
            var end = Math.Round(press.Time + press.Held, 6);
            // At one moment fingers leave before others come, but no finger leaves before it came
            touches.Add((press.Time, 1, new LaneTouch(press.Time, press.Finger, LaneTouchPhase.Down, Side.Player, x)));
            touches.Add((end, press.Held > 0 ? 0 : 2, new LaneTouch(end, press.Finger, LaneTouchPhase.Up, Side.Player, x)));
        }
        return [.. touches.OrderBy(entry => entry.Time).ThenBy(entry => entry.Order).Select(entry => entry.Touch)];
    }

    static IEnumerable<Press> Presses(string text)
    {
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split('#')[0].Split([' ', '\t', ',', ';', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            if (words.Length <= 3 && Number(words, 0) is { } time && Number(words, 1) is { } lane and (0 or 1 or 2 or 3)
                && Number(words, 2) is { } held and >= 0) yield return new Press(time, (int)lane, held, number);
            else throw new FormatException($"line {number}: a press is 'seconds lane seconds-held' with a lane from 0 to 3, not '{line.Trim()}'");
        }
    }

    static double? Number(string[] words, int at)
    {
        if (at >= words.Length) return at == 2 ? 0 : null;
        return double.TryParse(words[at], NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number) ? number : null;
    }
}
