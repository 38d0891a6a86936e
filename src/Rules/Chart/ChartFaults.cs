using Hitline.Base;

namespace Hitline.Rules.Chart;

/// <summary>
/// Collects the faults of a chart. Small ones are corrected, so that the chart can be played; others are fatal.
/// </summary>
/// <param name="getLocation">Returns the reader's current location in the file.</param>
sealed class ChartFaults(string chart, Func<string> getLocation)
{
    const int DefaultBpm = 100, MaxBpm = 10_000, DefaultBeats = 4, MaxBeats = 1_000;
    const int MaxSecondsBeforeSong = 10, SecondsOfADay = 86_400;
    const int MaxNamed = 1000;

    readonly List<string> named = [];
    int count;

    /// <summary>The faults that were found, or the first thousand of them.</summary>
    public IReadOnlyList<string> Named => named;

    /// <summary>Returns the tempo at the start of the song, or a default if that is no valid tempo.</summary>
    public int StartBpm(int bpm)
    {
        if (IsTempo(bpm)) return bpm;
        Add($"{bpm} beats per minute isn't a valid tempo; using {DefaultBpm}");
        return DefaultBpm;
    }

    /// <summary>Returns a new tempo; null if it isn't valid.</summary>
    public int? NewBpm(int bpm)
    {
        if (IsTempo(bpm)) return bpm;
        Add($"{bpm} beats per minute isn't a valid tempo; keeping the previous one");
        return null;
    }

    /// <summary>Returns the beats of a section, or a default if they are missing or not valid.</summary>
    public int Beats(int beats)
    {
        if (beats is > 0 and <= MaxBeats) return beats;
        if (beats != 0) Add($"a section can't have {beats} beats; using {DefaultBeats}");
        return DefaultBeats;
    }

    public void Check(BoxBaseData note)
    {
        // Asked this way round so that "not a number" is invalid, too
        var isTimeValid = note.start_time >= -MaxSecondsBeforeSong && note.start_time <= SecondsOfADay;
        var isLengthValid = note.length <= SecondsOfADay;
        if (!isTimeValid) throw Fatal("has an invalid start time");
        if (!isLengthValid) throw Fatal("has an invalid length");
        if (note.note_id is < -1 or >= 2 * BoxBaseData.Lanes)
            Add($"{note.note_id} isn't a lane from 0 to {2 * BoxBaseData.Lanes - 1}");
        if (note.length >= 0) return;
        Add("the length is negative; the note becomes a tap");
        note.length = 0;
    }

    public FormatException Fatal(string fault) => new($"{getLocation()} {fault}");

    /// <summary>Runs a step of reading. If it fails, its fault is added and reading continues.</summary>
    public void Try(Action read)
    {
        try
        {
            read();
        }
        catch (FormatException error)
        {
            Name(error.Message);
        }
    }

    /// <summary>Logs a single line for the whole chart, however many faults there are.</summary>
    public void Report()
    {
        if (count == 0) return;
        var others = count > 1 ? $" (and {count - 1} more faults)" : "";
        Log.Warning($"{chart}: {named[0]}{others}");
    }

    static bool IsTempo(int bpm) => bpm is > 0 and <= MaxBpm;

    public void Add(string fault) => Name($"{getLocation()}: {fault}");

    void Name(string fault)
    {
        if (count++ < MaxNamed) named.Add(fault);
    }
}
