namespace Hitline.Rules.Stages;

// Turns the calls of scripts into events
public static partial class LuaEventScriptConverter
{
    /// <summary>Returns one event for each step, then one for each beat; none for a line without a call.</summary>
    /// <exception cref="FormatException">A known call lacks an argument.</exception>
    public static List<NoteEventData> ParseCommandLine(string line, List<int>? steps, List<int>? beats)
    {
        var described = line.Length == 0 ? null : Describe(line, SplitCallArguments(line));
        if (described is null) return [];
        return
        [
            .. (steps ?? []).Select(step => described with { Step = step }),
            .. (beats ?? []).Select(beat => described with { Beat = beat }),
        ];
    }

    static NoteEventData? Describe(string line, string[] values)
    {
        var call = line.Trim();
        var name = call.Split('(')[0];
        if (line.Contains("makeLuaText") || line.Contains("setTextString"))
        {
            var first = RequiredValue(0) is "set" or "sung" ? values[0] : "";
            return new(-1, $"makeLuaText-{RequiredValue(1)}", "Lyric", first, values[1], Value(2));
        }
        if (line.Contains("cameraShake"))
            return new(-1, $"Screen Shake-{RequiredValue(1)}-{RequiredValue(2)}", "Screen Shake", values[1], values[2]);
        if (line.Contains("doTweenZoom") && values.Length >= 4 && values[1].Trim() == "camGame")
            return new(-1, $"doTweenZoom-{values[1]}-{values[2]}", "Set Cam Zoom", values[2], values[3]);
        if (line.Contains("doTween"))
            return new(-1, call, name, RequiredValue(1), RequiredValue(2), RequiredValue(3));
        if (line.Contains("triggerEvent"))
            return RequiredValue(0) switch
            {
                "Lyric" or "lyric" => new(
                    -1,
                    $"makeLuaText-{RequiredValue(1)}-{RequiredValue(2)}",
                    "Lyric",
                    values[1],
                    values[2],
                    Value(3)),
                "Change Character" or "Play Animation" => new(
                    -1,
                    $"{values[0]}-{RequiredValue(1)}-{RequiredValue(2)}",
                    values[0],
                    WithoutFirstWord(values[1]),
                    WithoutFirstWord(values[2])),
                var other => new(-1, call, other, Value(1), Value(2), Value(3)),
            };
        return values.Length > 0 ? new(-1, call, name, values[0], Value(1), Value(2)) : null;

        string Value(int at) => at < values.Length ? values[at] : "";
        string RequiredValue(int at) => at < values.Length
            ? values[at]
            : throw new FormatException($"'{name}' needs more than {values.Length} values");
    }

    /// <summary>Returns what follows the first blank, because scripts write a blank after each comma.</summary>
    static string WithoutFirstWord(string value) => value[(value.IndexOf(' ') + 1)..];
}
