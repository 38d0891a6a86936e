using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>
/// Reads charts in the section format. Each section of the song belongs to one side, and has a row [milliseconds,
/// column, milliseconds to hold, tag, pitch] for each note.
/// </summary>
static class SectionChart
{
    public static SongChart Read(string name, Json file)
    {
        int section = -1, row = -1;
        var faults = new ChartFaults(name, Location);

        var song = SongOf(file);
        if (!song.IsObject) throw faults.Fatal("is missing or isn't an object");
        if (song["notes"] is { Exists: true, IsArray: false }) throw faults.Fatal("has notes that aren't a list");

        var withBpm = song["bpm"].Exists ? song : song["notes"][0];
        var bpm = faults.StartBpm(withBpm["bpm"].Int);
        var notes = new List<BoxBaseData>();
        var sections = new List<TempoTimeline.Section>();
        var mark = -1;
        foreach (var part in song["notes"].Items)
        {
            section++;
            row = -1;
            if (!part.IsObject) throw faults.Fatal("isn't an object");
            var rows = part["sectionNotes"];
            if (rows is { Exists: true, IsArray: false }) throw faults.Fatal("has sectionNotes that aren't a list");

            var newBpm = part["changeBPM"].Bool ? faults.NewBpm(part["bpm"].Int) : null;
            sections.Add(new(faults.Beats(part["sectionBeats"].Int), newBpm));

            // The first note after a change of tempo carries the new one, even if it comes sections later
            mark = newBpm ?? mark;
            bool mustHit = part["mustHitSection"].Bool, companion = part["gfSection"].Bool;
            foreach (var values in rows.Items)
            {
                row++;
                if (!values.IsArray) throw faults.Fatal("isn't a list");
                var note = ReadRow(values);
                note.mustHitSection = mustHit;
                note.gfSection = companion && note.note_id < BoxBaseData.Lanes;
                note.bpm = mark;
                mark = -1;
                faults.Check(note);
                notes.Add(note);
            }
        }
        faults.Report();
        return new SongChart
        {
            Bpm = bpm,
            OffsetSpeed = SongChart.Speed((song["speed"].Float - 1) * GameConfig.DEFAULT_BOX_SPEED),
            NumNote = notes.Count,
            Notes = SongChart.SortByTime(notes),
            Tempo = TempoTimeline.FromSections(bpm, sections),
            Faults = faults.Named,
        };

        string Location()
        {
            if (section < 0) return "song";
            return row < 0 ? $"song.notes[{section}]" : $"song.notes[{section}].sectionNotes[{row}]";
        }
    }

    /// <summary>Returns the object with the song. Some converters put only a name under "song", and the rest beside it.</summary>
    internal static Json SongOf(Json file) => file["song"].IsText ? file : file["song"];

    static BoxBaseData ReadRow(Json row)
    {
        var column = row[1].Int;
        return new BoxBaseData
        {
            start_time = row[0].Float / 1000,
            note_id = column,
            length = row[2].Float / 1000,
            note_tag = Tag(row[3]),
            midi = row.Count > 4 ? row[4].Int : column,
        };
    }

    /// <summary>Returns a tag without quotes, whatever type of value holds it.</summary>
    internal static string Tag(Json value)
    {
        if (!value.Exists) return "";
        var text = value.IsText ? value.Text : value.ToString();
        return text.Replace("\"", "");
    }
}
