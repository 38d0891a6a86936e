using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Tests.Chart;

public class LevelDataTests
{
    const string Player = """{"mustHitSection":true,"sectionNotes":[{0}]},""";

    /// <summary>Makes a chart from rows of notes, the player's first.</summary>
    static SongChart Chart(string player, string opponent = "", int bpm = 120) =>
        Charts.Sections(Player.Replace("{0}", player) + $$"""{"sectionNotes":[{{opponent}}]}""", $"\"bpm\":{bpm}");

    [Fact]
    public void Notes_are_returned_one_by_one_once_they_are_due()
    {
        var level = Charts.Prepare(Chart("[2000,1],[1000,0]"));
        Assert.Equal(1, level.Upcoming!.start_time);
        Assert.Null(level.GetNextNote(0.9));
        Assert.Equal([1, 2], Take(level, 2));
        Assert.Empty(Take(level, 99));
    }

    [Fact]
    public void A_jump_skips_earlier_notes_and_a_jump_back_returns_them_again()
    {
        var level = Charts.Prepare(Chart("[1000],[2000],[3000],[4000]"));
        level.JumpTo(2.5);
        Assert.Equal([3], Take(level, 3));
        level.JumpTo(1);
        Assert.Equal([2, 3, 4], Take(level, 9));
    }

    static List<float> Take(LevelData level, double time)
    {
        var taken = new List<float>();
        while (level.GetNextNote(time) is { } note) taken.Add(note.start_time);
        return taken;
    }

    [Theory]
    [InlineData(false, false, "PPPP OOOO")]
    [InlineData(true, false, "POOP OOOO")]
    [InlineData(false, true, "PPPP OPPO")]
    [InlineData(true, true, "POOP OPPO")]
    public void Notes_in_columns_4_to_7_change_sides_if_the_stage_says_so(bool toOpponent, bool toPlayer, string sides)
    {
        var mapping = new NoteMappingData { isConvertPlayerToOpId4_7 = toOpponent, isConvertOpToPlayerId4_7 = toPlayer };
        var chart = Chart("[1,3],[2,4],[3,7],[4,8]", "[5,3],[6,4],[7,7],[8,8]");
        for (var play = 1; play <= 2; play++)
        {
            var level = Charts.Prepare(chart, new ChartSetup { NoteMapping = mapping, IsCombineNote = false });
            Assert.Equal(sides.Replace(" ", ""), string.Concat(level.boxes.Select(box => box.mustHitSection ? 'P' : 'O')));
        }
    }

    [Fact]
    public void The_first_matching_rule_remaps_a_note_and_rules_added_at_runtime_take_precedence()
    {
        var rules = new NoteMappingData
        {
            list =
            [
                new() { id = 0, noteType = 1, mappingId = 3 },
                new() { id = 0, mappingId = NoteMappingData.ID_FOR_ALL_NOTE, mappingTag = "bomb", mappingNoteType = -1 },
                new() { id = NoteMappingData.ID_FOR_ALL_NOTE, tag = "alt", mappingId = 2, mappingNoteType = 1 },
            ],
        };
        var chart = Chart("""[1000,0],[2000,0],[3000,1,0,"alt"],[4000,1]""");
        var level = Charts.Prepare(chart, new ChartSetup { NoteMapping = rules });
        Assert.Equal(["0 bomb skipped", "0 bomb skipped", "2  opponent", "1  player"], level.boxes.Select(Describe));
        Assert.Equal(["0  player", "0  player", "1 alt player", "1  player"], level.boxesOriginal.Select(Describe));

        level.GetNextNote(1);
        rules.listRuntime.Add(new() { id = 0, mappingId = 1, mappingNoteType = 2 });
        level.ProcessData();
        Assert.Equal(["0 bomb skipped", "1  player", "2  opponent", "1  player"], level.boxes.Select(Describe));
    }

    static string Describe(BoxBaseData box)
    {
        var side = box.mustHitSection ? "player" : "opponent";
        return $"{box.note_id} {box.note_tag} {(box.isSkip ? "skipped" : side)}";
    }

    [Theory]
    [InlineData("[10000],[10100],[10200],[10700]", "", Difficulty.normal, false, 3)]
    [InlineData("[10000],[10100],[10200],[10700]", "", Difficulty.hard, false, 4)]
    [InlineData("[10000],[10000]", "", Difficulty.easy, false, 2)]
    [InlineData("[10000]", "[10000],[10000]", Difficulty.easy, false, 2)]
    [InlineData("", "[10000],[10000],[10000]", Difficulty.easy, false, 3)]
    [InlineData("", "[10000],[10000],[10000]", Difficulty.easy, true, 2)]
    [InlineData("[10000],[10000],[10000,0,0,\"alt\"]", "", Difficulty.easy, false, 3)]
    [InlineData("[10000],[10216],[9784]", "", Difficulty.easy, false, 2)]
    [InlineData("[10000],[10217],[9783]", "", Difficulty.easy, false, 3)]
    public void Lower_difficulties_keep_only_two_of_the_notes_close_to_a_player_note(
        string player, string opponent, Difficulty difficulty, bool swapped, int left)
    {
        for (var seed = 0ul; seed < 20; seed++)
        {
            var setup = new ChartSetup { Difficulty = difficulty, SwapSides = swapped, Dice = new Dice(seed) };
            Assert.Equal(left, Charts.Prepare(Chart(player, opponent, bpm: 100), setup).boxes.Count(box => !box.isSkip));
        }
    }

    [Fact]
    public void Notes_that_are_thinned_out_all_have_the_same_chance_to_be_kept()
    {
        var dice = new Dice(5);
        var stayed = new int[4];
        for (var round = 0; round < 4000; round++)
        {
            var boxes = Charts.Prepare(Chart("[0],[0],[0],[0]"), new ChartSetup { Dice = dice }).boxes;
            for (var i = 0; i < 4; i++) stayed[i] += boxes[i].isSkip ? 0 : 1;
        }
        Assert.All(stayed, times => Assert.InRange(times, 1900, 2100));
    }

    [Fact]
    public void Where_notes_overlap_in_a_lane_the_earlier_one_is_drawn_on_top()
    {
        // At speed 6.25 notes overlap when they are closer than 0.256 s.
        var chart = Chart("[0,1],[1000,1],[1200,5],[1400,1],[2000,1]", "[1300,1]");
        var level = Charts.Prepare(chart, new ChartSetup { IsCombineNote = false });
        level.CalculateOffsetSortingOrderForEachNote(6.25f);
        Assert.Equal([0, 2, 1, 0, 0, 0], level.boxes.Select(box => box.offsetSortingOrder));
    }
}
