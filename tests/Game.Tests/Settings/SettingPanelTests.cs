using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Achievements;
using Hitline.Game.Economy;
using Hitline.Game.Settings;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class SettingPanelTests : GameTest
{
    readonly SettingPanel panel;

    public SettingPanelTests()
    {
        panel = SettingPanel.Build(NewNode());
        panel.Show();
        Run();
        Run();
    }

    Node Find(string name) => panel.Node.FindAll<Control>(withHidden: true).First(control => control.Node.Name == name).Node;

    [Fact]
    public void A_switch_saves_its_setting_and_shows_it_when_reopened()
    {
        Tap(Find("Combo"));
        Assert.False(SettingController.IsShowCombo);
        var next = SettingPanel.Build(NewNode("next"));
        next.Show();
        Run(0.1);
        var combo = next.Node.FindAll<Control>().First(control => control.Node.Name == "Combo");
        Assert.False(combo.Node.Find<UI.CheckBoxAnimation>()!.isEnable);
    }

    [Fact]
    public void Only_settings_that_no_code_reads_are_hidden()
    {
        var source = Path.Combine(Folder.Content.Root, "../src");
        var code = string.Concat(Directory.EnumerateFiles(source, "*.cs", SearchOption.AllDirectories)
            .Where(file => Path.GetFileName(file) != "SettingPanel.cs").Select(File.ReadAllText));
        foreach (var field in typeof(SettingController).GetFields())
        {
            if (!SettingPanel.UnusedSettings.Contains(field.GetValue(null))) continue;
            Assert.False(code.Contains($"SettingController.{field.Name}"),
                $"{field.Name} is read now: take it out of SettingPanel.UnusedSettings");
        }
        Assert.DoesNotContain(panel.Node.FindAll<Control>(), control => control.Node.Name == "Vibration");
    }

    [Fact]
    public void All_settings_fit_on_the_page_in_every_language()
    {
        List<string> longer = [];
        for (var language = 0; language < GameConfig.LANGUAGES_CODE.Length; language++)
        {
            SettingController.CurrentLanguage.Value = language;
            panel.OnUpdateLanguageText();
            Run(0.1);
            if (panel.Node.Find<ScrollView>()!.MaxOffset is > 0 and var hidden)
                longer.Add($"{GameConfig.LANGUAGES_CODE[language]}: {hidden}");
        }
        Assert.Empty(longer);
    }

    [Theory]
    [InlineData("Hit line", 1, 2, 0)]
    [InlineData("Quality", 2, 3, 0)]
    [InlineData("Language", 1, 2, 3)]
    public void Steppers_change_a_setting_and_wrap_around(string name, int before, int then, int last)
    {
        Func<int> value = name switch
        {
            "Hit line" => () => SettingController.TapAreaPositionSetting,
            "Quality" => () => SettingController.Quality,
            _ => () => SettingController.CurrentLanguage,
        };
        var plus = panel.Node.FindAll<Stepper>().First(stepper => stepper.Node.Name == name).Node.Child("plus")!;
        Assert.Equal(before, value());
        Tap(plus);
        Assert.Equal(then, value());
        Tap(plus);
        Assert.Equal(last, value());
    }

    [Fact]
    public void Changing_the_language_updates_decimal_separators_at_once()
    {
        Tap(StepperOf("Language").Node.Child("minus")!);
        Assert.Equal("2,7", StepperOf("Ball sensitivity").Node.Child("room")!.Find<Label>()!.Text);

        Stepper StepperOf(string name) => panel.Node.FindAll<Stepper>().First(stepper => stepper.Node.Name == name);
    }

    [Fact]
    public void Reopening_the_settings_keeps_the_selected_output_device()
    {
        Tap(Find("headphones"));
        Press(Key.Escape);
        panel.Show();
        Run();
        Assert.Equal("bluetooth", SettingController.CurrentAudioOutputDeviceSelected);
    }

    [Fact]
    public void Selected_headphones_and_their_delay_are_kept_after_a_restart()
    {
        Prefs.Open(Folder.Data);
        Tap(Find("headphones"));
        Tap(panel.Node.FindAll<Stepper>().First(stepper => stepper.Node.Name == "outputs").Node.Child("minus")!);
        Prefs.Open(Folder.Data);
        Assert.Equal(("bluetooth", -10),
            (SettingController.CurrentAudioOutputDeviceSelected, SettingController.TimeNoteDelay("bluetooth").Value));
    }

    [Fact]
    public void A_new_language_is_applied_to_the_screen_below_when_the_settings_close()
    {
        var caption = UI.Kit.Caption(UI.Kit.Canvas(NewNode("menu"), "menu"), "Free play", 42);
        Run(0.1);
        Tap(panel.Node.FindAll<Stepper>().First(stepper => stepper.Node.Name == "Language").Node.Child("room")!.Child("value")!);
        Tap(Find("de"));
        Assert.Equal("Free play", caption.Text);
        Press(Key.Escape);
        Press(Key.Escape);
        Assert.False(panel.Node.Active);
        Assert.Equal("Freies Spiel", caption.Text);
    }

    [Fact]
    public void Clearing_all_data_resets_the_game_to_its_initial_state()
    {
        UI.CommonPopup.Build(NewNode("popup"));
        SettingController.CurrentLanguage.Value = Array.IndexOf(GameConfig.LANGUAGES_CODE, "ja");
        var rewards = Scenes.Persistent.Find<RewardReceivedPopup>()!;
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"]));
        Run(0.1);
        rewards.Hide();
        PlayerDataStore.AddCoin(50);
        SettingController.IsShowCombo.Value = false;
        LevelController.ins.UnlockWeek(1, GameMode.StoryMode);
        LevelController.ins.gameDifficultMode = Difficulty.hell;
        LevelController.ins.SetGameMode(GameMode.CharacterTestV2); // has no tutorial
        PlayerDataStore.isFirstHomeVisit = false;
        BoostSpeedState.Active = BoostType.SpeedUp;
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"]), delay: 4);
        var notices = Scenes.Persistent.Find<AchievementNotificationController>()!;
        notices.Show([.. ModeAchievement.All], []);
        var counted = AchievementCollection.Instance;
        Tap(Find("Clear all data"));
        Tap(Find("Clear all data")); // a double click does not close the question again
        Assert.True(UI.CommonPopup.ins!.IsShown);
        Run(0.4);
        Tap(Button("button1"));
        Run();

        Assert.Equal(SceneNames.SCENE_HOME, Scenes.Active);
        Assert.Equal((GameConfig.DEFAULT_PLAYER_COIN, true), (PlayerDataStore.GetCoin(), SettingController.IsShowCombo));
        Assert.NotSame(counted, AchievementCollection.Instance);
        Assert.True(LevelController.ins.IsWeekUnlocked(GameMode.StoryMode, 0));
        Assert.False(LevelController.ins.IsWeekUnlocked(GameMode.StoryMode, 1));
        Assert.Equal((Difficulty.normal, true), (LevelController.ins.gameDifficultMode, PlayerDataStore.isTutorialRun));
        Assert.Equal((BoostType.None, false), (BoostSpeedState.Active, RewardSystem.ins.HasNews));
        var captions = rewards.Node.FindAll<Label>(withHidden: true).Select(label => label.Text);
        Assert.Contains(TextTranslator.Translate("You received"), captions); // in the first language again
        Open("Test");
        Run(0.1);
        Assert.Empty(notices.Node.Child("notices")!.Children); // about deleted awards
    }
}
