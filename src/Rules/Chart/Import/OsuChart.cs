using System.Globalization;
using System.Text;
using Hitline.Base;

namespace Hitline.Rules.Chart;

/// <summary>
/// Reads beatmaps in the text format of osu!, in all its versions. Lines that can't be read are reported and left
/// out. All notes are the player's.
/// </summary>
sealed class OsuChart
{
    const string FirstLine = "osu file format v";
    const double Minute = 60_000; // milliseconds
    const double FieldWidth = 512;
    const int Circle = 1, Slider = 2, Spinner = 8, LongNote = 128;

    /// <param name="BeatLength">
    /// Milliseconds per beat; or on a point that inherits its tempo, the speed of sliders: -100 is normal, -50 twice
    /// that.
    /// </param>
    /// <param name="Bpm">The tempo that begins at this point; null if none does.</param>
    readonly record struct TimingPoint(double Time, double BeatLength, bool Inherits, int? Bpm, int SampleSet, int SampleIndex);

    readonly record struct HitObject(BoxBaseData Note, double X, double Y, int HitSound);

    readonly Dictionary<string, string> settings = [];
    readonly List<TimingPoint> points = [];
    readonly List<HitObject> objects = [];
    readonly ChartFaults faults;
    string section = "";
    int line;

    OsuChart(string name) => faults = new(name, () => line == 0 ? "song" : $"line {line}");

    public static bool CanRead(ReadOnlySpan<byte> text)
    {
        var beginning = Encoding.UTF8.GetString(text[..Math.Min(text.Length, 100)]);
        return beginning.TrimStart(' ', '\r', '\n').StartsWith(FirstLine, StringComparison.Ordinal);
    }

    public static ImportedChart Read(string name, ReadOnlyMemory<byte> text) => new OsuChart(name).Read(text);

    ImportedChart Read(ReadOnlyMemory<byte> text)
    {
        using var reader = new StringReader(Encoding.UTF8.GetString(text.Span));
        while (reader.ReadLine() is { } next)
        {
            line++;
            faults.Try(() => ReadLine(next.Trim()));
        }
        line = 0;
        if (objects.Count > 0) ChooseLanes();
        var bpm = faults.StartBpm(points.Find(point => point.Bpm is not null).Bpm ?? 0);
        var rest = Keys > 4 ? 0.15f : 0;
        var chart = ImportedChart.Assemble([.. objects.Select(one => one.Note)], bpm, Tempos(), faults, rest);
        return new(chart)
        {
            Title = settings.GetValueOrDefault("title", ""),
            Singer = settings.GetValueOrDefault("artist", ""),
            Music = settings.GetValueOrDefault("audiofilename", ""),
            HitSounds = [.. objects.SelectMany(HitSoundsOf)],
            Faults = faults.Named,
        };
    }

    void ReadLine(string text)
    {
        if (text.Length == 0 || text.StartsWith(FirstLine, StringComparison.Ordinal)) return;
        if (text[0] == '[') section = text.ToLowerInvariant();
        else if (section is "[general]" or "[metadata]" or "[difficulty]") ReadSetting(text);
        else if (section == "[timingpoints]") ReadTimingPoint(text.Split(','));
        else if (section == "[hitobjects]") ReadHitObject(text.Split(','));
    }

    void ReadSetting(string text)
    {
        if (text.Split(':', 2) is not [var key, var value]) throw faults.Fatal("isn't a valid setting: it has no ':'");
        settings[key.Trim().ToLowerInvariant()] = value.Trim();
    }

    void ReadTimingPoint(string[] values)
    {
        var length = Number(values, 1, "beat length");
        if (length == 0) throw faults.Fatal("has a beat length of 0");
        var time = Number(values, 0, "time");
        var inherits = values.Length > 6 ? values[6].Trim() == "0" : length < 0;
        var bpm = inherits ? null : faults.NewBpm((int)Math.Round(Minute / length));
        var sampleSet = values.Length > 3 ? (int)Number(values, 3, "sample set") : 0;
        var sampleIndex = values.Length > 4 ? (int)Number(values, 4, "sample index") : 0;
        points.Add(new(time, length, inherits, bpm, sampleSet, sampleIndex));
    }

    void ReadHitObject(string[] values)
    {
        var x = Number(values, 0, "x");
        var y = Number(values, 1, "y");
        var start = Number(values, 2, "time");
        var type = (int)Number(values, 3, "type");
        var hitSound = (int)Number(values, 4, "hit sound");
        var end = EndOf(type, start, values);
        var note = new BoxBaseData
        {
            mustHitSection = true,
            start_time = (float)(start / 1000),
            length = (float)((end - start) / 1000),
        };
        faults.Check(note);
        objects.Add(new(note, x, y, hitSound));
    }

    double EndOf(int type, double start, string[] values)
    {
        if ((type & Circle) != 0) return start;
        if ((type & Slider) != 0) return start + SliderLength(start, values);
        if ((type & Spinner) != 0) return Number(values, 5, "end");
        if ((type & LongNote) == 0) throw faults.Fatal($"has an object of unknown type {type}");
        // The value of a long note is its end, a colon and its samples
        string[] withoutSamples = [.. values.Take(5), .. values.Skip(5).Take(1).Select(value => value.Split(':')[0])];
        return Number(withoutSamples, 5, "end");
    }

