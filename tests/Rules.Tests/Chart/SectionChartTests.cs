namespace Hitline.Rules.Tests.Chart;

public class SectionChartTests
{
    [Theory]
    [InlineData("[12500,5,0]", 12.5f, 5, 0f, "", 5)]
    [InlineData("[1000,2,250,\"alt\",64]", 1f, 2, 0.25f, "alt", 64)]
    [InlineData("[1000,5.9,0,3]", 1f, 5, 0f, "3", 5)]
    [InlineData("[1000,-1.5,0,\"a\\\"b\"]", 1f, -1, 0f, "ab", -1)]
    [InlineData("[\"1000\",\"2\"]", 1f, 2, 0f, "", 2)]
    [InlineData("[1234.567,0,0,null]", 1234.567f / 1000, 0, 0f, "", 0)]
    [InlineData("[1000,0,-250]", 1f, 0, 0f, "", 0)]
    [InlineData("[]", 0f, 0, 0f, "", 0)]
    public void Each_row_of_a_section_is_read_as_a_note(string row, float start, int column, float length, string tag, int pitch)
    {
        var note = Assert.Single(Charts.Sections($$"""{"sectionNotes":[{{row}}]}""").Notes);
        Assert.Equal((start, column, length, tag, pitch), (note.start_time, note.note_id, note.length, note.note_tag, note.midi));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    public void A_song_may_have_no_notes(string sections) => Assert.Empty(Charts.Sections(sections).Notes);

    [Fact]
    public void Sections_set_the_side_and_companion_of_their_notes_and_the_tempo_of_the_first()
    {
        var notes = Charts.Sections("""
            {"mustHitSection":true,"gfSection":true,"changeBPM":true,"bpm":180,"sectionNotes":[[3,2,0],[4,6,0]]},
            {"changeBPM":true,"bpm":90},
            {"sectionNotes":[[1,0,0],[2,0,0]]}
            """).Notes;
        Assert.Equal([0.001f, 0.002f, 0.003f, 0.004f], notes.Select(note => note.start_time));
        Assert.Equal([false, false, true, true], notes.Select(note => note.mustHitSection));
        Assert.Equal([false, false, true, false], notes.Select(note => note.gfSection));
        Assert.Equal([90, -1, 180, -1], notes.Select(note => note.bpm));
    }

    [Theory]
    [InlineData("1.2", (1.2f - 1) * 6.25f)]
    [InlineData("1", 0f)]
    [InlineData("0", 0f)]
    [InlineData("-3", 0f)]
    [InlineData("1e30", 0f)]
    [InlineData("null", 0f)]
    public void Speed_is_read_as_a_factor_and_ignored_if_it_is_invalid(string speed, float offset) =>
        Assert.Equal(offset, Charts.Sections("""{"sectionNotes":[]}""", $"\"bpm\":100.9,\"speed\":{speed}").OffsetSpeed);

    [Fact]
    public void Tempo_changes_are_timed_by_the_lengths_of_the_sections()
    {
        var chart = Charts.Sections("""{"sectionNotes":[]},{"sectionBeats":0,"changeBPM":true,"bpm":120}""", "\"bpm\":100.9");
        Assert.Equal(100, chart.Bpm);
        Assert.Equal(
            [
                "BPMInfo: startTime = 0, endTime = 2.4, fromBpm = 0, toBpm = 100, curStepAtStartTime = 0, "
                    + "curBeatAtStartTime = 0, curStepAtEndTime = 16, curBeatAtEndTime = 4",
                "BPMInfo: startTime = 2.4, endTime = 4.4, fromBpm = 100, toBpm = 120, curStepAtStartTime = 16, "
                    + "curBeatAtStartTime = 4, curStepAtEndTime = 999999, curBeatAtEndTime = 999999",
            ], chart.Tempo.Spans.Select(span => span.ToString()));
        Assert.Equal([100, 100, 120, 120], new[] { -1, 2.39, 2.41, 99 }.Select(chart.Tempo.BpmAt));
    }

    [Fact]
    public void A_section_that_repeats_the_tempo_changes_nothing()
    {
        var chart = Charts.Sections("""{"sectionNotes":[],"changeBPM":true,"bpm":120}""");
        Assert.Empty(chart.Tempo.Spans);
        Assert.Equal(120, chart.Tempo.BpmAt(50));
    }
}
