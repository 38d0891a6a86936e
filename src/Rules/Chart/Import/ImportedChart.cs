using System.Text;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>A chart from anywhere, as one of ours, with what its file tells about the song.</summary>
public sealed record ImportedChart(SongChart Chart)
{
    /// <summary>Of notes, from easy to hell, against the game's usual one: as fast as in our own charts.</summary>
    static readonly float[] speeds = [0.67f, 0.8f, 0.99f, 1.32f];

    public string Title { get; init; } = "";
    public string Singer { get; init; } = "";
    /// <summary>The name of its sound file, which lies beside the chart.</summary>
    public string Music { get; init; } = "";
    /// <summary>The whole path of that file; empty when it is missing.</summary>
    public string MusicFile { get; private init; } = "";
    /// <summary>The samples that sound with the notes, by their file names without an ending.</summary>
    public IReadOnlyList<(float Time, string Sample)> HitSounds { get; init; } = [];
    /// <summary>What could not be read, and where. The rest is there.</summary>
    public IReadOnlyList<string> Faults { get; init; } = [];
    /// <summary>The file itself, if it is a chart that the game reads.</summary>
    public byte[]? OwnText { get; private init; }
    public bool IsOurs => OwnText is not null;

    /// <summary>Reads a file and looks for its music.</summary>
    /// <exception cref="FormatException">There is nothing to play in it; the message names the place.</exception>
    public static ImportedChart Open(string file)
    {
        var imported = Read(file, File.ReadAllBytes(file));
        if (imported.Music.Length == 0) return imported;
        var folder = Path.GetDirectoryName(Path.GetFullPath(file))!;
        var music = new Folder(folder).Find(imported.Music) ?? Array.Find(Directory.GetFiles(folder), beside => Path.GetFileName(beside).Equals(imported.Music, StringComparison.OrdinalIgnoreCase));
        if (music is not null) return imported with { MusicFile = music };
        var fault = $"its music, {imported.Music}, isn't beside it";
        Log.Warning($"{file}: {fault}");
        return imported with { Faults = [.. imported.Faults, fault] };
    }

    /// <summary>Reads an osu! beatmap, a beatmap in JSON or a chart of ours; which it is follows from its content.</summary>
    /// <exception cref="FormatException">There is nothing to play in it; the message names the place.</exception>
    public static ImportedChart Read(string name, ReadOnlyMemory<byte> file)
    {
        using var reader = new StreamReader(new MemoryStream(file.ToArray())); // knows UTF-16 by its first bytes
        var text = Encoding.UTF8.GetBytes(reader.ReadToEnd());
        var imported =
            OsuChart.Is(text) ? OsuChart.Read(name, text) :
            text.AsSpan().IndexOf("\"objects\""u8) >= 0 && Json.Parse(text) is var json && json["objects"].Exists ? JsonBeatmap.Read(name, json) :
            new(SongChart.Read(name, text)) { OwnText = text };
        foreach (var fault in imported.Faults) Log.Warning($"{name}: {fault}");
        return imported;
    }

    /// <summary>What is played on a difficulty: the same notes, as fast as players know them there.</summary>
    public SongChart For(Difficulty difficulty) =>
        IsOurs ? Chart : Chart with { OffsetSpeed = (speeds[(int)difficulty] - 1) * GameConfig.DEFAULT_BOX_SPEED };

    /// <param name="tempos">The song in stretches, where it has more than one tempo.</param>
    /// <param name="rest">Seconds between two notes on a lane, where others are free: neighbours of more keys than ours share one, and nobody taps that fast.</param>
    internal static SongChart Assemble(List<BoxBaseData> notes, int bpm, List<TempoTimeline.Section> tempos, ChartFaults faults, float rest = 0)
    {
        var kept = OneAtATime(SongChart.InOrder(notes), rest);
        if (kept.Count == 0) throw new FormatException("it has no notes that can be read");
        if (kept.Count < notes.Count) faults.Add($"{notes.Count - kept.Count} of {notes.Count} notes found none of the {BoxBaseData.Lanes} lanes free");
        return new SongChart { Bpm = bpm, OffsetSpeed = 0, NumNote = kept.Count, Notes = kept, Tempo = TempoTimeline.FromSections(bpm, tempos) };
    }

    /// <summary>Where there were more lanes than ours, notes may meet on one: they go to one that is free, if there is any.</summary>
    static List<BoxBaseData> OneAtATime(List<BoxBaseData> notes, float rest)
    {
        float[] busyUntil = [float.MinValue, float.MinValue, float.MinValue, float.MinValue];
        List<BoxBaseData> kept = [];
        foreach (var note in notes)
        {
            if ((FreeLane(note, rest) ?? FreeLane(note, 0)) is not { } lane) continue;
            (note.note_id, busyUntil[lane]) = (lane, note.end_time);
            kept.Add(note);
        }
        return kept;

        int? FreeLane(BoxBaseData note, float after)
        {
            for (var tried = 0; tried < BoxBaseData.Lanes; tried++)
                if ((note.note_id + tried) % BoxBaseData.Lanes is var lane && busyUntil[lane] + after < note.start_time) return lane;
            return null;
        }
    }
}
