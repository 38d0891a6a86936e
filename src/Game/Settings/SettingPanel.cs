using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.App;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Settings;

namespace Hitline.Game.Settings;

/// <summary>The settings, shown over a menu or a paused run. Every control saves its value at once.</summary>
public sealed class SettingPanel : Component
{
    const float FootHeight = 116;

    static readonly string[] qualityNames = ["VeryLow", "Low", "MEDIUM", "High"];
    static readonly string[] hitLineNames = ["LOW", "MEDIUM", "HIGH"];

    /// <summary>Settings that no code uses yet, hidden from players. Remove a setting from here once it is used.</summary>
    public static IReadOnlyList<object> UnusedSettings { get; } =
    [
        SettingController.isVibration,
    ];

    readonly List<Stepper> steppers = [];
    List<int> fpsOptions = [30, 60];
    int languageWhenShown;
    Label version = null!;
    Stepper delay = null!;
    Node speaker = null!, headphones = null!, languages = null!;
    SettingMusicDelayController calibration = null!;
    SettingAdjustLatencyAudioController check = null!;

    /// <summary>Raised when the panel has closed. A paused run then applies the changed settings.</summary>
    public event Action? Closed;

    /// <summary>Adds the panel to a scene, hidden at first.</summary>
    public static SettingPanel Build(Node scene)
    {
        var canvas = scene.Canvas("settings", PanelOrders.Settings);
        canvas.Active = false;
        var panel = canvas.Add<SettingPanel>();
        canvas.Add(new BackKey { Press = panel.Hide });
        canvas.Add(new FadeTransition(canvas) { TakesTouchesAtOnce = true });
        canvas.Background();
        canvas.Header("Settings", panel.Hide);
        var page = canvas.Page(top: Kit.PageTop, bottom: 198);
        BuildSwitches(page.Section("switches", gap: 6, cells: 2, cellGap: 12, padding: new(18, 16, 14, 26)));
        panel.BuildValues(page.Section("values", gap: 10, padding: new(24, 28, 24, 28)));
        var foot = canvas.Box("foot").Sized(Kit.PageWidth, FootHeight).Bottom(62).Row(gap: 18);
        foot.Button("Clear downloads", "dusk", TextSize.Medium, panel.ClearDownloads, "trash").Node.Tall(FootHeight).Flex();
        foot.Button("Clear all data", "danger", TextSize.Medium, panel.AskToClearData, "warning").Node.Tall(FootHeight).Flex();
        panel.version = canvas.Text("version", 30, Theme.Mist, Align.Center);
        panel.version.Node.Bottom(10);
        panel.languages = LanguageSettingPopup.Build(canvas, panel);
        panel.calibration = SettingMusicDelayController.Build(scene, panel);
        panel.check = SettingAdjustLatencyAudioController.Build(scene, panel);
        return panel;
    }

    public void Show() => Node.Active = true;

    public void Hide() => Node.Active = false;

    /// <summary>Refreshes the delay of the chosen output after a calibration.</summary>
    public void UpdateDelayTimeText() => delay.Refresh();

    /// <summary>Shows the name of the chosen language, and translates the texts of the panel.</summary>
    public void OnUpdateLanguageText()
    {
        SettingController.ApplyLanguage();
        RefreshValues();
        foreach (var caption in Node.FindAll<TextTranslatorUI>(withHidden: true)) caption.OnUpdateTextLandguage();
    }

    protected override void OnShow()
    {
        languageWhenShown = SettingController.CurrentLanguage;
        if (SettingController.maxFPS > 60) fpsOptions = [30, 60, SettingController.maxFPS];
        ShowOutput();
        RefreshValues();
    }

    protected override void OnHide()
    {
        if (Scenes.IsUnloading) return;
        Closed?.Invoke();
        if (SettingController.CurrentLanguage == languageWhenShown) return;
        foreach (var caption in Scenes.FindAll<TextTranslatorUI>(withHidden: true).ToList()) caption.OnUpdateTextLandguage();
    }

    void RefreshValues()
    {
        foreach (var stepper in steppers) stepper.Refresh();
        version.Text = TextTranslator.Translate("version ") + GameConfig.GAME_VERSION_STR;
    }

    static void BuildSwitches(Node panel)
    {
        Add("Sound effects", SettingController.isSfxOn, AudioManager2.Instance.EffectOn);
        Add("Music", SettingController.isBgMusicOn, AudioManager2.Instance.MusicOn);
        Add("Vibration", SettingController.isVibration);
        Add("Opponent notes", SettingController.isDisplayOpNote);
        Add("Judgement text", SettingController.IsShowRating);
        Add("Combo", SettingController.IsShowCombo);
        Add("Note splashes", SettingController.IsShowNoteSplash);
        Add("Flashing lights", SettingController.isFlashLightEnable);
        Add("Frame rate display", SettingController.IsShowFPS);
        Add("Song length bar", SettingController.IsShowSongLength);
        Add("Score and health", SettingController.IsShowHUD);
        Add("Gun sounds", SettingController.IsGunSFXOn);
        Add("Merge close notes", SettingController.IsCombineNote);
        Add("See-through lanes", SettingController.TapAreaTransparentEnabled);

        void Add(string caption, Saved<bool> setting, Action<bool>? changed = null) =>
            SettingSwitch.Add(panel, caption, setting, changed).Active = !UnusedSettings.Contains(setting);
    }

