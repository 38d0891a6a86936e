using System.Drawing;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class SongCellTests : SongListTest
{
    const double AdSeconds = 9;

    sealed class AnyScreen : SceneController;

    static void SetAdOutcome(AdOutcome outcome)
    {
        GameConfig.ADVERT_REWARDED = outcome;
        AdsManager.Init();
    }

    static Song Shipped(string id) => SongData.Load("SongData").listSong.Find(song => song.id == id)!;

    [Fact]
    public void The_chosen_difficulty_applies_to_all_songs_and_only_one_song_starts()
    {
        OpenList();
        var starts = 0;
        Log.Written += (_, line) => starts += line.Contains("PlaySong") ? 1 : 0;
        Tap(In(2, "Hell"));
        Assert.All(Scenes.FindAll<SelectMode>(),
            strip => Assert.Equal([false, false, false, true], strip.listDifficultMode.Select(mark => mark.Active)));
        Tap(In(1, "Play"));
        Tap(In(2, "Play"));
        Run(0.3);
        var level = LevelController.ins;
        Assert.Equal(("pay-the-crow", Difficulty.hell, 1), (level.GetCurrentSong()!.id, level.gameDifficultMode, starts));
    }

    [Fact]
    public void An_ad_may_be_shown_before_a_song_which_then_starts()
    {
        PlayerDataStore.GameLaunchCount.Value = GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS;
        (GameConfig.ADVERTS_REMOVED, GameConfig.ADVERT_INTERSTITIAL) = (0, AdOutcome.earned);
        AdsManager.Init();
        OpenList();
        var now = Clock.Seconds + GameConfig.TIME_BETWEEN_TWO_ADS_VIDEO_2;
        Clock.RealTime = () => now;
        Tap(In(0, "Play"));
        Run(0.5);
        Assert.Equal(("LevelSelect2", true), (Scenes.Active, AdsManager.IsOnScreen));
        Run(AdSeconds);
        Assert.Equal("Game", Scenes.Active);
    }

    [Fact]
    public void Songs_are_unlocked_with_coins_only_once_and_only_if_there_are_enough()
    {
        OpenList();
        List.ShowSong("wingbeat");
        Tap(In(5, "coin"));
        Assert.Equal((100, "Not enough coins!"), (PlayerDataStore.GetCoin(), Toasts));

        PlayerDataStore.SetCoin(120);
        var button = In(5, "coin").Get<Button>()!;
        button.Click!();
        button.Click!();
        Run();
        Assert.Equal((0, true), (PlayerDataStore.GetCoin(), In(5, "Play").IsActive));
        Assert.Equal("LevelSelect2", Scenes.Active);
    }

    [Fact]
    public void Songs_with_missing_music_can_be_neither_bought_nor_started()
    {
        PlayerDataStore.SetCoin(500);
        OpenList(
            new Song { id = "lost", weekId = "w", unlockType = SongUnlockType.BY_COIN, numCoinUnlock = 50 },
            new Song { id = "gone", weekId = "w" });
        Tap(In(0, "coin"));
        Tap(In(1, "Play"));
        Run(0.3);
        Assert.Equal((500, "LevelSelect2"), (PlayerDataStore.GetCoin(), Scenes.Active));
        Assert.Contains("This song is not available right now.", Toasts);
        Assert.False(List.Scroller.CellAt(0)!.Get<SongUI>()!.State!.Song.IsUnlocked(GameMode.FreePlay));
    }

    [Fact]
    public void Skipped_ads_do_not_count_towards_an_unlock_and_the_song_list_stays_usable()
    {
        GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 2;
        SetAdOutcome(AdOutcome.skipped);
        OpenList();
        Tap(In(1, "advert"));
        Run(1.2);
        Assert.Equal(("You skipped the ad.", 0, false),
            (Toasts, PlayerDataStore.GetSongAdsCount(GameMode.FreePlay, "pay-the-crow"), SceneLoading.Instance.IsShown));

        SetAdOutcome(AdOutcome.earned);
        Run();
        Tap(In(1, "advert"));
        Run(AdSeconds);
        Assert.Equal(("Game", "pay-the-crow"), (Scenes.Active, LevelController.ins.GetCurrentSong()!.id));
        OpenList();
        Assert.Equal(1, List.Scroller.CellAt(1)!.Get<SongUI>()!.State!.AdsLeft);
        GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 1; // the song has become cheaper
        OpenList();
        Assert.Equal(1, List.Scroller.CellAt(1)!.Get<SongUI>()!.State!.AdsLeft);
    }

    [Fact]
    public void The_song_list_stays_usable_after_an_unlock_in_automatic_play()
    {
        (GameConfig.NUMBER_ADS_TO_UNLOCK_SONG, GameConfig.AUTO_PLAY) = (1, true);
        OpenList();
        Tap(In(1, "advert"));
        Run(0.5);
        Assert.Equal(("LevelSelect2", false), (Scenes.Active, SceneLoading.Instance.IsShown));
        Tap(In(1, "Play"));
        Run(0.3);
        Assert.Equal("Game", Scenes.Active);
    }

    [Theory]
    [InlineData("direction-up")]
    [InlineData("swap")]
    public void Song_option_icons_ask_for_confirmation_before_an_ad_starts(string icon)
    {
        SetAdOutcome(AdOutcome.earned);
        OpenList();
        Tap(In(2, icon));
        Run(0.5);
        Press(Key.Enter); // has no effect, as an answer has to be chosen
        Assert.Equal((false, true), (AdsManager.IsOnScreen, CommonPopup.ins!.IsShown));
        Tap(Button("button1"));
        Assert.True(AdsManager.IsOnScreen);
        Run(AdSeconds);
        var song = List.Scroller.CellAt(2)!.Get<SongUI>()!;
        Assert.Equal(icon == "swap", song.Node.Find<SwapCharacterSelect>()!.isSwapCharacter);
        Assert.Equal(icon != "swap", song.State!.IsNoteUp);
    }

    [Fact]
    public void Rising_notes_are_chosen_per_song_and_only_where_available_and_unlocked()
    {
        var options = new SongListOptions { Switches = () => [SelectGameNoteDirection.Build] };
        var song = SongUI.Build(NewNode().Canvas("cells"), options).Get<SongUI>()!;
        var select = song.Node.Find<SelectGameNoteDirection>(withHidden: true)!;
        var open = new SongState(Shipped("sideways"), GameMode.FreePlay);
        open.UnlockNoteUp();
        song.SetInfo(open, 1);
        select.SwapGameNote();

        var without = new SongState(Shipped("pinch"), GameMode.FreePlay) { NoteDirection = NoteDirection.DOWN_TO_UP };
        song.SetInfo(without, 2);
        Assert.Equal((false, false), (select.Node.Active, without.IsNoteUp));

        var closed = new SongState(Shipped("five-oars"), GameMode.FreePlay) { NoteDirection = NoteDirection.DOWN_TO_UP };
        song.SetInfo(closed, 3);
        Assert.Equal((true, false), (select.Node.Active, closed.IsNoteUp));
        select.SwapGameNote();
        Assert.False(closed.IsNoteUp);

        song.SetInfo(open, 1);
        Assert.Equal((true, true), (select.Node.Active, open.IsNoteUp));
    }

    [Fact]
    public void Modes_can_show_a_prompt_before_a_song_starts()
    {
        Action? goOn = null;
        var screen = NewNode().Canvas("screen");
        screen.Add<AnyScreen>();
        var song = SongUI.Build(screen, new SongListOptions { BeforePlay = (_, start) => goOn = start }).Get<SongUI>()!;
        song.SetInfo(new SongState(Shipped("pay-the-crow"), GameMode.FreePlay), 1);
        song.Play();
        song.viewAdsToUnlock();
        Run(0.5);
        Assert.Equal("Test", Scenes.Active);
        goOn!();
        Run(0.5);
        Assert.Equal("Game", Scenes.Active);
    }

    [Fact]
    public void A_locked_song_does_not_inherit_swapped_parts_from_its_reused_cell()
    {
        var song = SongUI.Build(NewNode().Canvas("cells")).Get<SongUI>()!;
        var select = song.Node.Find<SwapCharacterSelect>(withHidden: true)!;
        var open = new SongState(Shipped("sideways"), GameMode.FreePlay);
        open.UnlockSecondCharacter();
        song.SetInfo(open, 1);
        select.SwapCharacter();
        Assert.True(select.isSwapCharacter);
        GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 2;
        song.SetInfo(new SongState(Shipped("wingbeat"), GameMode.FreePlay), 2);
        Assert.False(select.isSwapCharacter);
    }

    [Theory]
    [InlineData("file:///bin/sh", 0)]
    [InlineData("calc.exe", 0)]
    [InlineData("https://example.org/more", 1)]
    public void Ads_in_the_song_list_open_only_web_pages(string url, int opened)
    {
        var pages = 0;
        Links.Opener = _ => pages++;
        var ad = new Song { id = "ad", weekId = "w", songName = "More songs", songAdsUrl = url };
        LevelController.ins.UpdateSongDataAds(new() { listSong = [ad] });
        OpenList();
        var last = List.Count - 1;
        List.Scroller.JumpTo(last);
        Run();
        Assert.Contains("[ADS]", Titles);
        Tap(In(last, "Play"));
        Assert.Equal((opened, "LevelSelect2"), (pages, Scenes.Active));
    }

    [Theory]
    [InlineData("swap"), InlineData("direction-up"), InlineData("options"), InlineData("favorite")]
    public void Tooltips_cover_no_button(string icon)
    {
        OpenList();
        Input.Pointer = MiddleOf(In(1, icon));
        Run(0.5);
        var tooltip = PlaceOf(Scenes.Root.Child("tooltip/plate")!);
        Assert.DoesNotContain(Scenes.Root.FindAll<Button>(), button => PlaceOf(button.Node).IntersectsWith(tooltip));

        static RectangleF PlaceOf(Node node)
        {
            var area = node.MakeArea();
            var corner = node.ToWorld(new(area.Left, area.Bottom));
            return new(new(corner), new(node.ToWorld(new(area.Right, area.Top)) - corner));
        }
    }
}
