namespace Hitline.Rules.Tests.Chart;

public class BrokenChartTests : FreshGame
{
    [Theory]
    [InlineData("", "line 1, column 1")]
    [InlineData("{\"song\":{\"notes\":[\n{\"sectionNotes\":[[1,2", "line 2")]
    [InlineData("[\"sectionNotes\"]", "song is missing")]
    [InlineData("""{"song":{"notes":{"sectionNotes":1}}}""", "song has notes")]
    [InlineData("""{"song":{"notes":[{},"sectionNotes"]}}""", "song.notes[1] isn't an object")]
    [InlineData("""{"song":{"notes":[{"sectionNotes":5}]}}""", "song.notes[0] has sectionNotes")]
    [InlineData("""{"song":{"notes":[{"sectionNotes":[[0],{}]}]}}""", "song.notes[0].sectionNotes[1] isn't a list")]
    [InlineData("""{"song":{"notes":[{"sectionNotes":[[1e999]]}]}}""", "song.notes[0].sectionNotes[0] has an invalid start time")]
    [InlineData("""{"song":{"notes":[{"sectionNotes":[[-60000]]}]}}""",
        "song.notes[0].sectionNotes[0] has an invalid start time")]
    [InlineData("""{"song":{"notes":[{"sectionNotes":[["NaN"]]}]}}""", "song.notes[0].sectionNotes[0] has an invalid start time")]
    [InlineData("""{"song":{"notes":[{"sectionNotes":[[0,0,1e30]]}]}}""", "song.notes[0].sectionNotes[0] has an invalid length")]
    [InlineData("""{"song":{"\ud800":1,"notes":[{"sectionNotes":[]}]}}""", "line 1, column 10: a text with invalid characters")]
    [InlineData("{}", "track_1 is missing")]
    [InlineData("""{"track_1":[1]}""", "track_1[0] isn't an object")]
    [InlineData("""{"track_1":[{},{"notes":1}]}""", "track_1[1] has notes")]
    [InlineData("""{"track_1":[{"notes":[[],0]}]}""", "track_1[0].notes[1] isn't a list")]
    [InlineData("""{"track_1":[{"notes":[[{},0]]}]}""", "track_1[0].notes[0][1] isn't an object")]
    public void Broken_charts_are_rejected_with_the_position_of_the_error(string text, string location) =>
        Assert.StartsWith(location, Assert.Throws<FormatException>(() => Charts.Read(text)).Message);

    [Theory]
    [InlineData(1_000_000, "it has 1000005 lists")]
    [InlineData(20_001, "it has 20001 notes")]
    public void Charts_with_too_many_notes_are_rejected(int notes, string reason) =>
        Assert.StartsWith(reason, Assert.Throws<FormatException>(() =>
            Charts.Sections($$"""{"sectionNotes":[{{string.Join(',', Enumerable.Repeat("[]", notes))}}]}""")).Message);

    [Fact]
    public void Charts_that_are_nested_too_deeply_are_rejected() =>
        Assert.Contains("depth", Assert.Throws<FormatException>(() => Charts.Read(new string('[', 1_000_000))).Message);

    [Theory]
    [InlineData("\"bpm\":0", "", 100, "test: song: 0 beats per minute isn't a valid tempo; using 100")]
    [InlineData("\"bpm\":1e12", "", 100, "test: song: 2147483647 beats")]
    [InlineData("\"bpm\":90", "\"changeBPM\":true,\"bpm\":-5,", 90, "test: song.notes[0]: -5 beats per minute")]
    [InlineData("\"bpm\":90", "\"sectionBeats\":2000000000,", 90, "test: song.notes[0]: a section can't have 2000000000 beats")]
    public void Invalid_tempos_and_beat_counts_are_replaced_and_reported_once(string song, string section, int bpm, string report)
    {
        var chart = Charts.Sections($$"""{{{section}}"sectionNotes":[[0,0,-1],[0,0,-1]]}""", song);
        Assert.Equal(bpm, chart.Tempo.BpmAt(1));
        Assert.StartsWith(report, Assert.Single(Complaints));
        Assert.EndsWith("(and 2 more faults)", Complaints[0]);
    }
}
