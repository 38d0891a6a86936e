using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Challenges;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using Hitline.Rules.Tests.Play;
using Hitline.Tests;

namespace Hitline.Rules.Tests.Challenges;

/// <summary>Tests how a challenge's goal is watched during a song.</summary>
public sealed class GoalWatchTests : FreshGame
{
    readonly List<string> heard = [];

    public GoalWatchTests()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
        LevelController.ins.Load();
        LevelController.ins.StartGame(GameMode.Challenge, "pay-the-crow", isTryWeek: false);
        GameActivityCenter.Instance.Register(new Listener(heard));
    }

    [ActivityTypes(typeof(FinishedGameActivity), typeof(LostGameActivity))]
    sealed class Listener(List<string> heard) : ActivityHandler
    {
        public string Id => "listener";
        public void Handle(GameActivity activity) => heard.Add(activity.GetType().Name);
    }

    static ChallengeAchievement Goal(params BaseAchievementFilter[] filters) => new()
    {
        id = "goal", title = "Sing “~songName~”", filters = [.. filters], Stop = new() { id = "stop" },
        songFilter = new() { targetSpecificSong = true, songId = "pay-the-crow" },
    };

    static GoalWatch Watch(TestRun test, ChallengeAchievement goal)
    {
        var watch = new GoalWatch(RunSetup.Of(LevelController.ins.Choice), test.Run, goal);
        test.React = _ => watch.Check();
        return watch;
    }

    /// <summary>Stores a result, then returns what was stored and which activities were reported.</summary>
    string Outcome(GoalWatch watch, ChallengeAchievement goal, RunResult result)
    {
        watch.Save(result);
        GameActivityCenter.Instance.Step();
        var outcome = DataTransaction.Instance;
        return $"{outcome.gameResult} {outcome.coinBonus} {goal.IsPassed} {string.Join(' ', heard)}";
    }

    [Fact]
    public void A_run_stops_as_soon_as_its_goal_can_no_longer_be_reached()
    {
        var (test, goal) = (new TestRun("1:0 2:0 2:1 3:0 op3:1", health: new(4)), Goal(new MissFilter { totalMiss = 2 }));
        var watch = Watch(test, goal);
        test.Run.Advance(60);
        // The second miss would also have taken the last health, and there is a third one at the same moment
        Assert.Equal(("Missed Missed Died", true, 2), (test.Story, watch.IsBroken, test.Run.Tally.Misses));
        Assert.Equal("CHALLENGE_BROKEN 0 False ", Outcome(watch, goal, RunResult.CHALLENGE_BROKEN));
    }

    [Fact]
    public void A_landing_that_breaks_the_goal_stops_the_run_at_once()
    {
        var road = new StoneHopCourse(TestRun.Level("1:0 2:1 3:2"), StoneHopCourse.DefaultSpeed, new Dice(1));
        var test = new TestRun("", course: road);
        var watch = Watch(test, Goal(new GoodFilter { good = 1 }));
        test.Run.Handle(new(0, -1, LaneTouchPhase.Up, Side.Player, (float)road.Platforms[1].XAt(1) + 0.6f));
        test.Run.Advance(60);
        Assert.Equal((true, 1, 1), (watch.IsBroken, test.Run.Now, test.Run.Tally.Good));
    }

    [Theory]
    // The goal is reached: a challenge pays its usual coins
    [InlineData(0, RunResult.WIN, "WIN 10 True FinishedGameActivity")]
    // The song is won, but not the goal
    [InlineData(5, RunResult.WIN, "LOSE 0 False FinishedGameActivity")]
    [InlineData(0, RunResult.LOSE, "LOSE 0 False LostGameActivity")]
    public void A_challenge_is_won_only_if_its_goal_is_reached(int perfect, RunResult result, string outcome)
    {
        var test = new TestRun("1:0");
        var goal = Goal(new PerfectFilter { perfect = perfect, compareModes = CompareMode.MORE_THAN });
        var watch = Watch(test, goal);
        test.Tap(1, 0);
        Assert.Equal(outcome, Outcome(watch, goal, result));
    }

    [Fact]
    public void A_challenge_with_a_faulty_condition_is_lost_but_its_song_counts_as_finished()
    {
        // This condition can't count inside a combined one
        var goal = Goal(new CombinedFilter { filters = [new NoneVolatineCountableFilter()] });
        Assert.Equal("LOSE 0 False FinishedGameActivity", Outcome(Watch(new("1:0"), goal), goal, RunResult.WIN));
        Assert.Contains("The conditions of goal can't be checked", Assert.Single(Complaints));
    }

    [Fact]
    public void A_challenge_skipped_by_an_ad_can_still_be_passed()
    {
        var goal = Goal();
        Assert.Equal((false, false), (goal.IsPassed, goal.IsPassedByAd));
        goal.MarkPassed(byAd: true);
        Assert.Equal((true, true, 1),
            (goal.IsPassed, goal.IsPassedByAd, Prefs.GetInt("ChallengeStorage_GetOverByAds_stop_goal", 0)));
        goal.MarkPassed();
        Assert.Equal((true, false, 1),
            (goal.IsPassed, goal.IsPassedByAd, Prefs.GetInt("ChallengeStorage_GetOver_stop_goal", 0)));
        Assert.False(new ChallengeStop().IsPassed);
        PlayerDataStore.AreAllChallengesPassed.Value = true;
        Assert.True(new ChallengeStop().IsPassed);
    }

    [Fact]
    public void A_challenge_can_be_shown_even_if_its_song_no_longer_exists()
    {
        var goal = Goal(new MissFilter { totalMiss = 10 }, new LimitLaneFilter { limitLane = 3 });
        Assert.Equal("Sing “Pay the Crow”", goal.Title);
        goal.songFilter.songId = "gone";
        Assert.Equal((null, "Sing “~songName~”", 2), (goal.Song, goal.Title, goal.Description.Split('\n').Length));
        Assert.Equal("<color=#BFF0B4>Fewer than 10 misses: 0</color>\n<color=#BFF0B4>Use only 3 lanes</color>",
            goal.DescribeResult(new()));
    }

    [Fact]
    public void Watching_a_goal_allocates_nothing_until_its_description_changes()
    {
        var miss = new MissFilter { totalMiss = 10 };
        var either = new OrFilter { orCollection = [new() { filters = [miss] }] };
        var goal = Goal(miss, new CombinedFilter { filters = [miss] }, either);
        var watch = new GoalWatch(new(new(new()), new()), new TestRun("1:0").Run, goal);
        var play = new PlayResult();
        var reading = goal.ResultHash(play);
        Assert.Equal(0, Allocations.Least(() =>
        {
            watch.Check();
            play.perfectCount++;
            Assert.True(goal.ResultHash(play) == reading);
        }));
        play.missCount++;
        Assert.NotEqual(reading, goal.ResultHash(play));
    }
}
