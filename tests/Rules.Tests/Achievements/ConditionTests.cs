using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using static Hitline.Rules.Config.CompareMode;

namespace Hitline.Rules.Tests.Achievements;

public sealed class ConditionTests : FreshGame
{
    const string Met = "<color=#BFF0B4>", Open = "<color=#FF6A45>";

    public ConditionTests() => LevelController.ins.Load();

    static readonly PlayResult play = new()
    {
        score = 640, perfectCount = 100, goodCount = 7, coolCount = 3, missCount = 2, accuracy = 93.5f, topPercent = 10,
        difficulty = Difficulty.hard, gameMode = GameMode.StoryMode, songId = "wingbeat", week = 2, weekId = "w2",
        date = new(2026, 7, 10, 22, 30, 0),
    };

    static BaseAchievementFilter Counting<T>(params BaseAchievementFilter[] targets) where T : BaseCountableFilter, new() =>
        new T { achievementId = "a", count = 3, targets = [.. targets] };

    /// <summary>
    /// Each condition, whether the result above meets it, whether it can no longer be met, and its description.
    /// </summary>
    public static TheoryData<BaseAchievementFilter, bool, bool, string> Conditions => new()
    {
        { new ScoreFilter { score = 640, compareModes = MORE_THAN }, false, false, Open + "More than 640 points: 640</color>" },
        { new ScoreFilter { score = 640, compareModes = EQUALS }, true, false, Met + "Exactly 640 points: 640</color>" },
        {
            new ScoreFilter { score = 1640, compareModes = MORE_THAN }, false, false,
            Open + "More than 1,640 points: 640</color>"
        },
        { new PerfectFilter { perfect = 99, compareModes = MORE_THAN }, true, false, Met + "More than 99 Perfects: 100</color>" },
        { new GoodFilter { good = 8 }, true, false, Met + "Fewer than 8 Goods: 7</color>" },
        { new CoolFilter { cool = 2, compareModes = EQUALS }, false, true, Open + "Exactly 2 Cools: 3</color>" },
        { new MissFilter { compareModes = EQUALS }, false, true, Open + "No misses: 2</color>" },
        { MissFilter.UnlimitMissFilter, true, false, Met + "Fewer than 2,147,483,647 misses: 2</color>" },
        { new AccuracyFilter { accuracy = 93.5f }, false, false, Open + "Fewer than 93.5% accuracy: 93.5%</color>" },
        { new TopPercentFilter { rating = 10 }, false, false, Open + "Top 10% of players</color>" },
        { new TopPercentFilter { rating = 10.5f }, true, false, Met + "Top 10.5% of players</color>" },
        { new MaxTopPercentFilter(), false, false, Open + "Top 1% of players</color>" },
        { new DifficultyModeFilter { difficultMode = Difficulty.hard }, true, false, "" },
        { new LimitLaneFilter { limitLane = 1 }, false, false, Open + "Use only 1 lanes</color>" },
        { new GameModeFilter { gameMode = GameMode.StoryMode }, true, false, "" },
        { new GameModeFilter { gameMode = GameMode.StoryMode, playedInMode = false }, false, false, "" },
        { new PlayAtDayOfWeekFilter { dayOfWeek = DayOfWeek.Friday, fromHour = 22, toHour = 22 }, true, false, "" },
        { new PlayAtDayOfWeekFilter { dayOfWeek = DayOfWeek.Friday, fromHour = 22.5f, toHour = 23 }, false, false, "" },
        { new PlayAtDayOfWeekFilter { dayOfWeek = DayOfWeek.Saturday, toHour = 23 }, false, false, "" },
        { new SongFilter { targetSpecificSong = true, songId = "wingbeat" }, true, false, "" },
        { new SongFilter { targetSpecificSong = true, songId = "gone" }, false, false, "" },
        { new SongFilter { songIndex = 5 }, true, false, "" },
        { new WeekFilter { week = 2 }, true, false, "" },
        { new WeekFilter { useWeekId = true, weekId = "W2" }, false, false, "" },
        { new ActionEventFilter(), false, false, "" },
        { new CombinedFilter(), true, false, "" },
        {
            new CombinedFilter
            {
                filters = [new MissFilter { totalMiss = 2 }, new DifficultyModeFilter(), new GoodFilter { good = 8 }],
            },
            false, true, Open + "Fewer than 2 misses: 2</color>\n" + Met + "Fewer than 8 Goods: 7</color>"
        },
        { new OrFilter(), false, true, "" },
        {
            new OrFilter
            {
                orCollection = [new() { filters = [new MissFilter()] }, new() { filters = [new WeekFilter { week = 2 }] }],
            },
            true, false, Open + "No misses: 2</color>"
        },
        { new MultipleFilter(), false, false, "" },
        { new MultipleFilter { targets = [new WeekFilter { week = 2 }, new WeekFilter { week = 3 }] }, false, false, "" },
        {
            new MultipleFilter
            {
                ConditionMode = ConditionMode.OR, targets = [new WeekFilter { week = 3 }, new WeekFilter { week = 2 }],
            },
            true, false, ""
        },
        { Counting<VolatineCountableFilter>(), false, false, "" },
    };

