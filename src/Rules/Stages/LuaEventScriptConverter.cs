using System.Globalization;
using System.Text.RegularExpressions;

namespace Hitline.Rules.Stages;

/// <summary>
/// Reads the events of a mod's script, without running it. It understands only conditions on the song's beat or step,
/// and within them the calls that a stage can carry out.
/// </summary>
public static partial class LuaEventScriptConverter
{
    const string Beat = "if curBeat", Step = "if curStep";

    /// <summary>Most beats or steps that a range selects, and the limit below which a condition with "%" selects them.</summary>
    const int MaxMoments = 10_000, ModuloEnd = 1000;

    /// <summary>Most events that a whole script can have.</summary>
    const int MaxEvents = 20_000;

    /// <summary>Returns all events of a script, in its order. Lines that can't be read are reported and left out.</summary>
    /// <param name="report">Receives the number of a line, and what is wrong with this line.</param>
    public static List<NoteEventData> Convert(string script, Action<int, string> report)
    {
        var events = new List<NoteEventData>();
        List<int> moments = [];
        var isBeat = true;
        var number = 0;
        var open = new Stack<int>();
        foreach (var line in StepConditionsToBeats(script).Split('\n').Select(NormalizeWhitespace))
        {
            number++;
            try
            {
                var key = Math.Max(line.IndexOf(Beat, StringComparison.Ordinal), line.IndexOf(Step, StringComparison.Ordinal));
                if (key >= 0)
                {
                    if (!line[..key].EndsWith("else", StringComparison.Ordinal) && !End().IsMatch(line)) open.Push(number);
                    isBeat = line.Contains(Beat);
                    moments = []; // for a condition that can't be read
                    moments = ReadCondition(line[key..]);
                }
                else
                {
                    if (End().IsMatch(line)) open.TryPop(out _);
                    events.AddRange(ParseCommandLine(line, isBeat ? null : moments, isBeat ? moments : null));
                    if (events.Count <= MaxEvents) continue;
                    report(number, $"the script has more than {MaxEvents} events; the rest are ignored");
                    return events;
                }
            }
            catch (FormatException error)
            {
                report(number, error.Message);
            }
        }
        foreach (var condition in open.Order()) report(condition, "the condition has no matching 'end'");
        return events;
    }

    /// <summary>Returns a text without white space at its ends, and with single blanks between words.</summary>
    public static string NormalizeWhitespace(string text) => Blanks().Replace(text.Trim(), " ");

    /// <summary>Replaces each condition for one step by a condition for the beat that contains this step.</summary>
    public static string StepConditionsToBeats(string text) => StepEquality().Replace(text, found =>
    {
        var isNumber = int.TryParse(found.Groups[1].Value, NumberStyles.None, CultureInfo.InvariantCulture, out var step);
        return isNumber ? $"curBeat == {step / 4}" : found.Value;
    });

    /// <summary>Returns the arguments in the first brackets of a line, split at commas and without quotes.</summary>
    public static string[] SplitCallArguments(string line)
    {
        var (open, close) = (line.IndexOf('('), line.IndexOf(')'));
        if (open < 0 || close < 0) return [];
        if (close < open) throw new FormatException("')' comes before '('");
        return line[(open + 1)..close].Replace("\"", "").Replace("'", "").Split(',');
    }

    /// <summary>Returns the beats or steps that a condition selects; none for a condition that isn't understood.</summary>
    /// <param name="line">The line from its condition on.</param>
    static List<int> ReadCondition(string line)
    {
        var end = line.IndexOf("then", StringComparison.Ordinal);
        if (end < 0) throw new FormatException("the condition has no 'then'");
        var condition = line["if".Length..end].Replace(" ", "");
        if (line.Contains("==")) return [.. condition.Split("or").Select(piece => After(piece, "==")).Distinct()];
        if (line.Contains("and") && line.Contains('>') && line.Contains('<')) return Range(condition);
        if (!line.Contains('%')) return [];
        var divisors = condition.Split("or").Select(piece => After(piece, "%")).Where(divisor => divisor != 0).ToList();
        var moments = Enumerable.Range(0, ModuloEnd);
        return [.. moments.Where(moment => moment == 0 || divisors.Exists(divisor => moment % (long)divisor == 0))];
    }

    static List<int> Range(string condition)
    {
        long from = 0, to = 0;
        foreach (var piece in condition.Split("and"))
        {
            if (piece.Contains(">=")) from = After(piece, ">=");
            else if (piece.Contains('>')) from = After(piece, ">") + 1L;
            if (piece.Contains("<=")) to = After(piece, "<=");
            else if (piece.Contains('<')) to = After(piece, "<") - 1L;
        }
        if (from > to) return [];
        var first = (int)Math.Min(from, int.MaxValue - MaxMoments);
        var count = (int)Math.Min(MaxMoments, to - from + 1);
        return [.. Enumerable.Range(first, count)];
    }

    static int After(string piece, string sign)
    {
        var number = piece.Split(sign).ElementAtOrDefault(1);
        if (int.TryParse(number, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value)) return value;
        throw new FormatException($"'{piece}' has no whole number after '{sign}'");
    }

    [GeneratedRegex(@"[^\S\r\n]+")]
    private static partial Regex Blanks();

    /// <summary>Matches "end" as the last word of a line, apart from a comment.</summary>
    [GeneratedRegex(@"\bend\b[\s;)]*(--.*)?$")]
    private static partial Regex End();

    [GeneratedRegex(@"curStep\s*==\s*(\d+)")]
    private static partial Regex StepEquality();
}
