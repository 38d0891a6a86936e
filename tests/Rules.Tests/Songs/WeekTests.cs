using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using static Hitline.Rules.Config.GameMode;

namespace Hitline.Rules.Tests.Songs;

/// <summary>
/// Tests four weeks. Clearing the first opens the second and the third, and both lead to the last. "two-b" has no rising notes,
/// "four-b" is for free play only.
/// </summary>
public class WeekTests : FreshGame
{
    static LevelController app => LevelController.ins;

    public WeekTests()
    {
        app.PrepareListSong(new SongData
        {
            listSong =
            [
                Song("one-a", "w1"), Song("one-b", "w1"), Song("two-a", "w2"), Song("two-b", "w2"),
                Song("three", "w3"), Song("four-a", "w4"), Song("four-b", "w4"),
            ],
            weeksRelationships =
            [
                new() { weekId = "w1", nextWeeksId = ["w3", "gone", "w2"], nextWeeksIdCanUnlock = ["w2", "w3"] },
                new() { weekId = "w2", nextWeeksId = ["w4"], nextWeeksIdCanUnlock = ["w4"] },
            ],
        });
        app.songData.listSong[3].hasNoteUpMode = false;
        app.songData.listSong[6].isFreePlayOnly = true;
        PlayerDataStore.IsWeekUnlocked(StoryMode, "w1").Value = true;
    }

    static Song Song(string id, string week) => new() { id = id, weekId = week, week = week[1] - '0' };

    [Fact]
    public void Clearing_a_week_unlocks_the_next_ones_and_the_story_ends_after_the_last()
    {
        app.StartGame(StoryMode, "", false);
        List<string> played = [app.GetCurrentSong()!.id];
        while (Next() is { } song) played.Add(song.id);

        Assert.Equal(["one-a", "one-b", "two-a", "two-b", "three", "four-a"], played);
        Assert.True(app.IsWeekUnlocked(StoryMode, 2));
        Assert.False(app.IsWeekUnlocked(StoryModeNoteUp, 2));
        Assert.Equal(3, app.GetMaxWeekUnlocked(StoryMode));
        Assert.Equal(["w2", "w3", "gone"], app.listWeekRelationships[0].nextWeeksId);
    }

    [Theory]
    [InlineData("", "w1", "w1")]
    [InlineData("w1", "w1 w2 w3", "w2")]
    [InlineData("w1 w2", "w1 w2 w3 w4", "w3")] // not the week that was opened last
    [InlineData("w1 w3", "w1 w2 w3 w4", "w2")]
    [InlineData("w1 w2 w3 w1", "w1 w2 w3 w4", "w4")]
    [InlineData("w1 w2 w3 w4", "w1 w2 w3 w4", null)]
    public void The_story_continues_with_the_first_unlocked_week_that_is_not_cleared(string cleared, string open, string? next)
    {
        foreach (var week in cleared.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            app.StartGame(StoryMode, app.GetWeekSong(week).Last(song => !song.isFreePlayOnly).id, false);
            app.ClearWeek(app.Choice);
        }
        var weeks = app.weeksInfo.Select(week => week.weekId);
        Assert.Equal(open, string.Join(' ', weeks.Where(week => PlayerDataStore.IsWeekUnlocked(StoryMode, week))));
        Assert.Equal(next, app.Weeks.ToPlay(StoryMode)?.weekId);
        if (cleared.Length > 0) Assert.Equal(next, app.NextSong()?.weekId);
    }

    [Fact]
    public void An_encore_follows_its_cleared_week_and_does_not_add_to_the_week_score()
    {
        app.StartGame(StoryMode, "four-a", false);
        app.ChangeListSongWeek("w4:four-a,four-b");
        Assert.True(app.IsClearWeek(app.Choice));
        app.AddScore(app.Choice, 300, postToLeaderboard: true);
        app.ClearWeek(app.Choice);

        Assert.Equal("four-b", app.NextSong()!.id);
        app.AddScore(app.Choice, 200, postToLeaderboard: true);
        Assert.Equal((300, 500),
            (PlayerDataStore.GetHighScore(StoryMode, "week-w4"), PlayerDataStore.GetHighScore(StoryMode, "mode-story")));
        Assert.False(app.IsClearWeek(app.Choice));
        Assert.Equal(("four-b", true), (app.ReplaySong()!.id, app.Choice.IsRetry));
        Assert.Equal(("one-a", false), (app.NextSong()!.id, app.Choice.IsRetry));
    }

    [Theory]
    [InlineData(StoryMode, true)]
    [InlineData(PracticeFreePlay, false)] // its second song alone
    public void Replaying_a_week_restores_the_opponent_that_was_selected_for_it(GameMode again, bool comes)
    {
        var opponents = SelectedCharacterResource.Instance.opponents;
        app.StartGame(StoryMode, "one-a", false);
        opponents.Use(opponents.Resources[1]);
        app.UseUp(opponents); // the opponent has appeared
        app.NextSong();
        Assert.Null(opponents.GetCustom());
        app.PrepareStartGame(app.Choice with { gameMode = again });
        app.ReplaySong();
        Assert.Equal(comes, opponents.IsInUse(opponents.Resources[1]));
    }

