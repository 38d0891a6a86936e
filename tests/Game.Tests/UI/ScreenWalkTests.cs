using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Achievements;
using Hitline.Game.Ads;
using Hitline.Game.App;
using Hitline.Game.Economy;
using Hitline.Game.Hud;
using Hitline.Game.Leaderboards;
using Hitline.Game.Modes;
using Hitline.Game.Play;
using Hitline.Game.Settings;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Ads;
using Hitline.Rules.Challenges;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

/// <summary>Opens every scene that players see, and every hidden panel in it, in all languages.</summary>
public sealed class ScreenWalkTests : GameTest
{
    // Songs take long to open and have few texts
    static readonly string[] few = ["de", "ja"];

    static readonly string[] forDevelopers =
    [
        "Test", "Demo", "Gallery", "Cast", "Stage", "Playground",
        "RunTools", "Checks", "Beats", "Import", "Pictures", "LevelSelect2",
    ];

    readonly List<string> faults = [];

    [Fact]
    public void All_screens_are_translated_and_have_no_covered_or_cut_off_text()
    {
        // Songs come last, because notices about what they earn would cover the menus
        foreach (var scene in Scenes.Names.Except(forDevelopers).OrderBy(Mode.IsRunScene).ToList())
            foreach (var language in Mode.IsRunScene(scene) ? few : GameConfig.LANGUAGES_CODE)
            {
                SettingController.SetLanguage(language);
                LevelController.ins.SetGameMode(PlayMode.All.Find(mode => mode.Mode.Scene == scene)?.Id ?? GameMode.FreePlay);
                Open(scene);
                Run(scene.Contains(SceneNames.SCENE_GAME_RESULT) ? 7 : 0.5);
                faults.AddRange(ScreenWalk.Faults(scene));
                ShowHidden(Scenes.Root, scene);
            }
        ExpectNoFaults();
    }

    [Fact]
    public void A_new_language_is_applied_to_panels_that_were_open_before()
    {
        SettingController.SetLanguage("ja");
        Open(SceneNames.SCENE_MODE_SELECT);
        var expected = WordsOfPanels();
        SettingController.SetLanguage("de");
        Open(SceneNames.SCENE_MODE_SELECT);
        WordsOfPanels();
        var settings = Scenes.Root.Find<SettingPanel>(withHidden: true)!;
        settings.Show();
        SettingController.SetLanguage("ja");
        Run();
        settings.Hide();
        Assert.Empty(WordsOfPanels().Except(expected));
        Assert.True(expected.Count > 100);
    }

    List<string> WordsOfPanels()
    {
        List<string> words = [];
        foreach (var panel in Hidden(Scenes.Root).ToList())
        {
            panel.Active = true;
            Run(0.5);
            words.AddRange(panel.FindAll<Label>().Select(label => $"{panel.Name}: {label.Text}"));
            panel.Active = false;
            Run();
        }
        return words;
    }

    [Fact]
    public void A_double_click_that_closes_a_panel_presses_nothing_below()
    {
        string[] closing = ["close", "outside", "back", "OK", "Continue"];
        List<string> closed = [];
        foreach (var scene in Scenes.Names.Except(forDevelopers).Where(scene => !Mode.IsRunScene(scene)).ToList())
        {
            Open(scene);
            Run(0.5);
            foreach (var panel in Hidden(Scenes.Root).ToList())
            {
                var buttons = panel.FindAll<Button>(withHidden: true).Where(button => closing.Contains(button.Node.Name));
                foreach (var button in buttons.ToList())
                {
                    if (Scenes.Active != scene || !panel.Exists()) break;
                    panel.Active = true;
                    Run(0.5);
                    if (!UIInput.IsReachable(button)) continue;
                    var name = $"{scene}/{panel.Name}/{button.Node.Name}";
                    foreach (var other in Scenes.FindAll<Button>().Except(panel.FindAll<Button>(withHidden: true)))
                        other.RuntimeClick += () => faults.Add($"{name} presses {other.Node.Name}");
                    Tap(button.Node);
                    if (!panel.Active) closed.Add(name);
                    Tap(button.Node);
                    Run(0.5);
                    foreach (var other in Scenes.FindAll<Button>()) other.RuntimeClick = null;
                }
                if (panel.Exists()) panel.Active = false;
                Run();
            }
        }
        ExpectNoFaults();
        Assert.True(closed.Count > 10, string.Join('\n', closed));
    }

