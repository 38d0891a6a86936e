using System.Text;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Tests.Chart;

public class ImportedChartTests : FreshGame
{
    const string Tempo = "0,500,4,1,0,100,1,0";

    static ImportedChart Read(string text) => ImportedChart.Read("test", Encoding.UTF8.GetBytes(text));

    static ImportedChart Osu(string objects, string points = Tempo, string settings = "SliderMultiplier:1.4") => Read($"""
        osu file format v14
        [Difficulty]
        {settings}
        [TimingPoints]
        {points}
        [HitObjects]
        {objects}
        """);

    [Theory]
    [InlineData("64,0,1000,1,0", 1, 0)]
    [InlineData("64,0,1000.5,5,0,0:0:0:0:", 1.0005f, 0)]
    [InlineData("64,0,1000,2,0,L|200:0,1,140", 1, 0.5f)]
    [InlineData("64,0,1000,2,0,L|200:0,2,140.000000000001", 1, 1)]
    [InlineData("64,0,3000,2,0,L|200:0,1,140", 3, 0.25f)] // sliders are twice as fast here
    [InlineData("64,0,5000,2,0,L|200:0,1,140", 5, 0.5f)] // a new tempo resets the speed of sliders
    [InlineData("256,192,1000,12,0,3000", 1, 2)]
    [InlineData("64,0,1000,128,0,1600:0:0:0:0:", 1, 0.6f)]
    public void Each_kind_of_hit_object_becomes_a_player_note(string line, float start, float length)
    {
        var note = Assert.Single(Osu(line, Tempo + "\n2000,-50,4,1,0,100,0,0\n4000,500,4,1,0,100,1,0").Chart.Notes);
        Assert.Equal((start, length, true), (note.start_time, MathF.Round(note.length, 4), note.mustHitSection));
    }

    [Fact]
    public void Broken_lines_are_reported_and_the_rest_is_imported()
    {
        var chart = Osu("x,0,1000,1,0\n64,0,1500,1,0\n64,0\n64,0,2000,64,0\n64,0,1e300,1,0\n64,0,2500,8,0,2000",
            "0,0\n" + Tempo, "Title:One: Two\nno setting");
        Assert.Equal([1.5f, 2.5f], chart.Chart.Notes.Select(note => note.start_time));
        Assert.Equal(("One: Two", 120), (chart.Title, chart.Chart.Bpm));
        Assert.Equal([
            "line 4 isn't a valid setting: it has no ':'", "line 6 has a beat length of 0",
            "line 9 has no valid x: 'x'", "line 11 has no valid time", "line 12 has an object of unknown type 64",
            "line 13 has no valid time: '1e300'",
            "line 14: the length is negative; the note becomes a tap",
        ], chart.Faults);
        Assert.Equal(chart.Faults.Select(fault => "test: " + fault), Complaints);
        Complaints.Clear();
    }

    [Theory]
    [InlineData("osu file format v14\n[HitObjects]\n1,2,3", "it has no readable notes")]
    [InlineData("""{"objects":"[{}]"}""", "it has no readable notes")]
    [InlineData("""{"objects":"5"}""", "objects isn't a list")]
    [InlineData("""{"objects":"[{"}""", "line 1")]
    [InlineData("ID3\u0004", "it isn't a chart; use")]
    public void Files_without_any_notes_are_rejected(string text, string fault) =>
        Assert.StartsWith(fault, Assert.Throws<FormatException>(() => Read(text)).Message);

    [Theory]
    [InlineData("0", "0,100,0,1,0|250,100,500,1,0|500,400,900,1,0", "3,3,0")]
    [InlineData("0", "0,0,0,1,0|0,9,0,1,0|0,9,500,1,0", "0,1,0")] // two notes at once need two lanes
    [InlineData("3", "64,0,0,1,0|192,0,0,1,0|320,0,0,1,0|448,0,0,1,0", "0,1,2,3")]
    // Seven keys, four lanes
    [InlineData("3", "30,0,0,1,0|100,0,0,1,0|170,0,0,1,0|240,0,0,1,0|310,0,0,1,0|380,0,0,1,0|450,0,0,1,0", "0,1,2,3")]
    [InlineData("1", "9,9,0,1,0|9,9,500,1,0", "0,0")]
    public void Lanes_follow_from_the_position_of_the_hit_objects(string mode, string objects, string lanes)
    {
        var chart = Osu(objects.Replace('|', '\n'), settings: "Mode:" + mode).Chart;
        Assert.Equal(lanes, string.Join(',', chart.Notes.Select(note => note.note_id)));
    }

    [Fact]
    public void Each_tempo_starts_on_time_and_on_a_beat()
    {
        // 120 bpm from 0.7 s on, 90 from 8.7 s on, and a line that isn't a tempo
        const string points =
            "700,500,4,1,0,100,1,0\n5000,-50,4,1,0,100,0,0\n8700,666.666666,4,1,0,100,1,0\n9000,-1,4,1,0,100,1,0";
        var tempo = Osu("64,0,1000,1,0", points).Chart.Tempo;
        Assert.Equal([120, 90], [tempo.BpmAt(0.71), tempo.BpmAt(8.75)]);
        Assert.Equal([0.7, 8.7], tempo.Spans.Where(span => span.startTime > 0).Select(span => Math.Round(span.startTime, 2)));
        Assert.Equal(["test: line 8: -60000 beats per minute isn't a valid tempo; keeping the previous one"], Complaints);
        Complaints.Clear();
    }