    [Theory]
    [MemberData(nameof(Conditions), DisableDiscoveryEnumeration = true)]
    public void Conditions_know_whether_a_run_meets_them_and_whether_it_still_can(
        BaseAchievementFilter filter, bool isMet, bool isBroken, string line)
    {
        var context = new PlayResultContext(play);
        Assert.Equal((isMet, isBroken, line), (filter.Check(context), filter.IsBroken(play), filter.DescribeContext(context)));
        Assert.False(filter is not CombinedFilter { filters.Count: 0 } && filter.Check(new ActionEventContext("other")));
    }

    [Fact]
    public void Two_player_matches_meet_no_rank_condition_and_events_match_by_exact_name()
    {
        Assert.False(new MaxTopPercentFilter().Check(new PlayResultContext(new TwoRumblerPlayResult { topPercent = 1 })));
        Assert.True(new ActionEventFilter { eventId = "met" }.Check(new ActionEventContext("met")));
        Assert.False(new ActionEventFilter { eventId = "met" }.Check(new ActionEventContext("Met")));
    }

    [Fact]
    public void Conditions_are_described_in_the_players_language()
    {
        var filter = new CombinedFilter
        {
            filters =
            [
                new MissFilter { compareModes = EQUALS }, new MissFilter { totalMiss = 3 },
                new DifficultyModeFilter { difficultMode = Difficulty.hard },
                new PlayAtDayOfWeekFilter { dayOfWeek = DayOfWeek.Saturday, fromHour = 8.5f, toHour = 23 },
                new SongFilter { songIndex = 1 }, new StoryModeWeekFilter { weekFilter = new() { week = 3 } },
                new GameModeFilter { gameMode = GameMode.FreePlayNoteUp },
            ],
        };
        Assert.Equal("No misses & Fewer than 3 misses & Play on hard"
            + " & Play between 8.5 and 23 o’clock (Saturday) & Play “Pay the Crow”"
            + " & Play in the 3rd week of the story, and clear it & Finish a song in <color=#BFF0B4>Rising notes</color>",
            filter.Description);
        SettingController.SetLanguage("de");
        Assert.Contains("Spiele zwischen 8.5 und 23 Uhr (Samstag)", filter.Description);
    }

    [Theory]
    [InlineData(EQUALS, "001000")]
    [InlineData(MORE_THAN, "000111")]
    [InlineData(LESS_THAN, "110000")]
    public void Counting_conditions_compare_the_number_of_matching_runs(CompareMode mode, string met)
    {
        var week = new WeekFilter { week = 2 };
        foreach (var filter in new[] { Counting<VolatineCountableFilter>(week), Counting<NoneVolatineCountableFilter>(week) })
        {
            ((BaseCountableFilter)filter).compareModes = mode;
            Assert.False(filter.Check(new PlayResultContext(new()))); // belongs to another week
            Assert.Equal(met, string.Concat(met.Select(_ => filter.Check(new PlayResultContext(play)) ? 1 : 0)));
            Assert.Equal(new(6, 3), filter.Progress);
        }
        Assert.Equal(6, PlayerDataStore.AchievementCounter("a"));
    }

    [Fact]
    public void A_week_condition_is_met_once_every_song_of_the_week_has_met_it()
    {
        var filter = new StoryModeWeekFilter
        {
            weekFilter = new() { useWeekId = true, weekId = "w2" }, missFilter = new() { totalMiss = 10 },
        };
        Assert.False(Sing("round-the-wick", 10));
        Assert.False(Sing("wingbeat", 0));
        Assert.False(Sing("round-the-wick", 9, mode: GameMode.FreePlay));
        Assert.False(Sing("wingbeat", 0));
        Assert.False(Sing("round-the-wick", 9));
        Assert.False(Sing("wingbeat", 0, isTry: true));
        var songs = LevelController.ins.songData.listSong.ConvertAll(song => new Song(song) { week = song.week + 1 });
        LevelController.ins.PrepareListSong(new() { listSong = [new() { id = "new", weekId = "new", week = 0 }, .. songs] });
        Assert.True(Sing("wingbeat", 0));

        bool Sing(string song, int misses, GameMode mode = GameMode.StoryMode, bool isTry = false)
        {
            var result = new PlayResult
            {
                songId = song, missCount = misses, gameMode = mode, isTryWeek = isTry,
                week = LevelController.ins.GetSong(song)!.week, weekId = "w2", isClearWeek = song == "wingbeat",
            };
            return filter.Check(new PlayResultContext(result));
        }
    }

    [Fact]
    public void Conditions_take_names_and_icons_from_their_song_or_week()
    {
        var song = Counting<VolatineCountableFilter>(
            new SongFilter { songIndex = 1 }, new GameModeFilter { gameMode = GameMode.TwoRumbler });
        Assert.Equal($"Pay the Crow by The Toll Crow, {Met}Two players</color>, 0",
            song.ReplaceKeywords("~songName~ by ~singer~, ~mode~, ~week~"));
        Assert.Equal("~songName~ by The Ferry Crab", new WeekFilter { week = 3 }.ReplaceKeywords("~songName~ by ~singer~"));
        Assert.Equal(("portraits/corvan", null), (song.Icon, new WeekFilter { week = 9 }.Icon));

        var gone = new SongFilter { targetSpecificSong = true, songId = "wingbeat" };
        // A server's catalogue may lack a song
        var others = LevelController.ins.songData.listSong.FindAll(song => song.id != gone.songId);
        LevelController.ins.PrepareListSong(new() { listSong = others });
        Assert.Equal((null, "Wingbeat by The Lantern Moth"), (gone.GetSong(), gone.ReplaceKeywords("~songName~ by ~singer~")));
    }
}
