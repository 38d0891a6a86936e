using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class HouseAdTests : RunTest
{
    readonly List<string> heard = [];

    static AdPage Page => Scenes.Persistent.Find<AdPage>(withHidden: true)!;

    void Ask()
    {
        AdsManager.ShowRewardedInterstitialAd(() => heard.Add("earned"), () => heard.Add("failed"), () => heard.Add("skipped"));
        Run();
    }

    [Fact]
    public void Default_settings_show_no_unrequested_ads()
    {
        PlayerDataStore.GameLaunchCount.Value = PlayerDataStore.SongPlayCount.Value = 1000;
        AdsManager.Init();
        Run();
        var later = Clock.Seconds + 3000;
        Clock.RealTime = () => later;
        foreach (var isMain in (bool[])[true, false])
            AdsManager.ShowAdsAndLoading(isMain, isShown => heard.Add($"shown: {isShown}"));
        Assert.Equal(["shown: False", "shown: False"], heard);
        Assert.Equal((false, 0), (AdsManager.AppOpen_LoadAds(() => { }), AdsManager.BannerHeight));
    }

    [Theory]
    [InlineData(AdOutcome.earned, "earned")]
    [InlineData(AdOutcome.skipped, "skipped")]
    [InlineData(AdOutcome.unavailable, "failed")]
    [InlineData(AdOutcome.fails, "failed")]
    public void Settings_decide_how_ads_end(AdOutcome outcome, string expected)
    {
        GameConfig.ADVERT_REWARDED_INTERSTITIAL = outcome;
        AdsManager.Init();
        Run();
        Ask();
        Run(10);
        Assert.Equal((expected, false), (Assert.Single(heard), Page.IsActive));
    }

    [Fact]
    public void Ads_are_still_available_after_hours_on_one_screen()
    {
        AdsManager.Init();
        Run();
        var later = Clock.Now.AddHours(2);
        Clock.LocalTime = () => later;
        Run(0.1);
        Ask();
        Assert.True(Page.IsActive);
    }

    [Theory]
    [InlineData(1, "Skip", "skipped")]
    [InlineData(8.1, "Continue", "earned")]
    public void Ads_can_be_watched_or_skipped_and_block_touches_to_the_screen_below(
        double seconds, string button, string expected)
    {
        var canvas = NewNode().Canvas("below");
        canvas.Plate("all of it", "").Stretch().Add(new Button { Click = () => heard.Add("below") });
        Ask();
        Run(seconds);
        Assert.Empty(heard);
        Tap(Page.Node.Child(button)!);
        Tap(Page.Node.Child(button)!);
        Assert.Equal((expected, false), (Assert.Single(heard), Page.IsActive));
    }

    [Theory]
    [InlineData(7, 0)]
    [InlineData(8.1, 1)]
    public void Ads_earn_their_reward_even_if_the_game_is_closed_at_once(double seconds, int rewards)
    {
        Ask();
        Run(seconds);
        App.App.Close();
        Assert.Equal(rewards, heard.Count(result => result == "earned"));
    }

    [Fact]
    public void Ads_keep_running_while_the_game_is_suspended_and_Enter_closes_them()
    {
        Ask();
        Run(1);
        var back = Clock.Now.AddSeconds(8);
        Loop.Suspend();
        Clock.LocalTime = () => back;
        Loop.Resume();
        Run(0.1);
        Press(Key.Enter);
        Assert.Equal("earned", Assert.Single(heard));
    }

    [Fact]
    public void Returning_to_the_game_shows_an_app_open_ad()
    {
        GameConfig.ADVERTS_REMOVED = 0;
        PlayerDataStore.GameLaunchCount.Value = GameConfig.NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;
        Open(SceneNames.SCENE_MODE_SELECT);
        AdsManager.AppOpen_LoadAds(() => { });
        Run(0.1);
        var (back, seconds) = (Clock.Now.AddHours(1), Clock.Seconds + 3600);
        Loop.Suspend();
        (Clock.LocalTime, Clock.RealTime) = (() => back, () => seconds);
        Loop.Resume();
        Run(0.1);
        Press(Key.Enter);
        Assert.True(Page.IsActive);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_banner_is_hidden_during_a_run_and_returns_after_it(bool isSungToItsEnd)
    {
        GameConfig.ADVERTS_REMOVED = 0;
        AdsManager.showBannerView();
        Play("pay-the-crow", GameMode.FreePlay);
        Run(1);
        Assert.Equal(0, AdsManager.BannerHeight);
        if (isSungToItsEnd) Game.Ending.GoToResultScreen(RunResult.WIN);
        else Game.GoToHome();
        Run(2);
        Assert.NotEqual(0, AdsManager.BannerHeight);
    }

    [Theory]
    [InlineData("Play again")]
    [InlineData("Play")]
    public void No_app_open_ad_is_shown_while_a_song_starts(string button)
    {
        GameConfig.ADVERTS_REMOVED = 0;
        PlayerDataStore.GameLaunchCount.Value = GameConfig.NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;
        OpenSong("pay-the-crow");
        if (button == "Play again") OpenResult();
        else
        {
            PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = nameof(GameMode.FreePlay);
            Open(SceneNames.SCENE_MODE_SELECT);
        }
        AdsManager.AppOpen_LoadAds(() => { });
        Run(7);
        Tap(Button(button));
        var seconds = Clock.Seconds + 3600;
        Loop.Suspend();
        Clock.RealTime = () => seconds;
        Loop.Resume();
        Run(1);
        Assert.Equal((SceneNames.SCENE_GAME, false), (Scenes.Active, Page.IsActive));
    }

    [Fact]
    public void A_paused_dialog_resumes_only_after_the_ad_ends()
    {
        GameConfig.ADVERTS_REMOVED = 0;
        AdsManager.Init();
        OpenSong("heavy-lid", GameMode.StoryMode, talks: true);
        Ui.pause.Open();
        var (paused, later) = (GameTime.Now, Clock.Seconds + 100);
        Clock.RealTime = () => later;
        Ui.pause.Continue();
        Run(4.1);
        Assert.Equal((true, paused), (Page.IsActive, GameTime.Now));
        Tap(Page.Node.Child("Continue")!);
        Run(0.5);
        Assert.Equal(paused + 0.5, GameTime.Now, 0.1);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void App_open_ads_pause_the_music_and_resume_it_only_if_it_was_playing(bool plays)
    {
        GameConfig.ADVERTS_REMOVED = 0;
        PlayerDataStore.GameLaunchCount.Value = GameConfig.NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;
        var music = AudioManager2.Instance;
        if (plays) music.PlayBGMusic(Resources.Find<Sound>("Audio/menu"), fade: false);
        AdsManager.AppOpen_LoadAds(() => AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: false));
        Run(0.1);
        Assert.Equal((true, false), (Page.IsActive, music.IsPlayingBGM()));
        Run(4);
        Tap(Page.Node.Child("Continue")!);
        Assert.Equal((false, plays), (Page.IsActive, music.IsPlayingBGM()));
    }

    [Theory]
    [InlineData("Home")]
    [InlineData("ModeSelect5")]
    [InlineData("GameResult")]
    [InlineData("GameLandscape")]
    public void Buttons_are_placed_above_the_banner(string scene)
    {
        GameConfig.ADVERTS_REMOVED = 0;
        AdsManager.showBannerView();
        Open(scene);
        Run(0.5);
        AdsManager.showBannerView();
        Run();
        var strip = Scenes.Persistent.Find<AdStrip>()!.Node;
        var top = strip.ToWorld(new(0, strip.MakeArea().Top)).Y;
        Assert.Equal(168, top, 0.1);
        foreach (var cover in Scenes.FindAll<Canvas>(withHidden: true)) cover.Node.Active = true;
        foreach (var button in Scenes.FindAll<Button>())
        {
            if (button.Node.Parent == strip.Parent || button.Node.FindAbove<ClipMask>() is not null) continue;
            var foot = button.Node.ToWorld(new(0, button.Node.MakeArea().Bottom)).Y;
            Assert.True(foot > top - 1, $"{button.Node.Name} lies under the banner");
        }
    }

    [Fact]
    public void Every_house_ad_has_a_picture()
    {
        var ads = ContentFile.Read<HouseAdList>(HouseAdList.File)!.adverts;
        Assert.NotEmpty(ads);
        Assert.All(ads, ad => Assert.True(Atlas.Get("adverts").Has(ad.picture)));
    }

    [Theory]
    [InlineData(GameMode.FreePlay, 0, -4.5f, -3 + 168 / 192f)]
    [InlineData(GameMode.FreePlayNoteUp, 0, -0.0625f, -0.0625f)] // far from the banner
    [InlineData(GameMode.FreePlayLandscape, 1, -2.954f, -4.13f + 168 * 8.9f / 1080 + 1.3f)]
    public void A_low_hit_line_moves_up_for_the_banner(GameMode mode, int position, float alone, float withBanner)
    {
        GameConfig.ADVERTS_REMOVED = 0;
        SettingController.TapAreaPositionSetting.Value = position;
        LevelController.ins.tapAreaControlMode = 2;
        Play("pay-the-crow", mode);
        Assert.Equal(alone, Game.Layout.HitLineY, 3);
        // From now on, the banner also shows during songs
        PlayerDataStore.SongPlayCount.Value = GameConfig.NUM_LEVEL_SHOW_BANNER_IN_GAME;
        AdsManager.showBannerView();
        Run(0.1);
        Assert.Equal(withBanner, Game.Layout.HitLineY, 3);
        Assert.Equal(168, Scenes.Persistent.Find<AdStrip>()!.Node.MakeArea().Height);

        var presses = 0;
        Game.RunEventRaised += runEvent => presses += runEvent.Type is RunEventType.FreeTap or RunEventType.WrongTap ? 1 : 0;
        // Slightly below the hit line
        Tap(Game.mainCamera.WorldToScreen(Game.Layout.PositionOf(Side.Player, 0, 0)) with { Y = 100 });
        Assert.Equal(1, presses);
    }
}
