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

    public static bool CanRead(ReadOnlySpan<byte> text) => Encoding.UTF8.GetString(text[..Math.Min(text.Length, 100)]).TrimStart(' ', '\r', '\n').StartsWith(FirstLine, StringComparison.Ordinal);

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
        var chart = ImportedChart.Assemble([.. objects.Select(one => one.Note)], bpm, Tempos(), faults, rest: Keys > 4 ? 0.15f : 0);
        return new(chart)
        {
            Title = settings.GetValueOrDefault("title", ""), Singer = settings.GetValueOrDefault("artist", ""), Music = settings.GetValueOrDefault("audiofilename", ""),
            HitSounds = [.. objects.SelectMany(HitSoundsOf)], Faults = faults.Named,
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
        var (time, inherits) = (Number(values, 0, "time"), values.Length > 6 ? values[6].Trim() == "0" : length < 0);
        points.Add(new(
            time, length, inherits, inherits ? null : faults.NewBpm((int)Math.Round(Minute / length)),
            values.Length > 3 ? (int)Number(values, 3, "sample set") : 0, values.Length > 4 ? (int)Number(values, 4, "sample index") : 0));
    }

    void ReadHitObject(string[] values)
    {
        var (x, y, start) = (Number(values, 0, "x"), Number(values, 1, "y"), Number(values, 2, "time"));
        var (type, hitSound) = ((int)Number(values, 3, "type"), (int)Number(values, 4, "hit sound"));
        var end =
            (type & Circle) != 0 ? start :
            (type & Slider) != 0 ? start + SliderLength(start, values) :
            (type & Spinner) != 0 ? Number(values, 5, "end") :
            (type & LongNote) != 0 ? Number([.. values.Take(5), .. values.Skip(5).Take(1).Select(extras => extras.Split(':')[0])], 5, "end") :
            throw faults.Fatal($"has an object of unknown type {type}");
        var note = new BoxBaseData { mustHitSection = true, start_time = (float)(start / 1000), length = (float)((end - start) / 1000) };
        faults.Check(note);
        objects.Add(new(note, x, y, hitSound));
    }

    /// <summary>
    /// Returns the tempos of the song. They have to be whole numbers, unlike those in the file. Long stretches are
    /// therefore cut into pieces, each a little faster or slower, so that the next one begins on its beat.
    /// </summary>
    List<TempoTimeline.Section> Tempos()
    {
        const int mostBeats = 16;
        var pieces = new List<TempoTimeline.Section>();
        List<(double Start, double Beat)> tempos = [.. points.Where(point => point.Bpm is not null).Select(point => (point.Time, point.BeatLength)).Order()];
        if (tempos.Count == 0 || objects.Count == 0) return pieces;

        // The marked beat may be before the song or far inside it. The song begins with the beat nearest to its start
        tempos.RemoveRange(0, Math.Max(0, tempos.FindLastIndex(tempo => tempo.Start <= 0)));
        var (marked, length) = tempos[0];
        tempos[0] = (marked - Math.Floor(marked / length - 0.5) * length, length);
        tempos.Insert(0, (0, length));
        (marked, length) = tempos[^1];
        tempos.Add((marked + Math.Max(1, Math.Ceiling((objects.Max(one => one.Note.end_time) * 1000 - marked) / length)) * length, 0));

        var now = 0.0;
        foreach (var ((start, beat), (end, _)) in tempos.Zip(tempos.Skip(1)))
            for (var next = start; end - next > beat / 2;)
            {
                var beats = Math.Min(mostBeats, Math.Round((end - next) / beat));
                next = end - next < (beats + 0.5) * beat ? end : next + beats * beat;
                if (next <= now) continue; // the song's first beat has taken the place of this one
                var bpm = Math.Max(1, (int)Math.Round(beats * Minute / (next - now)));
                now += beats * Minute / bpm;
                pieces.Add(new((int)beats, bpm));
            }
        return pieces;
    }

    /// <summary>Returns the milliseconds that a slider lasts, from its length on the field and its number of repeats.</summary>
    double SliderLength(double start, string[] values)
    {
        if (points.Count == 0) throw faults.Fatal("has a slider before the first tempo");
        var tempo = PointAt(start, inherits: false); // a new tempo ends what earlier points say
        var speed = PointAt(start, inherits: true) is { BeatLength: < 0 } point && point.Time >= tempo.Time ? -100 / point.BeatLength : 1;
        var way = Number(values, 7, "length") * Number(values, 6, "number of repeats");
        return Math.Abs(way / (Setting("slidermultiplier", 1) * 100 * speed) * tempo.BeatLength);
    }

    /// <summary>Returns the last point of a kind up to a time, or the very first point if there is none.</summary>
    TimingPoint PointAt(double time, bool? inherits = null) =>
        points.FindLast(one => one.Time <= time && (inherits is null || one.Inherits == inherits)) is { BeatLength: not 0 } found ? found : points.FirstOrDefault();

    double Number(string[] values, int index, string what) =>
        index < values.Length && double.TryParse(values[index], NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && Math.Abs(number) < int.MaxValue
            ? number : throw faults.Fatal($"has no valid {what}{(index < values.Length ? $": '{values[index]}'" : "")}");

    double Setting(string key, double usual) =>
        double.TryParse(settings.GetValueOrDefault(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && number > 0 ? number : usual;

    // Lanes

    /// <summary>Number of keys in a chart for keys; 0 in other charts.</summary>
    double Keys => settings.GetValueOrDefault("mode") == "3" ? Math.Max(1, Setting("circlesize", 4)) : 0;

    void ChooseLanes()
    {
        var (widest, drawn, dice) = (objects.Max(one => one.X), 0, new Dice(0));
        foreach (var one in objects)
            one.Note.note_id = one.Note.midi = settings.GetValueOrDefault("mode") switch
            {
                // Drums: notes differ only in their sound
                "1" => drawn = one.HitSound == 0 ? drawn : dice.Int(0, BoxBaseData.Lanes),
                // Keys, in columns
                "3" => (int)Math.Clamp(Math.Floor(one.X * Keys / FieldWidth) * BoxBaseData.Lanes / Math.Max(BoxBaseData.Lanes, Keys), 0, BoxBaseData.Lanes - 1),
                _ => widest <= 0 ? 0 : Math.Abs(Cell(one.X) + Cell(one.Y)) % BoxBaseData.Lanes,
            };

        int Cell(double at) => (int)Math.Floor(at * 16 / widest);
    }

    /// <summary>The default set of samples. Old files don't name one.</summary>
    string UsualSet => settings.GetValueOrDefault("sampleset", "").ToLowerInvariant() is ("soft" or "drum") and var named ? named : "normal";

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
            return $"{set}-{sound}{(point.SampleIndex > 1 ? point.SampleIndex : "")}";
        }
    }
}
