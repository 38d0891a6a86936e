using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using Hitline.Rules.Story;
using Hitline.Rules.Tests.Play;
using static Hitline.Rules.Config.GameMode;

namespace Hitline.Rules.Tests.Songs;

public class ScoreTests : FreshGame
{
    static LevelController app => LevelController.ins;

    static SongData Catalogue() => new()
    {
        listSong =
        [
            new() { id = "a", weekId = "w", week = 0 }, new() { id = "b", weekId = "w", week = 0 },
            new() { id = "c", weekId = "w", week = 0, numCoinBonusHard = 7 }, new() { id = "d", weekId = "x", week = 1 },
        ],
    };

    public ScoreTests() => app.PrepareListSong(Catalogue());

    [Fact]
    public void Songs_weeks_and_the_story_each_have_their_own_high_score()
    {
        app.StartGame(StoryMode, "", false);
        for (var points = 100; points <= 300; points += 100, app.NextSong())
        {
            app.AddScore(app.Choice, points, true);
            if (app.IsClearWeek(app.Choice)) app.ClearWeek(app.Choice);
        }
        app.AddScore(app.Choice, 50, true);

        Assert.Equal((650, 50), (app.currentScore, app.weekScore));
        Assert.Equal(650, PlayerDataStore.GetHighScore(StoryMode, "mode-story"));
        Assert.Equal(600, PlayerDataStore.GetHighScore(StoryMode, "week-w"));
        Assert.Equal(300, PlayerDataStore.GetHighScore(FreePlay, "c"));
    }

    [Fact]
    public void A_song_counts_as_won_if_it_was_won_or_its_week_was_cleared()
    {
        app.StartGame(StoryMode, "", false);
        app.AddScore(app.Choice, 900, postToLeaderboard: false);
        Assert.Equal((900, false), (PlayerDataStore.GetHighScore(FreePlay, "a"), app.IsWon(app.GetSong("a")!)));

        app.AddScore(app.Choice, 100, postToLeaderboard: true);
        Assert.Equal((true, false), (app.IsWon(app.GetSong("a")!), app.IsWon(app.GetSong("b")!)));
        app.ClearWeek(app.Choice);
        Assert.Equal((true, false), (app.IsWon(app.GetSong("b")!), app.IsWon(app.GetSong("d")!)));
    }

    [Fact]
    public void A_score_is_saved_for_the_song_played_even_if_another_is_selected_meanwhile()
    {
        app.StartGame(StoryMode, "c", false);
        var (setup, test) = (new RunSetup(app.Choice, new()), new TestRun("1:0"));
        test.Tap(1, 0);
        app.Choose(new(app.GetSong("d")!));
        var outcome = ResultSaver.Save(setup, test.Run, RunResult.WIN);
        Assert.Equal((outcome.matchRecorder.score, 0, true),
            (PlayerDataStore.GetHighScore(FreePlay, "c"), PlayerDataStore.GetHighScore(FreePlay, "d"), outcome.IsBest));
        Assert.Equal((0, true), (outcome.Week?.Week, PlayerDataStore.IsWeekCompleted(StoryMode, "w").Value));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1000, true)]
    public void A_story_score_is_a_record_only_if_no_earlier_one_was_higher(int before, bool isBest)
    {
        PlayerDataStore.SetHighScore(StoryMode, "mode-story", 1000);
        app.StartGame(StoryMode, "b", false);
        app.AddScore(app.Choice, before, true);
        var test = new TestRun("1:0");
        test.Tap(1, 0);
        Assert.Equal(isBest, ResultSaver.Save(new RunSetup(app.Choice, new()), test.Run, RunResult.WIN).IsStoryBest);
    }

    [Fact]
    public void Clearing_a_week_earns_coins_every_time()
    {
        var before = PlayerDataStore.GetCoin();
        app.gameDifficultMode = Difficulty.hard;
        app.StartGame(StoryMode, "", false);
        app.AddScore(app.Choice, 1, true);

        app.ClearWeek(app.Choice);
        Assert.Equal(27, PlayerDataStore.GetCoin() - before);

        app.ReplaySong();
        app.ClearWeek(app.Choice);
        Assert.Equal(54, PlayerDataStore.GetCoin() - before);
    }

    [Fact]
    public void Bot_play_and_practice_score_nothing()
    {
        app.Choose(app.Choice with { isBotPlay = true });
        app.AddScore(app.Choice, 100, true);
        app.Choose(app.Choice with { isBotPlay = false, gameMode = PracticeFreePlay });
        app.AddScore(app.Choice, 100, true);

        Assert.Equal(0, app.currentScore);
    }

    [Fact]
    public void The_next_week_of_an_event_opens_when_the_last_song_of_a_week_is_won()
    {
        app.eventSongData = Catalogue();
        app.eventSongData.eventData = new EventData { eventId = "moon" };
        app.EnterEventMode();
        app.StartGame(EventMode, "b", false);

        app.AddScore(app.Choice, 10, true);
        Assert.Equal(0, LevelController.GetCurrentWeekUnlock());
        app.NextSong();
        app.AddScore(app.Choice, 10, false);
        Assert.Equal(0, LevelController.GetCurrentWeekUnlock());
        app.AddScore(app.Choice, 10, true);
        Assert.Equal(1, LevelController.GetCurrentWeekUnlock());
        Assert.Null(app.NextSong());

        app.QuitEventMode();
        Assert.Equal(0, LevelController.GetCurrentWeekUnlock());
        Assert.Equal(0, PlayerDataStore.GetHighScore(EventMode, "c"));
        Assert.Equal(10, PlayerDataStore.GetHighScore(EventMode, "moonc"));
    }
}
