using System.Globalization;

namespace Hitline.Rules.Play;

/// <summary>
/// Reads presses from a text. Each line has the song time in seconds, the lane (0 to 3) and the seconds held,
/// separated by blanks or commas. A # starts a comment.
/// </summary>
public static class TapFile
{
    readonly record struct Press(double Time, int Lane, double Held, int Finger);

    /// <summary>Returns the touches for all presses in a text, in order of time.</summary>
    /// <exception cref="FormatException">A line can't be read; the message names it.</exception>
    public static List<LaneTouch> Read(string text, Field field)
    {
        var touches = new List<(double Time, int Order, LaneTouch Touch)>();
        foreach (var press in Presses(text))
        {
            var x = field.LaneX[press.Lane];
            var end = Math.Round(press.Time + press.Held, 6);
            // At the same time, fingers lift before others press, but no finger lifts before its own press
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
            yield return ReadPress(words, number) ?? throw new FormatException(
                $"line {number}: expected 'seconds lane seconds-held' with a lane from 0 to 3, not '{line.Trim()}'");
        }
    }

    static Press? ReadPress(string[] words, int finger)
    {
        if (words.Length > 3) return null;
        var time = Number(words, 0);
        var lane = Number(words, 1);
        var held = Number(words, 2);
        if (time is null || lane is not (0 or 1 or 2 or 3) || held is null or < 0) return null;
        return new Press(time.Value, (int)lane.Value, held.Value, finger);
    }

    static double? Number(string[] words, int at)
    {
        if (at >= words.Length) return at == 2 ? 0 : null;
        var isNumber = double.TryParse(words[at], NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        return isNumber && double.IsFinite(number) ? number : null;
    }
}
