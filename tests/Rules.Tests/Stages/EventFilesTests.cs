using Hitline.Base;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Stages;

public sealed class EventFilesTests
{
    [Theory]
    [InlineData(false, "1.5 -1 N no, 3 2 null yes")]
    [InlineData(true, "1.5 -1 N-A-B no, 3 2 -- yes")]
    public void Events_stand_among_the_notes_of_a_chart(bool joinsValues, string wanted)
    {
        var file = Json.Parse("""
            {"song":{"notes":[{"mustHitSection":false,"sectionNotes":[[1500,-1,"N","A","B"]]}, {}, {"mustHitSection":true,"sectionNotes":[[3000,2]]}]}}
            """);
        Assert.Equal(wanted, Describe(EventFiles.FromChart(file, joinsValues)));
    }

    [Fact]
    public void Or_in_groups_of_one_time()
    {
        var file = Json.Parse("""{"song":{"events":[[2500,[["N","A","B"],["M","A","B","C"]]],[0],[1000,[["O"]]]]}}""");
        var events = EventFiles.FromEvents(file).ToList();
        Assert.Equal("2.5 -1 N-A-B yes, 2.5 -1 M-A-B yes, 1 -1 O-- yes", Describe(events));
        Assert.Equal(["", "\"C\"", ""], events.Select(found => found.EventData3));
    }

    [Fact]
    public void Both_may_stand_beside_the_name_of_the_song()
    {
        var file = Json.Parse("""{"song":"Tide","notes":[{"sectionNotes":[[1500,-1,"N"]]}],"events":[[2500,[["M"]]]]}""");
        Assert.Equal("1.5 -1 N no, 2.5 -1 M-- yes", Describe([.. EventFiles.FromChart(file, joinsValues: false), .. EventFiles.FromEvents(file)]));
    }

    [Fact]
    public void Names_keep_every_letter()
    {
        const string name = "Don't <stop> & 歌う";
        Assert.Equal(name, EventFiles.FromChart(Json.Parse($$"""{"song":{"notes":[{"sectionNotes":[[0,-1,"{{name}}"]]}]} }"""), joinsValues: false).Single().Tag);
        Assert.Equal($"\"{name}\"", EventFiles.FromEvents(Json.Parse($$"""{"song":{"events":[[0,[["N","A","B","{{name}}"]]]]} }""")).Single().EventData3);
    }

    static string Describe(IEnumerable<NoteEventData> events) =>
        string.Join(", ", events.Select(found => FormattableString.Invariant($"{found.StartTime} {found.Id} {found.Tag} {(found.MustHitSection ? "yes" : "no")}")));
}
