using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Songs;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using Hitline.Tests;

namespace Hitline.Game.Tests;

public sealed class SongListTests : SongListTest
{
    [Fact]
    public void Tabs_and_search_filter_the_songs_and_clearing_the_search_restores_the_tab()
    {
        LevelController.ins.PrepareListSong(new SongData
        {
            listSong =
            [
                Song("First Lantern", "The Toll Crow", "up"), Song("Pay the Crow", "The Toll Crow", "up"),
                Song("Sideways", "The Ferry Crab", "down"), Song("Last Lantern", "The Toll Crow", "down"),
            ],
            listNewSongsID = ["Sideways", "Pay the Crow"],
        });
        OpenList();
        Assert.Equal(4, List.Count);

        Tap(Tab("New"));
        Assert.Equal("Sideways, Pay the Crow", Titles);
        Tap(Tab("The Ferry Crab"));
        Assert.Equal("Sideways, Last Lantern", Titles);

        Tap(List.searchInputField.Node);
        foreach (var letter in "CROW") Input.ReportTyped(letter);
        Run();
        Assert.Equal("Pay the Crow, First Lantern, Last Lantern", Titles);
        Tap(List.searchInputField.Node.Child("clear")!);
        Assert.Equal("Sideways, Last Lantern", Titles);
        Assert.True(Tab("The Ferry Crab").Get<UI.TabHeader>()!.active);

        static Song Song(string title, string singer, string mod) =>
            new() { id = title, songName = title, singer = singer, modId = mod, weekId = mod, week = mod == "up" ? 0 : 1 };
    }

    [Fact]
    public void Practice_has_tabs_only_for_week_groups_that_the_story_has_reached()
    {
        Assert.Equal("All, New, Favourites, The Toll Crow", Tabs());
        LevelController.ins.UnlockWeek(3, GameMode.StoryMode);
        Assert.Equal("All, New, Favourites, The Toll Crow, The Ferry Crab", Tabs());

        string Tabs()
        {
            Open("ModeSelect5");
            Run(0.5);
            Tap(Button("Practice"));
            var tabs = Scenes.Root.FindAll<UI.TabHeader>()
                .Where(tab => tab.Node.Parent!.Parent!.Name == "tabs")
                .Select(tab => tab.Node.Name).ToList();
            Press(Key.Escape);
            return string.Join(", ", tabs);
        }
    }

    [Fact]
    public void Newly_unlocked_songs_are_announced_once()
    {
        OpenList();
        Assert.Null(Scenes.Root.Find<SongAnnouncement>());
        SongUnlocking.BuyWithCoins(GameMode.SkywayFreePlay, Buyable("wingbeat"));
        OpenList();
        Assert.Null(Scenes.Root.Find<SongAnnouncement>()); // bought for another mode
        SongUnlocking.BuyWithCoins(GameMode.FreePlay, Buyable("sideways"));
        OpenList();
        Assert.Contains(Scenes.Root.Find<SongAnnouncement>()!.Node.FindAll<Label>(), label => label.Text == "Sideways");
        Run(6);
        Assert.Null(Scenes.Root.Find<SongAnnouncement>());
        OpenList();
        Assert.Null(Scenes.Root.Find<SongAnnouncement>());
        SongUnlocking.BuyWithCoins(GameMode.FreePlay, Buyable("wingbeat"));
        OpenList();
        Assert.Null(Scenes.Root.Find<SongAnnouncement>()); // already announced in another mode

        static Song Buyable(string id)
        {
            GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 1;
            var song = LevelController.ins.GetSong(id)!;
            (song.unlockType, song.numCoinUnlock) = (SongUnlockType.BY_COIN, 0);
            return song;
        }
    }

    [Fact]
    public void Favourites_and_best_scores_are_kept_after_a_restart()
    {
        Prefs.Open(Folder.Data);
        LevelController.ins.StartGame(GameMode.FreePlay, "night-market", false);
        LevelController.ins.AddScore(LevelController.ins.Choice, 48250, postToLeaderboard: true);
        var songNumber = LevelController.ins.currentSongId;
        OpenList();
        Tap(In(songNumber, "favorite"));

        Prefs.Open(Folder.Data);
        OpenList();
        Assert.Equal("Best score: 48,250", List.Scroller.CellAt(songNumber)!.Find<Game.Songs.HighScore>()!.textUI!.Text);
        Tap(Tab("Favourites"));
        Assert.Equal("Night Market", Titles);
        Tap(In(0, "favorite"));
        Tap(Tab("Favourites"));
        Assert.Equal("", Titles);
    }

    [Fact]
    public void An_empty_song_list_shows_a_hint_and_can_be_left()
    {
        Open("ModeSelect5");
        Run(0.5);
        LevelController.ins.PrepareListSong(new SongData());
        Tap(Button("Free play"));
        Run();
        Assert.Contains(List.Node.FindAll<Label>(), label => label.Text.Contains("reinstall the game"));
        Press(Key.Down);
        Press(Key.Enter);
        Press(Key.Escape);
        Assert.False(List.OrNull() is { IsActive: true });
    }

    [Fact]
    public void The_song_list_opens_at_the_last_played_song()
    {
        LevelController.ins.StartGame(GameMode.FreePlay, "last-lantern", false);
        OpenList();
        Assert.Contains("Last Lantern", Titles);
    }

