using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using static Hitline.Rules.Config.Difficulty;
using static Hitline.Rules.Config.GameMode;

namespace Hitline.Rules.Tests.Achievements;

public sealed class AchievementTests : FreshGame
{
    readonly List<string> reached = [];

    public AchievementTests()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
        LevelController.ins.Load();
        GameActivityCenter.Instance.Register(
            new AchievementEventHandler(_ => true, (all, _) => reached.AddRange(all.Select(one => one.id))));
    }

    /// <summary>Makes the result of a song that wins no award by itself.</summary>
    static PlayResult Play(
        string song = "wingbeat", GameMode mode = FreePlay, Difficulty difficulty = easy,
        int misses = 20, int perfect = 50, int good = 0, int cool = 0, int top = 60, float accuracy = 70,
        int lanes = 4, bool clears = false, string date = "2026-07-08 12:00")
    {
        var entry = LevelController.ins.GetSong(song)!;
        var play = mode == TwoRumbler ? new TwoRumblerPlayResult() : new PlayResult();
        play.songId = song;
        play.week = entry.week;
        play.weekId = entry.weekId;
        play.gameMode = mode;
        play.difficulty = difficulty;
        play.score = 100;
        play.missCount = misses;
        play.perfectCount = perfect;
        play.goodCount = good;
        play.coolCount = cool;
        play.topPercent = top;
        play.accuracy = accuracy;
        play.isClearWeek = clears;
        play.date = DateTime.Parse(date, System.Globalization.CultureInfo.InvariantCulture);
        for (var lane = 0; lane < lanes; lane++) play.AddPressedLane(lane);
        return play;
    }

    string Reach(params GameActivity[] activities)
    {
        reached.Clear();
        foreach (var activity in activities) GameActivityCenter.Instance.PushActivity(activity);
        GameActivityCenter.Instance.Step();
        return string.Join(' ', reached);
    }

    string Win(params PlayResult[] plays) => Reach([.. plays.Select(play => new FinishedGameActivity(play))]);

    [Fact]
    public void Each_achievement_is_earned_only_when_its_conditions_are_met()
    {
        (string Id, Func<string> Nearly, Func<string> There)[] table =
        [
            ("toll-paid", () => Win(Play("night-market")), () => Win(Play("pay-the-crow"))),
            ("now-a-trio", () => Win(Play("heavy-lid", StoryMode, clears: true)),
                () => Win(Play("night-market", StoryMode), Play("heavy-lid", StoryMode, clears: true))),
            ("front-row", () => Win(Play(top: 1), Play(top: 2, difficulty: normal), Play(top: 11, difficulty: hard)),
                () => Win(Play(top: 10, difficulty: hard))),
            ("on-the-sign", () => Win(Play(difficulty: hell)), () => Reach(new LostGameActivity(Play(difficulty: hell)))),
            ("bakers-dozen", () => Win(Play(misses: 12), Play(misses: 14)), () => Win(Play(misses: 13))),
            ("seven-good", () => Win(Play(good: 8)), () => Win(Play(good: 7))),
            ("far-bank", () => Win(Play("last-lantern")), () => Win(Play("last-lantern", StoryMode))),
            ("against-the-stream", () => Win(Play(mode: StoryMode)), () => Win(Play(mode: StoryModeNoteUp))),
            ("dry-feet", () => Reach(new LostGameActivity(Play(mode: SkywayFreePlay))), () => Win(Play(mode: SkywayFreePlay))),
            ("nobody-hurt", () => Reach(new LostGameActivity(Play(mode: FreePlayShottingGame))),
                () => Win(Play(mode: FreePlayShottingGame))),
            ("fashionably-late", () => Win(Play(cool: 3)), () => Win(Play(cool: 4))),
            ("vesper-counts",
                () => Win(Play("round-the-wick", StoryMode, misses: 10), Play("wingbeat", StoryMode, misses: 0, clears: true)),
                () => Win(Play("round-the-wick", StoryMode, misses: 9), Play("wingbeat", StoryMode, misses: 0, clears: true))),
            ("last-ferry", () => Win(Play(date: "2026-07-10 21:59"), Play(date: "2026-07-11 00:00")),
                () => Win(Play(date: "2026-07-10 23:59"))),
            ("good-with-names", () => Reach(new ActionEventActivity("market-closed")),
                () => Reach(new ActionEventActivity("name-in-the-lamp"))),
            ("hand-for-the-hat", () => Win(Play(lanes: 2)), () => Win(Play(lanes: 3))),
            ("sideways-twice", () => Win(Play("wingbeat", FreePlayLandscape), Play("pinch")),
                () => Win(Play("pinch", FreePlayLandscape))),
            ("five-duels", () => Win([.. Enumerable.Range(1, 4).Select(_ => Play(mode: TwoRumbler))]),
                () => Win(Play(mode: TwoRumbler))),
            ("statue", () => Reach(new LostGameActivity(Play(lanes: 1))), () => Reach(new LostGameActivity(Play(lanes: 0)))),
            ("paper-storm", () => Win(Play(perfect: 151, accuracy: 97), Play(perfect: 150, accuracy: 99)),
                () => Win(Play(perfect: 151, accuracy: 97.01f))),
            ("not-a-pebble", () => Win(Play("heavy-lid", misses: 0), Play("heavy-lid", difficulty: hard, misses: 1)),
                () => Win(Play("heavy-lid", difficulty: hard, misses: 0))),
            ("never-out", () => Win(Play("last-lantern", difficulty: hard, misses: 0)),
                () => Win(Play("last-lantern", difficulty: hell, misses: 0))),
        ];
        // Awards that count any song come first, as the table below would also win them
        Assert.DoesNotContain("just-one-more", Win([.. Enumerable.Range(1, 5).Select(_ => Play())]));
        Assert.Contains("just-one-more", Win(Play()));
        Assert.DoesNotContain("regular-guest", Win([.. Enumerable.Range(7, 43).Select(_ => Play())]));
        Assert.Contains("regular-guest", Win(Play()));

        foreach (var (id, nearly, there) in table)
        {
            Assert.DoesNotContain(id, nearly());
            Assert.Contains(id, there());
        }
        Assert.All(AchievementCollection.Instance.allAchievements, achievement =>
            Assert.True(achievement.Collected, $"No play in the table above reaches {achievement.id}: add one."));
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_landscape_run_with_rising_notes_earns_the_achievements_of_both_modes()
    {
        var won = Win(Play("pinch", FreePlayNoteUpLandscape));
        Assert.All(["against-the-stream", "sideways-twice"], id => Assert.Contains(id, won));
    }

    [Fact]
    public void Achievements_and_their_rewards_survive_a_crash_and_are_announced_after_a_delay()
    {
        var now = 0.0;
        Clock.RealTime = () => now;
        Assert.Contains("not-a-pebble", Win(Play("heavy-lid", difficulty: hard, misses: 0)));
        var copy = NewFolder();
        File.Copy(Folder.Data.PathOf("preferences.txt")!, copy.PathOf("preferences.txt")!);
        Prefs.Open(copy);
        Assert.True(PlayerDataStore.IsItemUnlocked("CO-", "mosslin"));
        var guest = AchievementCollection.Instance.allAchievements.Find(achievement => achievement.id == "regular-guest")!;
        Assert.Equal(new(1, 50), guest.Progress);
        Assert.DoesNotContain("not-a-pebble", Win(Play("heavy-lid", difficulty: hard, misses: 0)));
        Assert.Null(RewardSystem.ins.TakeNext());
        now = 4;
        Assert.Equal(("portraits/mosslin", "health-bamboo/health"),
            (RewardSystem.ins.TakeNext()?.icon, RewardSystem.ins.TakeNext()?.icon));
        Assert.False(RewardSystem.ins.HasNews);
    }

    [Fact]
    public void A_finished_song_and_everything_it_earns_are_saved_in_one_write()
    {
        var (level, sent) = (LevelController.ins, 0);
        level.PostStoryScore = (score, _) => sent = score;
        level.StartGame(StoryMode, "last-lantern", isTryWeek: false);
        var setup = RunSetup.Of(level.Choice);
        var run = setup.NewRun(new LevelData(), new RunSimulator());
        run.Tally.SetScore(40);
        Prefs.Save();
        var before = Saves();
        ResultSaver.Save(setup, run, RunResult.WIN);
        Assert.Contains("far-bank", reached);
        Assert.Equal((1, 40), (Saves() - before, sent));

        static int Saves() => File.ReadLines(Path.Combine(Folder.Data.Root, "preferences.txt")).Count();
    }

    [Fact]
    public void Bot_runs_practice_partial_songs_and_the_tutorial_earn_no_achievements()
    {
        var (level, usual) = (LevelController.ins, LevelController.ins.Choice);
        SongChoice[] others =
        [
            usual with { isBotPlay = true },
            usual with { gameMode = PracticeFreePlay }, usual with { gameMode = CharacterTestV2 },
            usual with { startTimeCustom = 5 }, usual with { endTimeCustom = 5 },
        ];
        foreach (var other in others)
        {
            level.Choose(other);
            Assert.Equal("", Win(Play("pay-the-crow")));
        }
        level.Choose(usual);
        Assert.Equal("", Win(Play(Song.TutorialId, misses: 13, good: 7, top: 1)));
        Assert.Equal("toll-paid", Win(Play("pay-the-crow")));
        Assert.Equal(1, PlayerDataStore.AchievementCounter("regular-guest"));
    }

    [Fact]
    public void Clearing_a_week_unlocks_and_announces_the_modes_that_require_it()
    {
        GameConfig.CHALLENGE_UNLOCK_WEEK = 99; // there is no such week, so the last one counts
        Assert.Equal("TwoRumblerModeAchievement ShottingModeAchievement SkywayModeAchievement NodeUpModeAchievement toll-paid",
            Win(Play("pay-the-crow", StoryMode, clears: true)));
        var week = LevelController.ins.GetWeekSong(LevelController.ins.weeksInfo[^1].week).FindAll(song => !song.isFreePlayOnly);
        Assert.StartsWith("ChallengeAchievement",
            Win([.. week.Select(song => Play(song.id, StoryMode, clears: song == week[^1]))]));
        Assert.Equal("“Challenges” is unlocked", ModeAchievement.All.Single(news => news.Mode == Challenge).Title);
    }

    [Fact]
    public void Modes_unlocked_by_an_ad_are_announced_after_the_next_song()
    {
        LevelController.ins.UnlockWeek(1, StoryMode);
        Assert.StartsWith("TwoRumblerModeAchievement ShottingModeAchievement", Win(Play("pay-the-crow")));
        Assert.Equal("", Win(Play("pay-the-crow", StoryMode, clears: true)));
    }

    [Fact]
    public void A_mode_that_was_never_locked_is_not_announced()
    {
        GameConfig.SHOTTING_GAME_MODE_UNLOCK_WEEK = -1;
        Assert.StartsWith("TwoRumblerModeAchievement SkywayModeAchievement", Win(Play("pay-the-crow", StoryMode, clears: true)));
    }

    [Fact]
    public void A_faulty_achievement_does_not_affect_the_others()
    {
        AchievementCollection.Instance.allAchievements.Insert(0, new GeneralAchievement
        {
            id = "faulty", filters = [new CombinedFilter { filters = [new VolatineCountableFilter()] }],
        });
        Assert.Equal("toll-paid", Win(Play("pay-the-crow")));
        Assert.Equal("", Win(Play("pay-the-crow")));
        Assert.Equal(2, Complaints.Count);
        Assert.Equal(2, PlayerDataStore.AchievementCounter("regular-guest"));
    }

    [Theory]
    [InlineData("toll-paid", FreePlay, 0, "pay-the-crow")]
    [InlineData("vesper-counts", StoryMode, 2, null)]
    [InlineData("far-bank", StoryMode, 4, "last-lantern")]
    [InlineData("against-the-stream", StoryModeNoteUp, null, null)]
    [InlineData("sideways-twice", FreePlayLandscape, 3, null)]
    [InlineData("five-duels", TwoRumbler, null, null)]
    [InlineData("front-row", FreePlay, null, null)]
    public void An_achievement_links_to_the_mode_week_and_song_that_can_earn_it(string id, GameMode mode, int? week, string? song)
    {
        var award = AchievementCollection.Instance.allAchievements.Find(achievement => achievement.id == id)!;
        var destination = AchievementDestination.Of(award);
        Assert.Equal((mode, week, song), (destination.Mode, destination.Week, destination.Song?.id));
    }
}