    /// <summary>
    /// Returns the tempos of the song. They have to be whole numbers, unlike those in the file. Long stretches are
    /// therefore cut into pieces, each a little faster or slower, so that the next one begins on its beat.
    /// </summary>
    List<TempoTimeline.Section> Tempos()
    {
        const int maxBeats = 16;
        var pieces = new List<TempoTimeline.Section>();
        var changes = points.Where(point => point.Bpm is not null).Select(point => (point.Time, point.BeatLength));
        List<(double Start, double Beat)> tempos = [.. changes.Order()];
        if (tempos.Count == 0 || objects.Count == 0) return pieces;

        // The marked beat may be before the song or far inside it. The song begins with the beat nearest to its start
        tempos.RemoveRange(0, Math.Max(0, tempos.FindLastIndex(tempo => tempo.Start <= 0)));
        var (marked, length) = tempos[0];
        tempos[0] = (marked - Math.Floor(marked / length - 0.5) * length, length);
        tempos.Insert(0, (0, length));
        (marked, length) = tempos[^1];
        var endOfSong = objects.Max(one => one.Note.end_time) * 1000;
        var beatsToEnd = Math.Max(1, Math.Ceiling((endOfSong - marked) / length));
        tempos.Add((marked + beatsToEnd * length, 0));

        var now = 0.0;
        for (var i = 0; i + 1 < tempos.Count; i++)
        {
            var (next, beat) = tempos[i];
            var end = tempos[i + 1].Start;
            while (end - next > beat / 2)
            {
                var beats = Math.Min(maxBeats, Math.Round((end - next) / beat));
                next = end - next < (beats + 0.5) * beat ? end : next + beats * beat;
                if (next <= now) continue; // the song's first beat has taken the place of this one
                var bpm = Math.Max(1, (int)Math.Round(beats * Minute / (next - now)));
                now += beats * Minute / bpm;
                pieces.Add(new((int)beats, bpm));
            }
        }
        return pieces;
    }

    /// <summary>Returns the milliseconds that a slider lasts, from its length on the field and its number of repeats.</summary>
    double SliderLength(double start, string[] values)
    {
        if (points.Count == 0) throw faults.Fatal("has a slider before the first tempo");
        var tempo = PointAt(start, inherits: false); // a new tempo ends what earlier points say
        var point = PointAt(start, inherits: true);
        var setsSpeed = point.BeatLength < 0 && point.Time >= tempo.Time;
        var speed = setsSpeed ? -100 / point.BeatLength : 1;
        var distance = Number(values, 7, "length") * Number(values, 6, "number of repeats");
        return Math.Abs(distance / (Setting("slidermultiplier", 1) * 100 * speed) * tempo.BeatLength);
    }

    /// <summary>Returns the last point of a kind up to a time, or the very first point if there is none.</summary>
    TimingPoint PointAt(double time, bool? inherits = null)
    {
        var found = points.FindLast(one => one.Time <= time && (inherits is null || one.Inherits == inherits));
        return found.BeatLength != 0 ? found : points.FirstOrDefault();
    }

    double Number(string[] values, int index, string what)
    {
        if (index >= values.Length) throw faults.Fatal($"has no valid {what}");
        var isNumber = double.TryParse(values[index], NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        if (isNumber && Math.Abs(number) < int.MaxValue) return number;
        throw faults.Fatal($"has no valid {what}: '{values[index]}'");
    }

    double Setting(string key, double usual)
    {
        var text = settings.GetValueOrDefault(key);
        var isNumber = double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        return isNumber && number > 0 ? number : usual;
    }

    // Lanes

    /// <summary>Number of keys in a chart for keys; 0 in other charts.</summary>
    double Keys => settings.GetValueOrDefault("mode") == "3" ? Math.Max(1, Setting("circlesize", 4)) : 0;

    void ChooseLanes()
    {
        var mode = settings.GetValueOrDefault("mode");
        var widest = objects.Max(one => one.X);
        var dice = new Dice(0);
        var drawn = 0;
        foreach (var one in objects)
        {
            // Drums: notes differ only in their sound
            if (mode == "1" && one.HitSound != 0) drawn = dice.Int(0, BoxBaseData.Lanes);
            var lane = mode switch
            {
                "1" => drawn,
                "3" => Column(one.X),
                _ => widest <= 0 ? 0 : Math.Abs(Cell(one.X) + Cell(one.Y)) % BoxBaseData.Lanes,
            };
            one.Note.note_id = lane;
            one.Note.midi = lane;
        }

        int Column(double at)
        {
            var key = Math.Floor(at * Keys / FieldWidth);
            return (int)Math.Clamp(key * BoxBaseData.Lanes / Math.Max(BoxBaseData.Lanes, Keys), 0, BoxBaseData.Lanes - 1);
        }

        int Cell(double at) => (int)Math.Floor(at * 16 / widest);
    }

    /// <summary>The default set of samples. Old files don't name one.</summary>
    string UsualSet
    {
        get
        {
            var named = settings.GetValueOrDefault("sampleset", "").ToLowerInvariant();
            return named is "soft" or "drum" ? named : "normal";
        }
    }

    /// <summary>Returns the sample for touching a note, and the one for releasing a held note.</summary>
    IEnumerable<(float, string)> HitSoundsOf(HitObject one)
    {
        yield return (one.Note.start_time, SampleAt(one.Note.start_time));
        if (one.Note.IsLongNote) yield return (one.Note.end_time, SampleAt(one.Note.end_time));

        string SampleAt(float time)
        {
            var point = PointAt(Math.Round(time * 1000.0));
            var set = point.SampleSet switch { 1 => "normal", 2 => "soft", 3 => "drum", _ => UsualSet };
            var sound = one.HitSound switch { 2 => "hitwhistle", 4 => "hitfinish", 8 => "hitclap", _ => "hitnormal" };
            var number = point.SampleIndex > 1 ? $"{point.SampleIndex}" : "";
            return $"{set}-{sound}{number}";
        }
    }
}