    [Fact]
    public void Keys_select_a_song_and_its_difficulty_and_start_it()
    {
        OpenList();
        Press(Key.Down);
        Press(Key.Down);
        Press(Key.Right);
        Press(Key.Enter);
        Run(0.3);
        var level = LevelController.ins;
        Assert.Equal(("Game", "pay-the-crow", Difficulty.hard),
            (Scenes.Active, level.GetCurrentSong()!.id, level.gameDifficultMode));
    }

    [Fact]
    public void Enter_selects_the_price_of_a_locked_song_and_only_a_second_press_pays_it()
    {
        PlayerDataStore.SetCoin(120);
        OpenList(new Song { id = "pay-the-crow", weekId = "w", unlockType = SongUnlockType.BY_COIN, numCoinUnlock = 50 });
        Press(Key.Down);
        Press(Key.Enter);
        Assert.Equal((120, "coin"), (PlayerDataStore.GetCoin(), UI.KeyFocus.Focused?.Node.Name));
        Press(Key.Enter);
        Assert.Equal((70, "LevelSelect2"), (PlayerDataStore.GetCoin(), Scenes.Active));
        Press(Key.Enter);
        Run(0.3);
        Assert.Equal("Game", Scenes.Active);
    }

    [Fact]
    public void Enter_starts_an_ad_only_if_its_button_has_the_key_focus()
    {
        (GameConfig.NUMBER_ADS_TO_UNLOCK_SONG, GameConfig.ADVERT_REWARDED) = (1, AdOutcome.earned);
        AdsManager.Init();
        OpenList(new Song { id = "pay-the-crow", weekId = "w", unlockType = SongUnlockType.BY_ADS });
        Press(Key.Down);
        Press(Key.Enter);
        Press(Key.Enter);
        Run();
        Assert.False(AdsManager.IsOnScreen);
        Press(Key.Tab);
        Press(Key.Enter);
        Run();
        Assert.True(AdsManager.IsOnScreen);
    }

    [Fact]
    public void Arrow_keys_change_no_difficulty_in_modes_without_difficulties()
    {
        Open(SceneNames.SCENE_LEVEL_SELECT_CHARACTER_TEST_V2);
        Press(Key.Down);
        Press(Key.Right);
        Assert.Equal((Difficulty.normal, "Play"), (LevelController.ins.gameDifficultMode, UI.KeyFocus.Focused?.Node.Name));
    }

    [Fact]
    public void Tab_moves_from_a_locked_song_to_its_price()
    {
        OpenList(
            new Song { id = "open", weekId = "w" },
            new Song { id = "closed", weekId = "w", unlockType = SongUnlockType.BY_COIN, numCoinUnlock = 50 });
        Press(Key.Down);
        Press(Key.Down);
        Press(Key.Tab);
        Assert.Equal("coin", UI.KeyFocus.Focused?.Node.Name);
        Press(Key.Down);
        Assert.Null(UI.KeyFocus.Focused);
    }

    [Fact]
    public void Scrolling_through_two_thousand_songs_allocates_nothing()
    {
        OpenList([.. Enumerable.Range(0, 2000).Select(i => new Song
        {
            id = $"song-{i}", songName = $"Song {i:0000}", singer = $"Singer {i % 37:00}",
            weekId = $"w{i / 4}", opCharacterIcon = "portraits/corvan",
        })]);
        Assert.Equal(0, Allocations.Least(Scroll)); // only the first rounds create cells and text buffers

        void Scroll()
        {
            List.Scroller.JumpTo(0);
            for (var frame = 0; frame < 200; frame++)
            {
                List.Scroller.View.Offset += 90;
                Run();
            }
        }
    }

    [Fact]
    public void Escape_does_not_stop_a_song_that_was_started_as_soon_as_the_list_appeared()
    {
        PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = nameof(GameMode.FreePlay);
        SceneLoading.Instance.StartLoading();
        Open(SceneNames.SCENE_MODE_SELECT);
        foreach (var key in (Key[])[Key.Down, Key.Enter, Key.Escape]) Press(key);
        Run(2);
        Assert.Equal(SceneNames.SCENE_GAME, Scenes.Active);
    }

    [Theory]
    [InlineData("Play")]
    [InlineData("advert")] // for a closed song
    [InlineData("")] // by keys
    public void A_finger_resting_on_the_back_button_does_not_stop_a_song_from_starting(string button)
    {
        (GameConfig.NUMBER_ADS_TO_UNLOCK_SONG, GameConfig.ADVERT_REWARDED) = (button == "advert" ? 1 : 0, AdOutcome.earned);
        AdsManager.Init();
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(1);
        Tap(Button("Free play"));
        Run(1);
        var area = Button("back").MakeArea();
        var back = Button("back").ToWorld(new((area.Left + area.Right) / 2, (area.Bottom + area.Top) / 2));
        Input.ReportTouch(2, back, TouchPhase.Began, Base.Clock.Seconds);
        Run();
        if (button.Length > 0) Tap(Button(button));
        else foreach (var key in (Key[])[Key.Down, Key.Enter]) Press(key);
        Input.ReportTouch(2, back, TouchPhase.Ended, Base.Clock.Seconds);
        Run(button == "advert" ? 10 : 2);
        Assert.Equal(SceneNames.SCENE_GAME, Scenes.Active);
    }
}