    void BuildValues(Node panel)
    {
        Add("Hit line",
            () => hitLineNames[Math.Clamp(SettingController.TapAreaPositionSetting, 0, hitLineNames.Length - 1)],
            step => Cycle(SettingController.TapAreaPositionSetting, step, hitLineNames.Length));
        BuildDelay(panel);
        Add("Ball sensitivity",
            () => SettingController.PlayerSensitivity.Value.ToString("0.#", CultureInfo.CurrentCulture),
            step =>
            {
                var next = Math.Clamp(SettingController.PlayerSensitivity + step * 0.1f, 0.5f, 10);
                SettingController.PlayerSensitivity.Value = MathF.Round(next * 10) / 10;
            });
        Add("Quality",
            () => qualityNames[Math.Clamp(SettingController.Quality, 0, qualityNames.Length - 1)],
            step => Cycle(SettingController.Quality, step, qualityNames.Length));
        Add("Frame rate", () => $"{SettingController.FPS.Value}", step =>
        {
            var at = fpsOptions.IndexOf(SettingController.FPS);
            SettingController.FPS.Value = fpsOptions[at < 0 && step < 0 ? ^1 : (at + step + fpsOptions.Count) % fpsOptions.Count];
        });
        var language = Add("Language", () => SettingController.CurrentLanguageName, step =>
        {
            Cycle(SettingController.CurrentLanguage, step, GameConfig.LANGUAGES_CODE.Length);
            OnUpdateLanguageText();
        });
        language.Node.Active = GameConfig.SETTING_LANGUAGE_ENABLE >= 1;
        language.MakeValueButton(() => languages.Active = true);

        Stepper Add(string caption, Func<string> show, Action<int> step)
        {
            steppers.Add(Stepper.Add(panel, caption, show, step));
            return steppers[^1];
        }

        static void Cycle(Saved<int> value, int step, int count) => value.Value = (value + step + count) % count;
    }

    /// <summary>Each audio output has its own delay, and there are two ways to measure it.</summary>
    void BuildDelay(Node panel)
    {
        var title = panel.Box("delay").Row(gap: 30);
        title.Caption("Note delay", TextSize.Medium);
        var hint = title.Box("hint").Flex().Column();
        hint.Paragraph("Headphones? They get a delay of their own.", 30, Theme.Muted, Align.Right);
        var outputs = panel.Box("outputs").Row(minHeight: Stepper.Height);
        speaker = Output("speaker", "");
        outputs.Space(12);
        headphones = Output("headphones", SettingController.Headphones);
        outputs.Space().Flex();
        delay = Stepper.AddTo(outputs, () => $"{Delay.Value:0} ms", step =>
        {
            var next = Delay + step * GameConfig.ADJUST_LATENCY_TIME_STEP;
            Delay.Value = Math.Clamp(next, -GameConfig.MAX_LATENCY_AUDIO_TIME, GameConfig.MAX_LATENCY_AUDIO_TIME);
        });
        steppers.Add(delay);
        var finders = panel.Box("finders").Row(gap: 20);
        finders.Button("Calibrate", "sand", TextSize.Medium, () => calibration.Show()).Node.Tall(100).Flex();
        finders.Button("Check", "sand", TextSize.Medium, () => check.Show()).Node.Tall(100).Flex();
        headphones.Active = hint.Active = finders.Active = GameConfig.ADJUST_LATENCY_ENABLE >= 1;

        Node Output(string icon, string device)
        {
            var button = outputs.Plate(icon, "well").Sized(120, Stepper.Height);
            button.Icon(icon, 56).Center();
            button.Add(new Button { Click = () => SelectOutput(device) });
            return button;
        }
    }

    static Saved<float> Delay => SettingController.TimeNoteDelay(SettingController.CurrentAudioOutputDeviceSelected);

    void SelectOutput(string device)
    {
        SettingController.CurrentAudioOutputDeviceSelected = device;
        ShowOutput();
    }

    void ShowOutput()
    {
        var isSpeaker = SettingController.CurrentAudioOutputDeviceSelected.Length == 0;
        Mark(speaker, isSpeaker);
        Mark(headphones, !isSpeaker);
        UpdateDelayTimeText();

        static void Mark(Node button, bool isChosen)
        {
            button.Get<Image>()!.Sprite = Theme.Picture(isChosen ? "chosen" : "well");
            button.Children[0].Get<Image>()!.Color = isChosen ? Theme.Cream : Theme.Ink;
        }
    }

    void ClearDownloads()
    {
        ToastManager.Show(CachedDownloads.Clear() ? "Successfully" : "Failed");
    }

    void AskToClearData()
    {
        if (CommonPopup.ins.OrNull() is not { } popup) return;
        popup.ShowWithIcon(Theme.Picture("icon-warning"), "Clear all data",
            "Delete all progress, coins and settings? This cannot be undone.", closeWhenTouchOut: true,
            new Choice("Delete", () =>
            {
                StaticState.ResetPlayerData();
                // The language may have changed, too. Only what stays across scenes still needs its new texts
                foreach (var caption in Scenes.Persistent.FindAll<TextTranslatorUI>(withHidden: true))
                    caption.OnUpdateTextLandguage();
                AudioManager2.Instance.MusicOn(SettingController.isBgMusicOn);
                AudioManager2.Instance.EffectOn(SettingController.isSfxOn);
                Scenes.Load(SceneNames.SCENE_HOME); // everything on the screen is outdated
            }, IsDestructive: true),
            new Choice("No", popup.Hide));
    }
}
