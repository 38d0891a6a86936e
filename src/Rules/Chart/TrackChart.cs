using System.Text.Json;
using Hitline.Base;

namespace Hitline.Rules.Chart;

/// <summary>
/// Reads charts in the compact format: one track of segments, with rows of notes that have their own side and their
/// time in seconds. Each key has a short form.
/// </summary>
static class TrackChart
{
    public static SongChart Read(string name, Json file)
    {
        int segment = -1, row = -1, column = -1;
        var faults = new ChartFaults(name, Location);

        var track = Get(file, "track_1", "g1");
        if (!track.IsArray) throw faults.Fatal("is missing or isn't a list");

        var bpm = faults.StartBpm(file["bpm"].Int);
        var notes = new List<BoxBaseData>();
        foreach (var part in track.Items)
        {
            segment++;
            row = column = -1;
            if (!part.IsObject) throw faults.Fatal("isn't an object");
            var rows = Get(part, "notes", "o1");
            if (rows is { Exists: true, IsArray: false }) throw faults.Fatal("has notes that aren't a list");
            foreach (var values in rows.Items)
            {
                row++;
                column = -1;
                if (!values.IsArray) throw faults.Fatal("isn't a list");
                foreach (var value in values.Items)
                {
                    column++;
                    if (!value.IsObject) throw faults.Fatal("isn't an object");
                    var note = ReadNote(value);
                    if (note.bpm > 0) note.bpm = faults.NewBpm(note.bpm) ?? -1;
                    faults.Check(note);
                    notes.Add(note);
                }
            }
        }
        faults.Report();
        notes = SongChart.SortByTime(notes);
        var count = Get(file, "num_note", "e1").Int;
        return new SongChart
        {
            Bpm = bpm,
            OffsetSpeed = SongChart.Speed(file["speed_offset"].Float),
            MinLength = Get(file, "min_length", "c1").Int,
            NumNote = count > 0 ? count : notes.Count,
            Notes = notes,
            Tempo = TempoTimeline.FromNotes(bpm, notes),
            Faults = faults.Named,
        };

        string Location()
        {
            if (segment < 0) return "track_1";
            if (row < 0) return $"track_1[{segment}]";
            return column < 0 ? $"track_1[{segment}].notes[{row}]" : $"track_1[{segment}].notes[{row}][{column}]";
        }
    }

    static BoxBaseData ReadNote(Json note) => new()
    {
        note_id = Get(note, "note_id", "h1").Int,
        mustHitSection = IsTrue(Get(note, "mustHitSection", "f1")),
        note_tag = SectionChart.Tag(Get(note, "note_tag", "q1")),
        length = Get(note, "length", "n1").Float,
        start_time = Get(note, "start_time", "b1").Float,
        bpm = note["bpm"] is { Exists: true } bpm ? bpm.Int : -1,
        midi = note["midi"].Int,
    };

    static Json Get(Json from, string key, string shortKey) => from[key] is { Exists: true } found ? found : from[shortKey];

    /// <summary>Whether a value counts as true. Everything but false and an empty text does, even 0.</summary>
    static bool IsTrue(Json value)
    {
        if (!value.Exists) return false;
        if (!value.IsText) return value.Kind != JsonValueKind.False;
        return value.Text.Length > 0 && !value.Text.Equals("false", StringComparison.OrdinalIgnoreCase);
    }
}
