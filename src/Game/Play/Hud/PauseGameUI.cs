using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Settings;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Play;

/// <summary>The panel over a paused run. Game time stands still while it is open.</summary>
public sealed class PauseGameUI : Component
{
    const float PanelWidth = 888, PanelHeight = 1042, Inside = 768;

    GameUI ui = null!;
    Label song = null!, time = null!;
    Image progress = null!;

    public static PauseGameUI Build(Node canvas, GameUI ui, SettingPanel settings)
    {
        var cover = canvas.Plate("pause", "", Look.River.Fade(0.78f), blocks: true).Stretch();
        var pause = cover.Add(new PauseGameUI { ui = ui });
        cover.Add(new BackKey { Press = pause.Continue });
        var panel = cover.PinnedPanel(PanelWidth, PanelHeight).Top(430);
        panel.Words("Paused", 72, align: Align.Center, font: Look.Title).Node.Sized(Inside, 100).Top(62);
        pause.song = panel.Line("song", 36, Look.Muted, Align.Center);
        pause.song.Node.Sized(Inside, 50).Top(172);
        var groove = panel.Plate("groove", "slider").Sized(688, 28).Top(246);
        pause.progress = groove.Plate("progress", "slider-fill").Stretch().Get<Image>()!;
        pause.time = panel.Line("time", 32, Look.Muted, Align.Center);
        pause.time.Node.Sized(688, 44).Top(286);

        panel.Button("Continue", "main", 64, pause.Continue, "play").Node.Sized(Inside, 176).Top(366);
        Choice("Restart", "replay", pause.OnBtnReplayClick, 572);
        Choice("Settings", "settings", settings.Show, 710);
        Choice("Leave song", "exit", pause.Exit, 848);
        cover.Active = false;
        return pause;

        void Choice(string english, string icon, Action click, float down)
        {
            var button = panel.Button(english, "sand", click);
            button.Node.Sized(Inside, 124).Top(down);
            button.Content!.Icon(icon, 56, Look.Ink).Left(40);
            button.Content!.Words(english, 42).Node.Stretch(left: 136, right: 30);
        }
    }

    public void Open()
    {
        if (Node.Active || !ui.CanBePaused) return;
        var run = ui.controller;
        var difficulty = CultureInfo.InvariantCulture.TextInfo.ToTitleCase(run.Setup.Difficulty.ToString());
        song.Text = $"{run.Setup.Song.songName} | {TextTranslator.Translate(difficulty)}";
        ShowTime(run);
        Node.Active = true;
        run.PauseGame();
        AdsManager.showBannerView();
        GameTime.Scale = 0;
    }

    /// <summary>Counts in again, after an advert if there is one.</summary>
    public void Continue()
    {
        if (!Node.Active || ui.IsLeaving) return;
        Close();
        AdsManager.GoOnAfterAdvert(isMain: true, ui.controller.ResumeGame);
    }

    public void OnBtnReplayClick()
    {
        GameTime.Scale = 1;
        ui.Leave(again: true);
    }

    public void Exit()
    {
        GameTime.Scale = 1;
        ui.Leave(again: false);
        LevelController.ins.ResetCustomSong();
    }

    void Close()
    {
        GameTime.Scale = 1;
        Node.Active = false;
    }

    void ShowTime(GameController run)
    {
        var music = run.musicController;
        var (start, end) = run.Setup.Range(music.GetTotalTimePlay());
        var (played, length) = (Math.Clamp(music.GetCurrentTimePlay() - start, 0, end - start), end - start);
        progress.Fill = length > 0 ? (float)(played / length) : 0;
        time.Text = $"{Minutes(played)} / {Minutes(length)}";

        static string Minutes(double seconds) => $"{(int)seconds / 60}:{(int)seconds % 60:00}";
    }
}
