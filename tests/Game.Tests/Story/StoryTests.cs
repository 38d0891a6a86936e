using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Play;
using Hitline.Game.Songs;
using Hitline.Game.Story;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class StoryTests : GameTest
{
    static LevelController Level => LevelController.ins;

    /// <summary>Hides all weeks after the fifth, so that new ones can be added without changing these tests.</summary>
    public StoryTests()
    {
        GameConfig.MAX_WEEK_SHOW_IN_GAME = 4;
        Level.PrepareListSong();
    }

    [Fact]
    public void The_whole_story_can_be_played_with_keys_alone()
    {
        PlayerDataStore.GameLaunchCount.Value = 1;
        GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED = 0; // their notices would cover the map
        BoostSpeedState.Active = BoostType.GhostTap; // its button also looks like a main button
        Open(SceneNames.SCENE_HOME);
        Run(1);
        Enter(SceneNames.SCENE_HOME); // skips the film
        Enter(SceneNames.SCENE_MODE_SELECT);
        Enter(SceneNames.SCENE_MODE_SELECT);
        Assert.True(WeekSelect.ins!.Node.Active);
        Press(Key.Enter);
        Press(Key.Right); // too late, as the chosen week already begins
        Run(1);
        string[] unlocked = ["w0 w1", "w0 w1 w2 w3", "w0 w1 w2 w3 w4", "w0 w1 w2 w3 w4", "w0 w1 w2 w3 w4"];
        foreach (var (week, open) in unlocked.Index())
        {
            Assert.Equal((SceneNames.SCENE_GAME, week), (Scenes.Active, Level.currentWeek));
            var songs = Level.GetWeekSong(week);
            foreach (var song in songs)
            {
                Assert.Equal(song, Level.GetCurrentSong());
                GameController.THIS!.Ending.GoToResultScreen(RunResult.WIN);
                Run(1);
                if (song == songs[^1]) break;
                Enter(SceneNames.SCENE_GAME);
            }
            Enter(SceneNames.SCENE_GAME_RESULT);
            Run(8);
            var map = Scenes.Root.Find<WeekProgressionUI>()!.Node.FindAll<WeekProgressionItem>();
            Assert.Equal(open, string.Join(" ", map.Where(shown => shown.IsOpen).Select(shown => shown.Week.weekId)));
            // The next week comes first, even if a later one was just opened
            Assert.Equal(week == 4 ? null : Level.Weeks.NameOf(week + 1),
                Button("Continue").Child("content/leads to")?.Get<Label>()!.Text);
            Enter(week == 4 ? SceneNames.SCENE_MODE_SELECT : SceneNames.SCENE_GAME);
        }
        Assert.Contains(Scenes.FindAll<Label>(),
            label => label.Text == "You’ve sung the whole story. Harder nights await below.");
        Press(Key.Escape); // closes the lucky dip, which covers the hub
        Press(Key.Escape);
        Assert.False(WeekSelect.ins!.Node.Active);

        Level.currentWeek = LevelController.NoWeek; // as after playing other songs
        ModeSelectController.ins!.OpenSubScreen("StoryMode");
        Run(1);
        Tap(Button("Map"));
        Tap(Button("Map"));
        Press(Key.Escape); // this time the player has opened the map
        Assert.True(WeekSelect.ins.Node.Active && Scenes.Root.Find<WeekProgressionUI>() is null);
    }

    void Enter(string expected)
    {
        Press(Key.Enter);
        Run(1);
        Assert.Equal(expected, Scenes.Active);
    }

    [Fact]
    public void A_week_shows_the_difficulty_last_chosen_in_any_song_list()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        Visit("StoryMode");
        Visit(nameof(GameMode.FreePlay)).Choose(Difficulty.hell);
        Assert.Equal((Difficulty.hell, Difficulty.hell), (Visit("StoryMode").currentDifficultMode, Level.gameDifficultMode));
        Assert.Equal("Hell", Button("Start").Child("content/caption/difficulty")!.Get<Label>()!.Text);

        SelectMode Visit(string screen)
        {
            ModeSelectController.ins!.CloseSubScreen();
            ModeSelectController.ins.OpenSubScreen(screen);
            Run(0.1);
            return Scenes.Root.FindAll<SelectMode>().First();
        }
    }

    [Fact]
    public void An_ad_unlocks_the_week_for_which_it_was_started()
    {
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        AdsManager.Init();
        Open(SceneNames.SCENE_MODE_SELECT);
        ModeSelectController.ins!.OpenSubScreen("StoryMode");
        Run(1);
        Tap(Button("next"));
        var next = MiddleOf(Button("next"));
        Input.ReportTouch(2, next, TouchPhase.Began, Base.Clock.Seconds);
        Run();
        Tap(Button("UNLOCK"));
        Run(1);
        Input.ReportTouch(2, next, TouchPhase.Ended, Base.Clock.Seconds);
        Run(9);
        Assert.Equal((SceneNames.SCENE_GAME, "night-market"), (Scenes.Active, Level.GetCurrentSong()!.id));
        Assert.Equal((true, false),
            (Level.IsWeekUnlocked(GameMode.StoryMode, 1), Level.IsWeekUnlocked(GameMode.StoryMode, 2)));
    }

    [Fact]
    public void Weeks_can_be_chosen_on_the_map_and_in_the_strip_below()
    {
        PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, "w3").Value = true;
        Open(SceneNames.SCENE_MODE_SELECT);
        ModeSelectController.ins!.OpenSubScreen("StoryMode");
        Run(1);
        Tap(Button("w0")); // opens its group
        Run(0.1);
        Tap(Button("w2"));
        Assert.Equal(2, Level.currentWeek);

        Tap(Button("Map"));
        Run(1);
        Tap(Scenes.Root.Find<WeekProgressionUI>()!.Node.FindAll<Button>().Single(week => week.Node.Name == "w4").Node);
        Assert.Equal(4, Level.currentWeek);
        Press(Key.Escape);
        Assert.True(WeekSelect.ins!.Node.Active && Scenes.Root.Find<WeekProgressionUI>() is null);
        var strip = Scenes.Root.Find<ModListUI>()!.Node.FindAll<WeekProgressionItem>();
        var group = strip.Single(item => item.Node.Child("container")!.Child("border")!.Active);
        Assert.Equal("w3", group.Week.weekId); // its group also holds w4, which isn't cleared yet
        Assert.Equal(0, group.Node.Child("container")!.Child("check")!.Get<Fader>()!.Color.A);
        Press(Key.Escape);
        Assert.False(WeekSelect.ins.Node.Active);
    }

    [Theory]
    [InlineData(GameMode.StoryMode, "w0 w1 w2 w3 w4")]
    [InlineData(GameMode.StoryModeNoteUp, "w0 w1 w3 w4")]
    public void The_map_and_the_week_strip_show_only_weeks_with_playable_songs(GameMode mode, string weeks)
    {
        foreach (var song in Level.GetWeekSong(2)) song.hasNoteUpMode = false;
        Open(SceneNames.SCENE_MODE_SELECT);
        ModeSelectController.ins!.OpenSubScreen($"{mode}");
        Run(1);
        foreach (var group in Level.weeksInfo.Select(week => week.modId).Distinct())
            Tap(Button(Level.weeksInfo.Find(week => week.modId == group)!.weekId));
        Run(0.1);
        Assert.Equal(weeks, Shown<ModListUI>());
        Tap(Button("Map"));
        Run(0.1);
        Assert.Equal(weeks, Shown<WeekProgressionUI>());

        static string Shown<T>() where T : WeekRow
        {
            var items = Scenes.Root.Find<T>()!.Node.FindAll<WeekProgressionItem>();
            return string.Join(' ', items.Select(item => item.Week.weekId));
        }
    }

    [Fact]
    public void Banners_follow_the_last_week_that_is_not_hidden()
    {
        GameConfig.MAX_WEEK_SHOW_IN_GAME = 2;
        Level.PrepareListSong();
        (GameConfig.IS_CALL_API_REQUEST, GameConfig.USE_CONFIG_ADS_BANNER, GameConfig.IS_GET_BANNER_FROM_ENGINE) = (1, 1, 1);
        GameConfig.BANNER_LIST = """{ "list": [{ "gameId": "Android", "week": "Crab Dance" }] }""";
        BannerAds.For(BannerAds.Home);
        Open(SceneNames.SCENE_MODE_SELECT);
        ModeSelectController.ins!.OpenSubScreen("StoryMode");
        WeekSelect.ins!.PrevWeek();
        Assert.Contains(WeekSelect.ins.Node.FindAll<Label>(), label => label.Text == "CRAB DANCE");
    }

    [Fact]
    public void Without_songs_the_story_shows_a_message_and_no_start_button()
    {
        Level.PrepareListSong(new SongData());
        Open(SceneNames.SCENE_MODE_SELECT);
        ModeSelectController.ins!.OpenSubScreen("StoryMode");
        Run(1);
        Assert.Equal(["back"], WeekSelect.ins!.Node.FindAll<Button>().Select(button => button.Node.Name));
        Assert.Contains(WeekSelect.ins.Node.FindAll<Label>(), label => label.Text.StartsWith("There are no songs here."));
    }

    [Fact]
    public void An_unlocked_week_starts_once_with_its_first_song()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        ModeSelectController.ins!.OpenSubScreen("StoryMode");
        Level.currentWeek = 3;
        WeekSelect.ins!.OnClickStartStoryMode();
        Assert.False(ModeSelectController.ins.isStartLoading);

        Level.currentWeek = 0;
        WeekSelect.ins.OnClickStartStoryMode();
        WeekSelect.ins.OnClickStartStoryMode();
        Run(0.5);
        Assert.Equal(("Game", "tutorial"), (Scenes.Active, Level.GetCurrentSong()!.id));
    }
}
