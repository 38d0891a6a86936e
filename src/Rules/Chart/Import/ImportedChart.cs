using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>A chart from anywhere, as one of ours, with what its file tells about the song.</summary>
public sealed record ImportedChart(SongChart Chart)
{
    public string Title { get; init; } = "";
    public string Singer { get; init; } = "";
    /// <summary>The name of its sound file, which lies beside the chart.</summary>
    public string Music { get; init; } = "";
    /// <summary>The samples that sound with the notes, by their file names without an ending.</summary>
    public IReadOnlyList<(float Time, string Sample)> HitSounds { get; init; } = [];
    /// <summary>What could not be read, and where. The rest is there.</summary>
    public IReadOnlyList<string> Faults { get; init; } = [];
    /// <summary>The file itself is a chart that the game reads.</summary>
    public bool IsOurs { get; private init; }

    /// <summary>Reads an osu! beatmap, a beatmap in JSON or a chart of ours; which it is follows from its content.</summary>
    /// <exception cref="FormatException">There is nothing to play in it; the message names the place.</exception>
    public static ImportedChart Read(string name, ReadOnlyMemory<byte> text)
    {
        var imported =
            OsuChart.Is(text.Span) ? OsuChart.Read(name, text) :
            text.Span.IndexOf("\"objects\""u8) >= 0 && Json.Parse(text) is var file && file["objects"].Exists ? JsonBeatmap.Read(name, file) :
            new(SongChart.Read(name, text)) { IsOurs = true };
        foreach (var fault in imported.Faults) Log.Warning($"{name}: {fault}");
        return imported;
    }

    /// <param name="tempos">The song in stretches, where it has more than one tempo.</param>
    /// <param name="difficulty">How strict its makers wanted it to be, 0 to 10: its notes are as much faster.</param>
    internal static SongChart Assemble(List<BoxBaseData> notes, int bpm, List<TempoTimeline.Section> tempos, float difficulty)
    {
        const float usual = 3, fastest = 3;
        notes = OneAtATime(SongChart.InOrder(notes));
        if (notes.Count == 0) throw new FormatException("it has no notes that can be read");
        return new SongChart
        {
            Bpm = bpm,
            OffsetSpeed = SongChart.Speed((Math.Clamp(difficulty / usual, 1, fastest) - 1) * GameConfig.DEFAULT_BOX_SPEED),
            NumNote = notes.Count,
            Notes = notes,
            Tempo = TempoTimeline.FromSections(bpm, tempos),
        };
    }

    /// <summary>Where there were more lanes than ours, notes may meet on one: they go to one that is free, if there is any.</summary>
    static List<BoxBaseData> OneAtATime(List<BoxBaseData> notes)
    {
        const int lanes = 4;
        Span<float> busyUntil = [float.MinValue, float.MinValue, float.MinValue, float.MinValue];
        List<BoxBaseData> kept = [];
        foreach (var note in notes)
        {
            for (var tried = 0; tried < lanes && busyUntil[note.note_id] >= note.start_time; tried++) note.note_id = (note.note_id + 1) % lanes;
            if (busyUntil[note.note_id] >= note.start_time) continue;
            busyUntil[note.note_id] = note.end_time;
            kept.Add(note);
        }
        return kept;
    }
}
