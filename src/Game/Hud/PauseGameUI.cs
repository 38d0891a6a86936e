using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.Settings;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Hud;

/// <summary>The panel over a paused run. Game time stands still while it is open.</summary>
public sealed class PauseGameUI : Component
{
    GameUI ui = null!;
    Node choices = null!;
    Label song = null!, time = null!;
    Image progress = null!;

    /// <summary>
    /// Captions of the buttons for restarting and leaving. Modes in which these end more than the song set other captions, in
    /// English.
    /// </summary>
    public Label restart = null!, leave = null!;

    public static PauseGameUI Build(Node canvas, GameUI ui, SettingPanel settings)
    {
        var cover = canvas.Plate("pause", "", Theme.River.Fade(0.78f), blocks: true).Stretch();
        var pause = cover.Add(new PauseGameUI { ui = ui });
        cover.Add(new BackKey { Press = pause.Continue });
        var panel = cover.PinnedPanel(Screen.Landscape ? 1440 : Kit.PanelWidth, 0);
        if (Screen.Landscape) panel.Center();
        else panel.Top(430);
        panel.Column(gap: 14, padding: new(62, 60, 70, 60));
        panel.Caption("Paused", 72, align: Align.Center, font: Theme.Title);
        pause.song = panel.Text("song", TextSize.Medium, Theme.Muted, Align.Center);
        var groove = panel.Plate("groove", "slider").Tall(28);
        pause.progress = groove.Plate("progress", "slider-fill").Stretch().Get<Image>()!;
        pause.time = panel.Text("time", TextSize.Small, Theme.Muted, Align.Center);
        panel.Space(18);
        panel.Button("Continue", "main", 64, pause.Continue, "play").Node.Tall(176);
        panel.Space(2);
        pause.choices = Screen.Landscape ? panel.Box("choices").Column(cells: 3, cellGap: 14) : panel;
        var restart = LevelController.ins.CanReplayWeek ? "Restart week" : "Restart";
        pause.restart = pause.AddChoice(restart, "replay", pause.OnBtnReplayClick);
        pause.AddChoice("Settings", "settings", settings.Show);
        pause.leave = pause.AddChoice("Leave song", "exit", pause.Exit);
        settings.Closed += pause.ShowSong; // the language may have changed
        cover.Active = false;
        return pause;
    }

    public Label AddChoice(string english, string icon, Action click)
    {
        var button = choices.Button(english, "sand", click);
        button.Node.Tall(124);
        var (margin, gap) = Screen.Landscape ? (24, 20) : (40, 40);
        var row = button.Content!.Box("row").Stretch(left: margin, right: 16).Row(gap: gap);
        row.Icon(icon, 56, Theme.Ink);
        return row.Caption(english, TextSize.Large);
    }

    public void Open()
    {
        if (Node.Active || !ui.CanBePaused) return;
        var run = ui.controller;
        ShowSong();
        ShowTime(run);
        Node.Active = true;
        run.PauseGame();
        AdsManager.showBannerView();
        GameTime.Scale = 0;
    }

    /// <summary>Continues with a count-in, after an ad if one is due.</summary>
    public void Continue()
    {
        if (!Node.Active || ui.IsLeaving) return;
        Node.Active = false;
        AdsManager.ContinueAfterAd(isMain: true, () =>
        {
            GameTime.Scale = 1; // only now, as a dialog on the stage has to wait, too
            ui.controller.ResumeGame();
        });
    }

    /// <summary>Restarts the song. If that restarts the whole week, the player is asked first.</summary>
    public void OnBtnReplayClick()
    {
        if (!LevelController.ins.CanReplayWeek || CommonPopup.ins.OrNull() is not { } popup)
        {
            ui.Leave(again: true);
            return;
        }
        popup.Show("Restart week", "Go back to the week’s first song? Your story score will reset to zero.",
            closeWhenTouchOut: true,
            new Choice("Restart", () =>
            {
                popup.Hide();
                ui.Leave(again: true);
            }, IsDestructive: true),
            new Choice("No", popup.Hide));
    }

    public void Exit() => ui.Leave(again: false);

    // If the song was still loading, its length is only known later
    protected override void OnFrame() => ShowTime(ui.controller);

    void ShowSong()
    {
        var setup = ui.controller.Setup;
        song.Text = $"{setup.Music.songName} | {TextTranslator.Translate(TextUtils.DifficultyName(setup.Difficulty))}";
    }

    void ShowTime(GameController run)
    {
        var (start, end) = run.Clock.Range;
        var length = end - start;
        var played = Math.Clamp(run.musicController.GetCurrentTimePlay() - start, 0, length);
        progress.Fill = length > 0 ? (float)(played / length) : 0;
        time.Text = $"{Minutes(played)} / {Minutes(length)}";

        static string Minutes(double seconds) => $"{(int)seconds / 60}:{(int)seconds % 60:00}";
    }
}
