using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Settings;

/// <summary>The settings, over a menu or a paused run. Every control stores its value at once.</summary>
public sealed class SettingPanel : Component
{
    const int Order = 40;

    static readonly string[] qualityNames = ["VeryLow", "Low", "MEDIUM", "High"];
    static readonly string[] hitLineNames = ["LOW", "MEDIUM", "HIGH"];

    readonly List<Stepper> steppers = [];
    List<int> fpsOptions = [30, 60];
    int languageWhenShown;
    Label version = null!;
    Stepper delay = null!;
    Node speaker = null!, headphones = null!, languages = null!;

    /// <summary>The panel has closed; a run under it takes over what was changed.</summary>
    public event Action? Closed;

    /// <summary>Adds the panel to a scene, hidden.</summary>
    public static SettingPanel Place(Node scene)
    {
        var canvas = scene.Canvas("settings", Order);
        canvas.Active = false;
        var panel = canvas.Add<SettingPanel>();
        canvas.Add(new BackKey { Press = panel.Hide });
        canvas.Ground();
        canvas.Head("Settings", panel.Hide);
        panel.BuildSwitches(canvas.Plate("switches", "panel").Sized(1008, 660).Top(166));
        panel.BuildValues(canvas.Plate("values", "panel").Sized(1008, 848).Top(860));
        canvas.Button("Clear downloads", "dusk", 36, panel.ClearDownloads, "trash").Node.Sized(495, 116).BottomLeft(36, 62);
        canvas.Button("Clear all data", "danger", 36, panel.AskToClearData, "warning").Node.Sized(495, 116).BottomRight(36, 62);
        panel.version = canvas.Line("version", 30, Look.Mist, Align.Center);
        panel.version.Node.Bottom(10);
        panel.languages = LanguageSettingPopup.Place(canvas, panel);
        return panel;
    }

    public void Show() => Node.Active = true;

    public void Hide() => Node.Active = false;

    /// <summary>Shows the delay of the chosen output anew, after a calibration.</summary>
    public void UpdateDelayTimeText() => delay.Refresh();

    /// <summary>Shows the language's name, and every caption of the panel in it.</summary>
    public void OnUpdateLanguageText()
    {
        RefreshValues();
        foreach (var caption in Node.FindAll<TextTranslatorUI>(withHidden: true)) caption.OnUpdateTextLandguage();
    }

    protected override void OnShow()
    {
        languageWhenShown = SettingController.CurrentLanguage;
        ShowOutput();
    }

    protected override void OnStart()
    {
        if (SettingController.maxFPS > 60) fpsOptions = [30, 60, SettingController.maxFPS];
        RefreshValues();
    }

    protected override void OnHide()
    {
        if (Scenes.IsEnding) return;
        Closed?.Invoke();
        if (SettingController.CurrentLanguage == languageWhenShown) return;
        foreach (var caption in Scenes.FindAll<TextTranslatorUI>(withHidden: true).ToList()) caption.OnUpdateTextLandguage();
    }

    void RefreshValues()
    {
        foreach (var stepper in steppers) stepper.Refresh();
        version.Text = TextTranslator.Translate("version ") + GameConfig.GAME_VERSION_STR;
    }

    void BuildSwitches(Node panel)
    {
        var grid = panel.Box("grid").Stretch(26, 18, 10, 16);
        grid.Add(new Grid { Columns = 2, Cell = new(484, 84), Gap = new(12, 6) });
        Add("Sound effects", () => SettingController.isSfxOn, on => AudioManager2.Instance.EffectOn(SettingController.isSfxOn = on));
        Add("Music", () => SettingController.isBgMusicOn, on => AudioManager2.Instance.MusicOn(SettingController.isBgMusicOn = on));
        Add("Vibration", () => SettingController.isVibration, on => SettingController.isVibration = on);
        Add("Opponent notes", () => SettingController.isDisplayOpNote, on => SettingController.isDisplayOpNote = on);
        Add("Judgement words", () => SettingController.IsShowRating, on => SettingController.IsShowRating = on);
        Add("Combo", () => SettingController.IsShowCombo, on => SettingController.IsShowCombo = on);
        Add("Note splashes", () => SettingController.IsShowNoteSplash, on => SettingController.IsShowNoteSplash = on);
        Add("Flashing lights", () => SettingController.isFlashLightEnable, on => SettingController.isFlashLightEnable = on);
        Add("Frame rate display", () => SettingController.IsShowFPS, on => SettingController.IsShowFPS = on);
        Add("Song length bar", () => SettingController.IsShowSongLength, on => SettingController.IsShowSongLength = on);
        Add("Score and health", () => SettingController.IsShowHUD, on => SettingController.IsShowHUD = on);
        Add("Gun sounds", () => SettingController.IsGunSFXOn, on => SettingController.IsGunSFXOn = on);
        Add("Merge close notes", () => SettingController.IsCombineNote, on => SettingController.IsCombineNote = on);
        Add("See-through lanes", () => SettingController.TapAreaTransparentEnabled, on => SettingController.TapAreaTransparentEnabled = on);

        void Add(string caption, Func<bool> isOn, Action<bool> set) => SettingSwitch.Add(grid, caption, isOn, set);
    }