    [Theory]
    [InlineData(147.5, 0)]
    [InlineData(147.5, -1310)]
    [InlineData(93.3, 40_000)]
    public void Beats_stay_in_sync_with_the_music_until_the_end(double bpm, double marked)
    {
        var tempo = Osu("64,0,170000,1,0", FormattableString.Invariant($"{marked},{60_000 / bpm},4,1,0,100,1,0")).Chart.Tempo;
        var first = marked / 1000 * bpm / 60 % 1;
        for (var beat = 1; tempo.TimeOfBeat(beat) < 170; beat++)
            Assert.Equal(0, Math.IEEERemainder(tempo.TimeOfBeat(beat) * bpm / 60 - first, 1), 0.1);
    }

    [Fact]
    public void After_several_tempo_changes_within_a_beat_the_last_tempo_applies()
    {
        var tempo = Osu("64,0,60000,1,0", "200,500,4,1,0,100,1,0\n450,100,4,1,0,100,1,0\n600,500,4,1,0,100,1,0").Chart.Tempo;
        Assert.Equal(120, tempo.BpmAt(30));
    }

    [Theory]
    [InlineData(4, "64,192,448", "0,1,3")] // the third column is never used
    [InlineData(7, "36,109,182,256,329,402,475", "0,0,1,1,2,2,3")]
    public void Key_columns_are_mapped_to_lanes_by_the_number_of_keys(int keys, string columns, string lanes)
    {
        var objects = columns.Split(',').Select((x, i) => $"{x},192,{i * 500},1,0");
        var chart = Osu(string.Join('\n', objects), settings: $"Mode:3\nCircleSize:{keys}").Chart;
        Assert.Equal(lanes, string.Join(',', chart.Notes.Select(note => note.note_id)));
    }

    [Fact]
    public void Fast_notes_in_neighbouring_key_columns_get_different_lanes()
    {
        var stairs = Enumerable.Range(0, 60).Select(i => $"{36 + 73 * Math.Abs(i % 12 - 6)},0,{i * 83},1,0");
        var notes = Osu(string.Join('\n', stairs), settings: "Mode:3\nCircleSize:7").Chart.Notes;
        Assert.Equal(60, notes.Count);
        Assert.All(notes.GroupBy(note => note.note_id).SelectMany(lane => lane.Zip(lane.Skip(1))),
            pair => Assert.True(pair.Second.start_time - pair.First.start_time > 0.15));
    }

    [Fact]
    public void Notes_that_find_no_free_lane_are_left_out_and_reported()
    {
        var chart = Osu("36,0,0,1,0\n109,0,0,1,0\n182,0,0,1,0\n256,0,0,1,0\n329,0,0,1,0\n402,0,0,1,0",
            settings: "Mode:3\nCircleSize:7");
        Assert.Equal((4, "song: 2 of 6 notes are dropped, as none of the 4 lanes is free at their time"),
            (chart.Chart.Notes.Count, Assert.Single(chart.Faults)));
        Complaints.Clear();
    }

    [Theory]
    [InlineData("SampleSet:Drum", "drum")]
    [InlineData("SampleSet: None", "normal")]
    public void Hit_sounds_come_from_the_sample_set_that_applies_at_their_time(string settings, string usual)
    {
        var chart = Osu("64,0,100,1,8\n64,0,500,1,8\n64,0,1000,128,8,2000",
            "0,500,4,0,0,100,1,0\n500,-100,4,1,0,100,0,0\n1000,-100,4,2,2,100,0,0\n2000,-100,4,3,0,100,0,0", settings);
        Assert.Equal([$"{usual}-hitclap", "normal-hitclap", "soft-hitclap2", "drum-hitclap"],
            chart.HitSounds.Select(sound => sound.Sample));
    }

    [Theory]
    [InlineData("osu file format v14\n[Metadata]\nTitle:Été\n[HitObjects]\n64,0,1000,1,0")]
    [InlineData("""{"title":"Été","objects":"[{\"type\":\"Hit\",\"start\":\"1500\",\"location\":98}]"}""")]
    public void Beatmaps_saved_as_UTF16_can_be_read(string text)
    {
        var chart = ImportedChart.Read("test", (byte[])[.. Encoding.Unicode.Preamble, .. Encoding.Unicode.GetBytes(text)]);
        Assert.Equal(("Été", 1), (chart.Title, chart.Chart.Notes.Count));
        Complaints.Clear();
    }

    [Fact]
    public void JSON_beatmaps_with_their_notes_in_a_string_can_be_read()
    {
        var chart = Read("""
            {"title":"Tide","songPath":"tide.ogg","overallDifficulty":"4.5","objects":
             "[{\"type\":\"Hit\",\"start\":\"1500\",\"location\":98},{\"type\":\"Hold\",\"start\":2000,\"end\":2500,\"length\":500,\"location\":103},{\"type\":\"hit\",\"start\":1,\"location\":97}]"}
            """);
        Assert.Equal([(1.5f, 1, 0f), (2f, 2, 0.5f)],
            chart.Chart.Notes.Select(note => (note.start_time, note.note_id, note.length)));
        Assert.Equal(("Tide", "tide.ogg"), (chart.Title, chart.Music));
        Assert.Equal(["objects: entry 3 has no valid length", "song: 0 beats per minute isn't a valid tempo; using 100"],
            chart.Faults);
        Complaints.Clear();
    }

    [Fact]
    public void Sections_are_also_found_at_the_top_level_beside_the_song_name()
    {
        var chart = Read("""
            {"song":"Tide","notes":[{"lengthInSteps":16,"bpm":90,"mustHitSection":true,"sectionNotes":[[1000,2,0]]}]}
            """);
        Assert.Equal((90, 2, true), (chart.Chart.Bpm, Assert.Single(chart.Chart.Notes).note_id, chart.IsNative));
    }
}
