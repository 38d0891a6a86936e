using Hitline.Base;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Stages;

public sealed class EventFilesTests
{
    [Theory]
    [InlineData(false, "1.5 -1 N no, 3 2 null yes")]
    [InlineData(true, "1.5 -1 N-A-B no, 3 2 -- yes")]
    public void Events_among_the_notes_of_a_chart_are_read(bool joinsValues, string wanted)
    {
        var file = Json.Parse("""
            {"song":{"notes":[
              {"mustHitSection":false,"sectionNotes":[[1500,-1,"N","A","B"]]}, {},
              {"mustHitSection":true,"sectionNotes":[[3000,2]]}]}}
            """);
        Assert.Equal(wanted, Describe(EventFiles.FromChart(file, joinsValues)));
    }

    [Fact]
    public void Events_grouped_by_time_are_read()
    {
        var file = Json.Parse("""{"song":{"events":[[2500,[["N","A","B"],["M","A","B","C"]]],[0],[1000,[["O"]]]]}}""");
        var events = EventFiles.FromEvents(file).ToList();
        Assert.Equal("2.5 -1 N-A-B yes, 2.5 -1 M-A-B yes, 1 -1 O-- yes", Describe(events));
        Assert.Equal(["", "\"C\"", ""], events.Select(found => found.EventData3));
    }

    [Fact]
    public void Events_are_also_found_at_the_top_level_beside_the_song_name()
    {
        var file = Json.Parse("""{"song":"Tide","notes":[{"sectionNotes":[[1500,-1,"N"]]}],"events":[[2500,[["M"]]]]}""");
        Assert.Equal("1.5 -1 N no, 2.5 -1 M-- yes",
            Describe([.. EventFiles.FromChart(file, joinsValues: false), .. EventFiles.FromEvents(file)]));
    }

    [Fact]
    public void Event_names_keep_special_characters()
    {
        const string name = "Don't <stop> & 歌う";
        var chart = Json.Parse($$"""{"song":{"notes":[{"sectionNotes":[[0,-1,"{{name}}"]]}]} }""");
        Assert.Equal(name, EventFiles.FromChart(chart, joinsValues: false).Single().Tag);
        var events = Json.Parse($$"""{"song":{"events":[[0,[["N","A","B","{{name}}"]]]]} }""");
        Assert.Equal($"\"{name}\"", EventFiles.FromEvents(events).Single().EventData3);
    }

    static string Describe(IEnumerable<NoteEventData> events) =>
        string.Join(", ", events.Select(found => FormattableString.Invariant(
            $"{found.StartTime} {found.Id} {found.Tag} {(found.MustHitSection ? "yes" : "no")}")));
}
