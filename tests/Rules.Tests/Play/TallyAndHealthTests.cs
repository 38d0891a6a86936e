using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Play;

public class TallyAndHealthTests : FreshGame
{
    static Tally Count(int perfect, int good, int cool, int bad, int misses, int passed = 0)
    {
        var tally = new Tally(new RunRules(), new PlayResult());
        foreach (var (kind, count) in new[] { perfect, good, cool, bad }.Index())
            for (var i = 0; i < count; i++) tally.Count((JudgementKind)kind);
        for (var i = 0; i < misses; i++) tally.Miss();
        for (var i = 0; i < passed; i++) tally.CountPassed();
        return tally;
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, 100, "?", 1)]
    [InlineData(2, 1, 0, 0, 0, 3, 91.66f, "GFC", 1)]
    [InlineData(1, 0, 0, 0, 1, 2, 50, "SDCB", 75)]
    [InlineData(57, 0, 0, 0, 43, 100, 57, "Clear", 57)]
    [InlineData(9, 0, 0, 1, 0, 10, 92.5f, "FC", 1)]
    [InlineData(9, 0, 1, 0, 0, 10, 95, "FC", 1)]
    [InlineData(5, 0, 0, 0, 0, 2, 100, "SFC", 1)]
    [InlineData(0, 0, 0, 8, 2, 10, 20, "SDCB", 99)]
    [InlineData(0, 0, 0, 0, 10, 10, 0, "Clear", 99)]
    public void Accuracy_rating_and_rank_follow_from_the_judgement_counts(
        int perfect, int good, int cool, int bad, int misses, int passed, float accuracy, string rating, int topPercent)
    {
        var tally = Count(perfect, good, cool, bad, misses, passed);
        Assert.Equal((accuracy, rating, topPercent), (tally.Accuracy, tally.RatingFC, tally.TopPercent));
        Assert.Equal(accuracy, tally.Result.accuracy);
        Assert.InRange(tally.PerfectPercent, 0, 100);
    }

    [Theory]
    [InlineData(3, 5, 0, 0)]
    [InlineData(10.7f, 20, 5, 5)]
    [InlineData(3.5f, 2, 5, 3)]
    [InlineData(28, -4, 5, 30)]
    // Damage with a minimum leaves health that is already below it
    [InlineData(0.5f, 2, 5, 0.5f)]
    public void Damage_stops_at_its_minimum_health_and_healing_at_the_maximum(float from, float amount, int floor, float to)
    {
        var health = new Health(30);
        health.Set(from);
        health.Decrease(amount, floor);
        Assert.Equal(to, health.Current);
    }

    [Fact]
    public void Misses_and_wrong_presses_and_the_opponent_cost_health_while_hits_and_holds_restore_it()
    {
        var health = new Health(30)
        {
            MissDamage = 2.7f, WrongTapDamage = 1.9f, EnemyDamage = 3, EnemyDamageRatio = 0.5f, EnemyDamageFloor = 13,
        };
        var test = new TestRun("1:0~1.2 3:0 3.4:1 op4:2 op4.1:3 5:0", health: health);
        test.Down(1, 0);
        test.Run.Advance(2.5);
        Assert.Equal(15 + 1 + 2, health.Current);
        test.Run.Advance(3.5);
        Assert.Equal(16, health.Current);
        test.Tap(3.6, 3);
        Assert.Equal(16, health.Current);
        test.Tap(3.65, 1);
        Assert.Equal(17, health.Current);
        test.Run.Advance(4.5);
        Assert.Equal(14, health.Current);
        test.Tap(4.9, 3);
        Assert.Equal(13, health.Current);
    }

    [Fact]
    public void The_run_stops_at_the_moment_when_health_runs_out()
    {
        var test = new TestRun("1:0 2:1 2:2 2.1:0 3:3", health: new Health(4));
        test.Run.Advance(10);
        Assert.Equal("Missed Missed Missed Died", test.Story);
        Assert.Equal((true, 3, 0f), (test.Run.IsLost, test.Run.Tally.Misses, test.Run.Health.Current));
        test.Tap(2.4, 0);
        Assert.Equal(0, test.Run.Tally.Perfect);
    }

    [Fact]
    public void Presses_at_the_moment_of_the_loss_still_count_but_do_not_prevent_it()
    {
        var test = new TestRun("2:1 2:2", health: new Health(2));
        test.Tap(1.9, 0);
        test.Tap(1.9, 1, finger: 1);
        test.Tap(1.95, 2);
        Assert.Equal("WrongTap Hit Died", test.Story);
    }

    [Theory]
    [InlineData(RunResult.WIN, true, -1, 10, 2)]
    [InlineData(RunResult.WIN, true, 7, 14, 2)]
    [InlineData(RunResult.WIN, true, -500, 10, 2)] // a mistake in a catalogue
    [InlineData(RunResult.WIN, true, int.MaxValue, 2_000_000, 2)]
    [InlineData(RunResult.LOSE, true, 7, 0, 2)]
    [InlineData(RunResult.WIN, false, 7, 0, 1)]
    [InlineData(RunResult.WIN, true, 7, 0, 1, 3)]
    [InlineData(RunResult.WIN, true, 7, 7, 1, 0, GameMode.Challenge)]
    public void Coins_are_earned_only_by_winning_a_whole_song(
        RunResult result, bool keepsScore, int songBonus, int coins, int times, int end = 0, GameMode mode = GameMode.FreePlay)
    {
        LevelController.ins.PrepareListSong(new SongData { listSong = [new Song { id = "a", numCoinBonusNormal = songBonus }] });
        var purse = PlayerDataStore.GetCoin();
        GameConfig.ENABLE_CHARACTER_SKILL = 1;
        var stage = new StageRecord();
        stage.myPlayer.Replace(SelectedCharacterResource.Instance.players.Resources.First(singer => singer.id == "klatch"));
        var choice = new SongChoice(LevelController.ins.GetCurrentSong()!, mode) { endTimeCustom = end };
        var run = new TestRun("", new RunRules { KeepsScore = keepsScore }).Run;
        var outcome = ResultSaver.Save(new(choice, stage), run, result);
        Assert.Equal((coins, times, result == RunResult.WIN),
            (outcome.coinBonus, outcome.xCoinTimes, outcome.matchRecorder.isWin));
        Assert.Equal(purse + coins, PlayerDataStore.GetCoin());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_custom_chart_or_custom_music_earns_points_but_no_coins_and_no_high_score(bool isMusic)
    {
        LevelController.ins.PrepareListSong(new SongData { listSong = [new Song { id = "a", week = 1 }] });
        LevelController.ins.PostSongScore = (_, _, _) => Assert.Fail("The score was sent to the leaderboard");
        var purse = PlayerDataStore.GetCoin();
        var choice = new SongChoice(LevelController.ins.GetCurrentSong()!)
        {
            customChart = isMusic ? null : TestRun.Chart("1:0"), customAudioClip = isMusic ? "tide.mp3" : "",
        };
        LevelController.ins.StartGame(choice);
        var test = new TestRun("1:0");
        test.Tap(1, 0);
        var outcome = ResultSaver.Save(new(choice, new()), test.Run, RunResult.WIN);
        Assert.Equal((test.Run.Tally.Score, false, 0), (outcome.currentScore, outcome.IsBest, outcome.coinBonus));
        Assert.Equal((0, purse), (PlayerDataStore.GetHighScore(GameMode.FreePlay, "a"), PlayerDataStore.GetCoin()));
    }
}
