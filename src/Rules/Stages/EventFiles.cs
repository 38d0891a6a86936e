using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Stages;

/// <summary>Reads the events of a song from files, in the two JSON formats that songs from elsewhere use.</summary>
public static class EventFiles
{
    /// <summary>Reads events among a chart's notes: "song", "notes", in each section [milliseconds, id, name, values…].</summary>
    /// <param name="joinsValues">Whether tags consist of the name and two values, as in the other format.</param>
    public static IEnumerable<NoteEventData> FromChart(Json file, bool joinsValues) =>
        from section in SectionChart.SongOf(file)["notes"].Items
        from entry in section["sectionNotes"].Items
        select new NoteEventData(
            entry[1].Int,
            joinsValues ? Tag(entry, 2) : Compact(entry[2]).Replace("\"", ""),
            entry[2].Text, entry[3].Text, entry[4].Text, entry[5].Text,
            section["mustHitSection"].Bool,
            Seconds(entry[0]));

    /// <summary>Reads events that are grouped by time: "song", "events", [milliseconds, [[name, value, value], …]].</summary>
    public static IEnumerable<NoteEventData> FromEvents(Json file) =>
        from moment in SectionChart.SongOf(file)["events"].Items
        from entry in moment[1].Items
        select new NoteEventData(
            -1,
            Tag(entry, 0),
            entry[0].Text, entry[1].Text, entry[2].Text,
            entry.Count > 3 ? Compact(entry[3]) : "",
            StartTime: Seconds(moment[0]));

    static string Tag(Json entry, int first) => $"{entry[first].Text}-{entry[first + 1].Text}-{entry[first + 2].Text}";

    /// <summary>Returns a value as JSON, but without escaping any character.</summary>
    static string Compact(Json value)
    {
        if (value.IsText) return $"\"{value.Text}\"";
        return value.Exists ? value.ToString() : "null";
    }

    static double Seconds(Json milliseconds) => milliseconds.Double / 1000;
}
