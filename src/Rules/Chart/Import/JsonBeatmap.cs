using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Chart;

/// <summary>
/// Reads JSON beatmaps: a description of the song, and under "objects" a text that is itself a JSON list of notes.
/// The notes lie in a grid of nine cells and have no tempo. All of them are the player's.
/// </summary>
static class JsonBeatmap
{
    const int FirstCell = 'a';

    public static ImportedChart Read(string name, Json file)
    {
        var number = 0;
        var faults = new ChartFaults(name, () => number == 0 ? "song" : $"objects: entry {number}");
        var objects = file["objects"];
        var list = objects.IsText ? Json.Parse(objects.Text) : objects;
        if (!list.IsArray) throw new FormatException("objects isn't a list");

        var notes = new List<BoxBaseData>();
        foreach (var entry in list.Items)
        {
            number++;
            faults.Try(() => notes.Add(ReadNote(entry, faults)));
        }
        number = 0;
        var chart = ImportedChart.Assemble(notes, faults.StartBpm(0), [], faults);
        return new(chart)
        {
            Title = file["title"].Text,
            Singer = file["artist"].Text,
            Music = file["songPath"].Text,
            Faults = faults.Named,
        };
    }

    static BoxBaseData ReadNote(Json entry, ChartFaults faults)
    {
        if (!entry["type"].Exists) throw faults.Fatal("has no type");
        var lane = Math.Abs((int)Number("location") - FirstCell) % BoxBaseData.Lanes;
        var note = new BoxBaseData
        {
            mustHitSection = true,
            note_id = lane,
            midi = lane,
            start_time = Number("start") / 1000,
            length = entry["type"].Text == "Hit" ? 0 : Number("length") / 1000,
        };
        faults.Check(note);
        return note;

        float Number(string key)
        {
            var text = entry[key].Text;
            if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)) return number;
            throw faults.Fatal(entry[key].Exists ? $"has no valid {key}: '{text}'" : $"has no valid {key}");
        }
    }
}