    [Fact]
    public void A_panel_that_fades_in_keeps_touches_from_the_buttons_it_covers()
    {
        var covered = 0;
        foreach (var scene in Scenes.Names.Except(forDevelopers).Where(scene => !Mode.IsRunScene(scene)).ToList())
        {
            Open(scene);
            Run(0.5);
            foreach (var panel in Hidden(Scenes.Root).ToList())
            {
                var below = Scenes.FindAll<Button>().Where(UIInput.IsReachable).ToList();
                panel.Active = true;
                Run();
                var early = below.FindAll(UIInput.IsReachable);
                Run(0.5);
                var late = below.FindAll(UIInput.IsReachable);
                covered += below.Count - late.Count;
                faults.AddRange(early.Except(late).Select(button => $"{scene}/{panel.Name} lets through to {button.Node.Name}"));
                panel.Active = false;
                Run(0.5);
            }
        }
        ExpectNoFaults();
        Assert.True(covered > 10);
    }

    static IEnumerable<Node> Hidden(Node node) => node.Children.SelectMany(child =>
    {
        if (child.Active) return Hidden(child);
        return IsPanel(child) ? [child] : [];
    });

    [Fact]
    public void Reward_popups_fit_on_the_screen_in_every_language()
    {
        foreach (var language in InEveryLanguage())
        {
            Prefs.DeleteAll(); // so that the player owns nothing yet
            SettingController.SetLanguage(language);
            foreach (var reward in (string[])["song", "combo-paper", "tickets-10"])
            {
                RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards([reward], () => { }));
                Run(0.5);
                faults.AddRange(ScreenWalk.Faults(reward));
                Press(Key.Escape);
            }
            var awards = AchievementCollection.Instance.allAchievements.OrderByDescending(award => award.Content.Length);
            foreach (var award in awards.Take(4))
            {
                var rewards = RewardSystem.ins.HandleReceivedRewards(award.rewards);
                RewardSystem.ins.Announce(rewards.Select(item => item with { Award = award.Title, AwardLine = award.Content }));
                Run(0.5);
                faults.AddRange(ScreenWalk.Faults(award.id));
                Press(Key.Escape);
            }
        }
        ExpectNoFaults();
    }

    [Fact]
    public void Daily_gifts_fit_on_the_screen_in_every_language()
    {
        foreach (var language in InEveryLanguage())
        {
            Open(SceneNames.SCENE_MODE_SELECT);
            Scenes.Root.Find<LoginBonusPopup>(withHidden: true)!.Show();
            Run(0.5);
            faults.AddRange(ScreenWalk.Faults(language));
        }
        ExpectNoFaults();
    }

    [Fact]
    public void House_ads_fit_on_the_screen_in_every_language()
    {
        var ads = HouseAds.Create();
        foreach (var language in InEveryLanguage())
        {
            foreach (var _ in ContentFile.Read<HouseAdList>(HouseAdList.File)!.adverts)
            {
                ads.Show(AdKind.Rewarded, _ => { });
                Run(0.1);
                faults.AddRange(ScreenWalk.Faults("advert"));
                ads.page.Node.Active = false;
            }
        }
        ExpectNoFaults();
    }

    [Fact]
    public void Many_gifts_for_one_event_night_fit_on_the_screen()
    {
        var fair = LevelController.ins.eventSongData.eventData!;
        fair.listEventReward.ForEach(gift => gift.weekIndex = 0);
        fair.listEventReward.Add(fair.listEventReward[0]);
        foreach (var language in few)
        {
            SettingController.SetLanguage(language);
            Open(fair.eventId);
            Run(0.5);
            faults.AddRange(ScreenWalk.Faults(language));
        }
        ExpectNoFaults();
    }

    [Fact]
    public void Achievement_notices_fit_on_the_screen_in_every_language()
    {
        foreach (var language in InEveryLanguage())
        {
            var notices = Scenes.Persistent.Find<AchievementNotificationController>()!;
            var longest = AchievementCollection.Instance.allAchievements.OrderByDescending(award => award.Content.Length).Take(4);
            notices.Show([.. ModeAchievement.All, .. longest], []);
            for (var shown = 0; shown < 5; shown++)
            {
                Run(0.5);
                faults.AddRange(ScreenWalk.Faults("notices"));
                Run(5.1);
            }
        }
        ExpectNoFaults();
    }

    [Fact]
    public void Every_dish_fits_on_the_screen_in_every_language()
    {
        foreach (var language in InEveryLanguage())
        {
            LevelController.ins.SetGameMode(GameMode.Food);
            Open("GameFood");
            var (cart, screen) = (Scenes.Root.Find<FoodGameController>()!, Scenes.Root.Find<FoodScreen>()!);
            cart.SkipAnimation();
            foreach (var dish in FoodList.Load().list)
            {
                cart.Table.Open(cart.Table.disks[0]);
                cart.Table.Serve(dish, 1);
                screen.Show(cart.Table);
                Run(0.3);
                faults.AddRange(ScreenWalk.Faults(dish.name));
                cart.Table.Eat(cart.Table.disks[0]);
            }
        }
        ExpectNoFaults();
    }

    [Fact]
    public void Challenge_goals_and_results_fit_on_the_screen_in_every_language()
    {
        var road = ChallengeRoadMap.Instance;
        foreach (var language in InEveryLanguage())
        {
            Look(road.start);
        }
        ExpectNoFaults();

        void Look(ChallengeStop stop)
        {
            foreach (var goal in stop.challengeAchievements)
            {
                Open("Challenge");
                foreach (var closedBy in (ChallengeStop?[])[null, stop])
                {
                    Scenes.Root.Find<ChallengeAchievementDetail>(withHidden: true)!.Show(goal, closedBy);
                    Run(0.5);
                    faults.AddRange(ScreenWalk.Faults(goal.id));
                }
                road.Playing = goal;
                var result = goal.id == "window-shopping" ? RunResult.WIN : RunResult.CHALLENGE_BROKEN;
                DataTransaction.Instance = new(result, new() { score = 123456, missCount = 12, accuracy = 66.67f });
                if (DataTransaction.Instance.IsWin) DataTransaction.Instance = DataTransaction.Instance with { coinBonus = 20 };
                Open(SceneNames.SCENE_CHALLENGE_GAME_RESULT);
                Run(2);
                faults.AddRange(ScreenWalk.Faults($"result of {goal.id}"));
            }
            stop.nextChallenges.ForEach(Look);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Calibration_texts_fit_on_the_screen_in_every_language(bool isWide)
    {
        Screen.Landscape = isWide;
        SettingPanel.Build(NewNode());
        var screen = Scenes.Root.Find<SettingMusicDelayController>(withHidden: true)!;
        screen.Show();
        Run(0.5);
        foreach (var language in InEveryLanguage())
        {
            screen.OnReplay();
            Check("before");
            screen.StartChecking();
            Run(2.8);
            Press(Key.Space);
            Check("meanwhile");
            screen.ApplyOffsetTimeToSlider();
            Check("after");

            void Check(string state)
            {
                Run(0.1);
                faults.AddRange(ScreenWalk.Faults($"{language} {state}"));
            }
        }
        ExpectNoFaults();
    }

    [Theory]
    [InlineData("Game")]
    [InlineData("GameLandscape")]
    public void Game_over_texts_fit_on_the_screen_in_every_language(string scene)
    {
        Open(scene);
        var ui = (GameUI)GameController.THIS!.gameUI!;
        for (var i = 0; i < 12; i++) ui.controller.CurrentRun.Tally.MissNote();
        foreach (var language in InEveryLanguage())
        {
            foreach (var reason in Enum.GetValues<GameOverReason>())
            {
                PreGameOverController.Instance!.gameOverReason = reason;
                ui.ShowReplayScreen();
                Run(0.5);
                faults.AddRange(ScreenWalk.Faults($"{language} {reason}"));
            }
        }
        ExpectNoFaults();
    }

    [Fact]
    public void The_end_of_the_story_fits_on_the_screen_in_every_language()
    {
        foreach (var week in LevelController.ins.weeksInfo)
            LevelController.ins.SetWeekCompleteStatus(GameMode.StoryMode, week.week, true);
        PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = nameof(GameMode.StoryMode);
        foreach (var language in InEveryLanguage())
        {
            LevelController.ins.currentWeek = LevelController.NoWeek;
            Open(SceneNames.SCENE_MODE_SELECT);
            Run(1);
            faults.AddRange(ScreenWalk.Faults("end of the story"));
        }
        ExpectNoFaults();
    }

    [Fact]
    public void Unlock_hints_of_modes_fit_on_the_screen_in_every_language()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        foreach (var language in InEveryLanguage())
        {
            foreach (var mode in PlayMode.All.Where(mode => mode.IsLocked))
            {
                ModeSelectController.ins!.Open(mode);
                Run(0.1);
                faults.AddRange(ScreenWalk.Faults($"{mode.Id}"));
            }
        }
        ExpectNoFaults();
    }

    [Fact]
    public void Online_content_fits_on_the_screen_in_every_language()
    {
        (GameConfig.IS_CALL_API_REQUEST, GameConfig.IS_ENABLE_SONG_LEADERBOARD) = (1, 1);
        GameConfig.SERVER_URL = GameConfig.DISCORD_URL = GameConfig.FACEBOOK_URL = GameConfig.TIKTOK_URL
            = GameConfig.YOUTUBE_URL = GameConfig.PRIVACY_POLICY_URL = GameConfig.STORE_URL = "http://localhost:1";
        (GameConfig.USE_CONFIG_ADS_BANNER, GameConfig.IS_GET_BANNER_FROM_ENGINE) = (1, 1);
        string[] placements = ["home-banner", "home-banner", "home-fullscreen", "support", "week", "result-The Toll Crow"];
        var banners = placements.Select(placement => $$"""
            { "gameId": "Android", "adsId": "{{placement}}", "week": "2030",
              "text": "Claws up!\\nCrab dance at the market. Beginners may sidle in." }
            """);
        GameConfig.BANNER_LIST = $$"""{ "list": [{{string.Join(", ", banners)}}] }""";
        Web.PostToMainThread = _ => { }; // no server answers
        for (var i = 0; i < 20; i++)
        {
            LevelController.ins.songData.listSong.Add(
                new() { id = $"song-{i}", week = 1, myCharacterIcon = $"portraits/singer-{i}" });
        }
        foreach (var language in InEveryLanguage())
        {
            Open(SceneNames.SCENE_HOME);
            Run(0.5);
            faults.AddRange(ScreenWalk.Faults("start"));
            ShowHidden(Scenes.Root, "start");
            LevelController.ins.currentWeek = LevelController.ins.GetMaxWeek();
            Open(SceneNames.SCENE_MODE_SELECT);
            Run(0.5);
            faults.AddRange(ScreenWalk.Faults("hub"));
            ShowHidden(Scenes.Root, "hub");
            SongLeaderboardController.Open(LevelController.ins.songData.listSong[0]); // asks for a player name first
            Run(0.5);
            faults.AddRange(ScreenWalk.Faults("ranks of a song"));
            DataTransaction.Instance = DataTransaction.Instance with { coinBonus = 5 };
            foreach (var mode in (GameMode[])[GameMode.FreePlay, GameMode.StoryMode])
            {
                LevelController.ins.StartGame(mode, "tutorial", isTryWeek: false);
                OpenResult();
                Run(7);
                faults.AddRange(ScreenWalk.Faults($"result of {mode}"));
                if (!Scenes.Root.Find<BannerView>().Exists()) faults.Add($"no banner after {mode}");
            }
        }
        ExpectNoFaults();
    }

    /// <summary>Switches the game to one language after the other, including what is already open.</summary>
    static IEnumerable<string> InEveryLanguage()
    {
        foreach (var language in GameConfig.LANGUAGES_CODE)
        {
            SettingController.SetLanguage(language);
            foreach (var caption in Scenes.FindAll<TextTranslatorUI>(withHidden: true).ToList()) caption.OnUpdateTextLandguage();
            yield return language;
        }
    }

    void ExpectNoFaults() => Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct().Order()));

    // Panels are hidden canvases, or hidden objects that cover one.
    void ShowHidden(Node node, string screen)
    {
        foreach (var child in node.Children.ToList())
        {
            if (child.Active)
            {
                ShowHidden(child, screen);
                continue;
            }
            if (!IsPanel(child)) continue;
            var open = node.Children.Where(other => other.Active).ToList();
            child.Active = true;
            Run(0.5);
            var name = $"{screen}/{child.Name}";
            faults.AddRange(ScreenWalk.Faults(name));
            ShowHidden(child, name);
            // Also closes panels that this one has opened
            foreach (var other in node.Children.Except(open).ToList()) other.Active = false;
            Run();
        }
    }

    // Skips the calibration, which loads a song each time and has its own test
    static bool IsPanel(Node node) => node.Get<SettingMusicDelayController>() is null && IsWide(node);

    static bool IsWide(Node node) => node.Get<Canvas>() is not null
        || (node.Area is { } area && node.FindAbove<Canvas>() is not null
            && area.Width >= Screen.Width * 0.9f && area.Height >= Screen.Height * 0.9f);
}
