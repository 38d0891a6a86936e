using System.Text;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>A chart from elsewhere in the game's own form, with what its file says about the song.</summary>
public sealed record ImportedChart(SongChart Chart)
{
    /// <summary>Speeds of notes from easy to hell, as multiples of the usual speed. They match the game's own charts.</summary>
    static readonly float[] speeds = [0.67f, 0.8f, 0.99f, 1.32f];

    public string Title { get; init; } = "";
    public string Singer { get; init; } = "";
    /// <summary>Name of the song's audio file, which lies beside the chart.</summary>
    public string Music { get; init; } = "";
    /// <summary>Full path of the audio file; empty if it is missing.</summary>
    public string MusicFile { get; private init; } = "";
    /// <summary>Samples that sound with the notes, as file names without extension, and their times in seconds.</summary>
    public IReadOnlyList<(float Time, string Sample)> HitSounds { get; init; } = [];
    /// <summary>What couldn't be read, and where. Everything else is in the chart.</summary>
    public IReadOnlyList<string> Faults { get; init; } = [];
    /// <summary>Content of the file if it is one of the game's own charts; otherwise null.</summary>
    public byte[]? NativeFile { get; private init; }
    public bool IsNative => NativeFile is not null;

    /// <summary>Reads a file and looks for its music.</summary>
    /// <exception cref="FormatException">The file has nothing to play; the message names the location.</exception>
    public static ImportedChart Open(string file)
    {
        var imported = Read(file, File.ReadAllBytes(file));
        if (imported.Music.Length == 0) return imported;
        var folder = Path.GetDirectoryName(Path.GetFullPath(file))!;
        var music = new Folder(folder).Find(imported.Music) ?? Array.Find(
            Directory.GetFiles(folder),
            beside => Path.GetFileName(beside).Equals(imported.Music, StringComparison.OrdinalIgnoreCase));
        if (music is not null) return imported with { MusicFile = music };
        var fault = $"its music, {imported.Music}, isn't in the same folder";
        Log.Warning($"{file}: {fault}");
        return imported with { Faults = [.. imported.Faults, fault] };
    }

    /// <summary>Reads an osu! beatmap, a JSON beatmap or one of the game's own charts. The content decides which it is.</summary>
    /// <exception cref="FormatException">The file has nothing to play; the message names the location.</exception>
    public static ImportedChart Read(string name, ReadOnlyMemory<byte> file)
    {
        using var reader = new StreamReader(new MemoryStream(file.ToArray())); // recognises UTF-16 by its first bytes
        var text = Encoding.UTF8.GetBytes(reader.ReadToEnd());
        var imported = ReadAny(name, text);
        foreach (var fault in imported.Faults) Log.Warning($"{name}: {fault}");
        return imported;
    }

    static ImportedChart ReadAny(string name, byte[] text)
    {
        if (OsuChart.CanRead(text)) return OsuChart.Read(name, text);
        if (text.AsSpan().TrimStart(" \t\r\n"u8) is not [(byte)'{' or (byte)'/', ..]) // a comment may come first
            throw new FormatException("it isn't a chart; use an osu! beatmap or a chart in JSON");
        if (text.AsSpan().IndexOf("\"objects\""u8) >= 0)
        {
            var json = Json.Parse(text);
            if (json["objects"].Exists) return JsonBeatmap.Read(name, json);
        }
        return new(SongChart.Read(name, text)) { NativeFile = text };
    }

    /// <summary>Returns the chart for a difficulty: always the same notes, at the usual speed of that difficulty.</summary>
    public SongChart For(Difficulty difficulty) =>
        IsNative ? Chart : Chart with { OffsetSpeed = (speeds[(int)difficulty] - 1) * GameConfig.DEFAULT_BOX_SPEED };

    /// <param name="tempos">Sections of the song with their tempos; empty if there is only one tempo.</param>
    /// <param name="rest">
    /// Least seconds between two notes on a lane while others are free. If a chart has more keys than lanes, two of
    /// them share a lane, and their notes could follow too fast.
    /// </param>
    internal static SongChart Assemble(
        List<BoxBaseData> notes, int bpm, List<TempoTimeline.Section> tempos, ChartFaults faults, float rest = 0)
    {
        var kept = ResolveOverlaps(SongChart.SortByTime(notes), rest);
        if (kept.Count == 0) throw new FormatException("it has no readable notes");
        var dropped = notes.Count - kept.Count;
        if (dropped > 0)
            faults.Add($"{dropped} of {notes.Count} notes are dropped, "
                + $"as none of the {BoxBaseData.Lanes} lanes is free at their time");
        return new SongChart
        {
            Bpm = bpm,
            OffsetSpeed = 0,
            NumNote = kept.Count,
            Notes = kept,
            Tempo = TempoTimeline.FromSections(bpm, tempos),
        };
    }

    /// <summary>
    /// Moves notes to a free lane where they overlap, as happens if a chart has more lanes than the game. Drops those
    /// for which no lane is free.
    /// </summary>
    static List<BoxBaseData> ResolveOverlaps(List<BoxBaseData> notes, float rest)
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
            {
                var lane = (note.note_id + tried) % BoxBaseData.Lanes;
                if (busyUntil[lane] + after < note.start_time) return lane;
            }
            return null;
        }
    }
}