    [Fact]
    public void An_opponent_selected_for_a_later_song_of_the_week_is_restored_for_that_song()
    {
        var opponents = SelectedCharacterResource.Instance.opponents;
        app.StartGame(StoryMode, "one-a", false);
        app.NextSong();
        opponents.Use(opponents.Resources[1]);
        app.UseUp(opponents);
        app.ReplaySong();
        Assert.Null(opponents.GetCustom());
        app.NextSong();
        Assert.Equal((opponents.Resources[1], false), (opponents.GetCustom(), app.Choice.IsRetry));
    }

    [Fact]
    public void A_week_continues_with_its_first_unwon_song_and_its_score_includes_all_songs()
    {
        PlayerDataStore.IsSongWon(FreePlay, "one-a").Value = true; // in another mode
        app.SetGameMode(StoryMode);
        Start("one-a");
        app.AddScore(app.Choice, 300, postToLeaderboard: true);
        app.NextSong();
        app.AddScore(app.Choice, 50, postToLeaderboard: false); // lost
        Assert.Equal("one-b", app.TryAgain()!.id);
        Start("one-b");
        app.AddScore(app.Choice, 200, postToLeaderboard: true);
        Assert.Equal(500, app.ClearWeek(app.Choice).weekScore);
        Start("one-a"); // plays the whole week again
        app.AddScore(app.Choice, 100, postToLeaderboard: true);
        Assert.Equal((100, "one-b", "one-a"), (app.weekScore, app.NextSong()!.id, app.ReplaySong()!.id));

        void Start(string expected)
        {
            Assert.Equal(expected, app.FirstToPlay(0)!.id);
            app.StartGame(StoryMode, expected, false);
        }
    }

    [Fact]
    public void After_winning_the_tutorial_its_week_continues_with_the_next_song_until_cleared()
    {
        app.PrepareListSong(new SongData { listSong = [Song("tutorial", "w1"), Song("one-b", "w1")] });
        app.SetGameMode(StoryMode);
        Assert.Equal("tutorial", app.FirstToPlay(0)!.id);

        PlayerDataStore.SetHighScore(FreePlay, "tutorial", 700); // lost
        Assert.Equal("tutorial", app.FirstToPlay(0)!.id);
        PlayerDataStore.IsSongWon(FreePlay, "tutorial").Value = true;
        Assert.Equal("one-b", app.FirstToPlay(0)!.id);
        app.StartGame(StoryMode, "one-b", false);
        Assert.Equal("one-b", app.TryAgain()!.id);

        app.ClearWeek(app.Choice);
        Assert.Equal("tutorial", app.FirstToPlay(0)!.id);
    }

    [Fact]
    public void The_story_with_rising_notes_skips_weeks_without_them()
    {
        app.songData.listSong[2].hasNoteUpMode = false; // now no song of the second week has rising notes
        app.StartGame(StoryModeNoteUp, "one-b", false);
        Assert.Equal("w3 w4", string.Join(' ', app.ClearWeek(app.Choice).Opened.Select(week => week.weekId)));
        Assert.Equal("three", app.NextSong()!.id);
    }

    [Theory]
    [InlineData("three", "w3")]
    [InlineData("four-a", "")] // removed; the story shows the next week to play
    public void The_current_week_stays_the_same_while_the_catalogue_has_it(string played, string shown)
    {
        app.StartGame(StoryMode, played, false);
        app.UpdateAtNextMenu(new SongData
        {
            listSong = [Song("zero", "w0"), Song("one-a", "w1"), Song("two-a", "w2"), Song("three", "w3")],
        });
        app.RefreshListSong();
        Assert.Equal(shown, app.GetWeekIdByWeek(app.currentWeek));
    }

    [Theory]
    [InlineData(0, false, false, true)]
    [InlineData(1, false, false, true)]
    [InlineData(2, false, false, false)]
    [InlineData(2, true, false, true)]
    [InlineData(3, true, false, false)] // no week follows
    [InlineData(3, true, true, true)]
    [InlineData(99, true, false, false)]
    [InlineData(99, true, true, true)]
    [InlineData(-1, false, false, true)]
    public void A_mode_is_unlocked_once_the_story_has_passed_its_week(int week, bool isLastOpen, bool isLastCleared, bool isOpen)
    {
        app.UnlockWeek(2, StoryMode);
        app.UnlockWeek(3, StoryModeNoteUp);
        if (isLastOpen) app.UnlockWeek(3, StoryMode);
        app.SetWeekCompleteStatus(StoryMode, 3, isLastCleared);
        GameConfig.SKYWAY_MODE_UNLOCK_WEEK = week;
        Assert.Equal(isOpen, app.IsModeOpen(Mode.Of(SkywayFreePlay)));
    }