    void BuildValues(Node panel)
    {
        Add("Hit line", 30, () => hitLineNames[Math.Clamp(SettingController.TapAreaPositionSetting, 0, 2)], step =>
            SettingController.TapAreaPositionSetting = Around(SettingController.TapAreaPositionSetting, step, hitLineNames.Length));
        panel.Words("Note delay", 36).Node.TopLeft(28, 140);
        speaker = Output("speaker", "", 28);
        headphones = Output("headphones", "bluetooth", 160);
        headphones.Active = GameConfig.ADJUST_LATENCY_ENABLE >= 1;
        delay = Add("", 204, () => $"{Delay:0}ms", step => Delay += step * GameConfig.ADJUST_LATENCY_TIME_STEP);
        Add("Ball sensitivity", 340, () => SettingController.PlayerSensitivity.ToString("0.#"), step =>
            SettingController.PlayerSensitivity = MathF.Round(Math.Clamp(SettingController.PlayerSensitivity + step * 0.1f, 0.5f, 10) * 10) / 10);
        Add("Quality", 460, () => qualityNames[Math.Clamp(SettingController.Quality, 0, 3)], step =>
            SettingController.Quality = Around(SettingController.Quality, step, qualityNames.Length));
        Add("Frame rate", 580, () => $"{SettingController.FPS}", step =>
        {
            var at = fpsOptions.IndexOf(SettingController.FPS);
            SettingController.FPS = fpsOptions[at < 0 && step < 0 ? ^1 : Around(at, step, fpsOptions.Count)];
        });
        var language = Add("Language", 700, () => SettingController.CurrentLanguageName, step =>
        {
            SettingController.CurrentLanguage = Around(SettingController.CurrentLanguage, step, GameConfig.LANGUAGES_CODE.Length);
            OnUpdateLanguageText();
        });
        language.Node.Active = GameConfig.SETTING_LANGUAGE_ENABLE >= 1;
        language.MakeValueButton(() => languages.Active = true);

        Stepper Add(string caption, float down, Func<string> show, Action<int> step)
        {
            var stepper = Stepper.Add(panel, caption, show, step);
            stepper.Node.TopLeft(28, down);
            steppers.Add(stepper);
            return stepper;
        }

        Node Output(string icon, string device, float x)
        {
            var button = panel.Plate(icon, "well").Sized(120, 96).TopLeft(x, 204);
            button.Icon(icon, 56).Center();
            button.Add(new Button { Click = () => SelectOutput(device) });
            return button;
        }
    }

    static float Delay
    {
        get => SettingController.GetTimeNoteDelay(SettingController.CurrentAudioOutputDeviceSelected);
        set => SettingController.SetTimeNoteDelay(
            Math.Clamp(value, -GameConfig.MAX_LATENCY_AUDIO_TIME, GameConfig.MAX_LATENCY_AUDIO_TIME),
            SettingController.CurrentAudioOutputDeviceSelected);
    }

    void SelectOutput(string device)
    {
        SettingController.CurrentAudioOutputDeviceSelected = device;
        ShowOutput();
    }

    void ShowOutput()
    {
        var isOwn = SettingController.CurrentAudioOutputDeviceSelected.Length == 0;
        Mark(speaker, isOwn);
        Mark(headphones, !isOwn);
        UpdateDelayTimeText();

        static void Mark(Node button, bool isChosen)
        {
            button.Get<Image>()!.Sprite = Look.Picture(isChosen ? "chosen" : "well");
            button.Children[0].Get<Image>()!.Color = isChosen ? Look.Cream : Look.Ink;
        }
    }

    static int Around(int value, int step, int count) => (value + step + count) % count;

    void ClearDownloads()
    {
        ToastManager.Say(CachedDownloads.Clear() ? "Successfully" : "Failed");
    }

    void AskToClearData()
    {
        if (CommonPopup.ins.OrNone() is not { } popup) return;
        popup.ShowWithIcon(
            Look.Picture("icon-warning"), "Clear all data", "Delete all progress, coins and settings? This cannot be undone.", closeWhenTouchOut: true,
            new Choice("No", popup.Hide),
            new Choice("Delete", () =>
            {
                LevelController.ins.StartAfresh();
                AudioManager2.Instance.MusicOn(SettingController.isBgMusicOn);
                AudioManager2.Instance.EffectOn(SettingController.isSfxOn);
                Scenes.Load(SceneNames.SCENE_HOME); // nothing on the screen is true any more
            }));
    }
}
