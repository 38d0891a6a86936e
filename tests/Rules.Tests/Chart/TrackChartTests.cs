using Hitline.Rules.Chart;

namespace Hitline.Rules.Tests.Chart;

public class TrackChartTests
{
    const string Long = """
        {"bpm":120,"min_length":2,"num_note":10,"speed_offset":0.5,"track_1":[{"notes":[[
          {"note_id":5,"mustHitSection":true,"note_tag":"a1","length":0.5,"start_time":1e1,"bpm":150,"midi":61}]]}]}
        """;
    const string Short = """
        {"bpm":120,"c1":2,"e1":10,"speed_offset":0.5,"g1":[{"o1":[[
          {"h1":5,"f1":true,"q1":"a1","n1":0.5,"b1":1e1,"bpm":150,"midi":61}]]}]}
        """;

    [Theory]
    [InlineData(Long)]
    [InlineData(Short)]
    public void Charts_can_use_long_or_short_keys(string text)
    {
        var chart = Charts.Read(text);
        Assert.Equal((120, 2, 10, 0.5f), (chart.Bpm, chart.MinLength, chart.NumNote, chart.OffsetSpeed));
        var note = Assert.Single(chart.Notes);
        Assert.Equal((5, true, "a1", 0.5f), (note.note_id, note.mustHitSection, note.note_tag, note.length));
        Assert.Equal((10f, 150, 61, false), (note.start_time, note.bpm, note.midi, note.gfSection));
    }

    [Theory]
    [InlineData("0", true)]
    [InlineData("\"False\"", false)]
    [InlineData("\"TRUE\"", true)]
    [InlineData("null", false)]
    public void Notes_belong_to_the_opponent_only_if_mustHitSection_is_false_or_missing(string value, bool mustHit)
    {
        var note = Assert.Single(Charts.Track($$"""{"mustHitSection":{{value}},"note_id":3}""").Notes);
        Assert.Equal((mustHit, -1, 0, ""), (note.mustHitSection, note.bpm, note.midi, note.note_tag));
    }

    [Fact]
    public void A_note_with_a_bpm_changes_the_tempo_from_there_on()
    {
        var chart = Charts.Track("""{"start_time":8,"bpm":100},{"start_time":4,"bpm":150},{"start_time":5,"bpm":0}""");
        Assert.Equal(
            [(0f, 4f, 120, 150), (4f, 8f, 150, 100), (8f, 999999f, 100, 100)],
            chart.Tempo.Spans.Select(span => (span.startTime, span.endTime, span.fromBpm, span.toBpm)));
        Assert.Equal(
            [(0, 32, 0, 8), (32, 72, 8, 18), (72, 999999, 18, 999999)],
            chart.Tempo.Spans.Select(span =>
                (span.curStepAtStartTime, span.curStepAtEndTime, span.curBeatAtStartTime, span.curBeatAtEndTime)));
        Assert.Equal([120, 120, 150, 100], new[] { 0, 3.9, 4, 9 }.Select(chart.Tempo.BpmAt));
    }

    [Theory]
    [InlineData("""{"start_time":30,"bpm":150}""", 2, 46)]
    [InlineData("""{"start_time":4,"bpm":150},{"start_time":8,"bpm":100}""", 2, 57.2)]
    // Eight beats each, but for a rounded time
    [InlineData("""{"start_time":4,"bpm":110},{"start_time":8.3636,"bpm":100}""", 2, 58.764)]
    public void Beats_are_timed_correctly_before_and_after_a_tempo_change(string notes, double fourth, double hundredth)
    {
        var tempo = Charts.Track(notes).Tempo;
        Assert.Equal((fourth, hundredth), (tempo.TimeOfBeat(4), Math.Round(tempo.TimeOfBeat(100), 3)));
    }

    [Fact]
    public void A_missing_note_count_is_calculated_and_a_speed_offset_that_stops_notes_is_ignored()
    {
        var chart = Charts.Track("{},{}", "\"bpm\":120,\"speed_offset\":-6.25");
        Assert.Equal((2, 0f), (chart.NumNote, chart.OffsetSpeed));
        Assert.Equal(BPMInfo.OpenEnd, Charts.Track("""{"bpm":150}""").Tempo.Spans[^1].endTime);
    }
}