    [Fact]
    public void A_mode_stays_unlocked_when_the_cleared_week_leaves_the_catalogue()
    {
        app.Load();
        app.SetWeekCompleteStatus(StoryMode, 0, true);
        var left = app.songData.listSong.FindAll(song => song.week > 0).ConvertAll(song => new Song(song));
        app.PrepareListSong(new SongData { listSong = left });
        Assert.True(app.IsModeOpen(Mode.Of(SkywayFreePlay)));
    }

    static Song? Next()
    {
        app.AddScore(app.Choice, 1, true);
        if (app.IsClearWeek(app.Choice)) app.ClearWeek(app.Choice);
        return app.NextSong();
    }

    [Fact]
    public void A_trial_of_a_week_ends_after_that_week_and_unlocks_nothing()
    {
        app.currentWeek = 1;
        app.StartGame(StoryMode, "", true);

        Assert.Equal("two-b", Next()!.id);
        Assert.Null(Next());
        Assert.Equal((0, "two-a"), (app.GetMaxWeekUnlocked(StoryMode), app.FirstToPlay(1)!.id));
    }

    [Fact]
    public void A_week_that_unlocks_nothing_does_not_lead_into_a_locked_week()
    {
        app.songData.weeksRelationships.Add(new() { weekId = "w3" });
        app.BuildWeekRelationships();
        app.StartGame(StoryMode, "three", false);
        app.currentWeek = 2;

        Assert.Equal("one-a", Next()!.id);
        Assert.False(app.IsWeekUnlocked(StoryMode, 3));
    }

    [Fact]
    public void Changing_the_mode_keeps_the_current_song_if_that_mode_has_it()
    {
        app.StartGame(FreePlay, "four-a", false);
        app.SetGameMode(FreePlayNoteUp);
        Assert.Equal(("four-a", 4), (app.GetCurrentSong()!.id, app.currentSongId));

        app.SetGameMode(FreePlay);
        app.StartGame(FreePlay, "four-b", false);
        Assert.Equal("four-b", app.GetCurrentSong()!.id);
        app.SetGameMode(StoryMode);
        Assert.Equal(0, app.currentSongId);
    }

    [Theory]
    [InlineData("w2:four-b,no-song,one-a", "one-a one-b four-b one-a three four-a four-b")]
    [InlineData("all:three,one-a", "three one-a")]
    [InlineData("w9:one-a", null)]
    [InlineData("one-a", null)]
    public void A_song_can_replace_the_songs_that_follow(string text, string? expected)
    {
        Assert.Equal(expected is not null, app.ChangeListSongWeek(text));
        Assert.Equal(expected ?? "one-a one-b two-a two-b three four-a four-b",
            string.Join(' ', app.listSong.Select(song => song.id)));
    }

    [Theory]
    [InlineData("w1:three,one-a")] // another one has replaced it
    [InlineData("all:three")] // nobody has it
    public void A_song_that_replaces_the_list_of_songs_keeps_its_own_score(string text)
    {
        app.StartGame(StoryMode, "one-b", false);
        app.ChangeListSongWeek(text);
        app.AddScore(app.Choice, 300, postToLeaderboard: true);
        Assert.Equal((300, true),
            (app.BestScoreOf(app.Choice.Mode, app.Choice.Song), PlayerDataStore.IsSongWon(StoryMode, "one-b").Value));
        Assert.Equal("one-b", app.TryAgain()!.id);
    }

    [Fact]
    public void An_empty_catalogue_causes_no_errors()
    {
        app.PrepareListSong(new SongData());
        app.StartGame(StoryMode, "", false);
        app.AddScore(app.Choice, 100, true);

        Assert.Null(app.GetCurrentSong() ?? app.NextSong() ?? app.PreviousSong()
            ?? app.ReplaySong() ?? app.GetSongByIndex(3) ?? app.SetRandomSong());
        Assert.Equal((0, 0, ""), (app.GetMaxWeek(), app.GetCoinBonusWhenClearWeek(app.Choice), app.GetWeekIdByWeek(0)));
        Assert.Empty(app.GetListWeekName());
    }

    [Fact]
    public void The_first_week_is_unlocked_and_the_difficulty_follows_the_settings_until_changed()
    {
        Folder.Content = NewFolder();
        Folder.Content.Write("SongData.json", """{ "listSong": [{ "id": "a", "weekId": "w" }] }"""u8);
        app.Load();
        Assert.True(app.IsWeekUnlocked(StoryMode, 0) && app.IsWeekUnlocked(StoryModeNoteUp, 0));

        Folder.Content.Write("settings.json", """{ "DGDMODE": 2 }"""u8);
        RemoteConfig.Start(LocalSettings.Load(Folder.Content));
        Assert.Equal(Difficulty.hard, app.gameDifficultMode);

        app.gameDifficultMode = Difficulty.easy;
        RemoteConfig.Step();
        Assert.Equal(Difficulty.easy, app.gameDifficultMode);
    }
}
