using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Game.Settings;

/// <summary>
/// What the two screens share that find the delay of an output: they lie over the settings, name the output, and keep
/// the music of the menu silent.
/// </summary>
public abstract class DelayScreen : Component
{
    protected const float FieldWidth = Kit.PageWidth, Gap = 24;

    SettingPanel settings = null!;
    Node speaker = null!, headphones = null!;
    bool wasMusicPlaying;

    /// <summary>Milliseconds by which notes wait for the chosen output.</summary>
    protected static Saved<float> Delay => SettingController.TimeNoteDelay(SettingController.CurrentAudioOutputDeviceSelected);

    /// <summary>Seconds that all sound counts as late, whatever the player sets.</summary>
    protected static double OutputDelay => GameConfig.DELAY_TIME_PLAY_MUSIC + GameConfig.DELAY_TIME_CUSTOM_DEFAULT;

    public void Show() => Node.Active = true;

    public void OnClose() => Node.Active = false;

    /// <summary>Builds the frame of the screen, hidden.</summary>
    /// <returns>Where to put what moves, and the controls: below one another, or side by side on a wide screen.</returns>
    protected (Node Field, Node Controls) Build(Node scene, string title, SettingPanel panel)
    {
        settings = panel;
        var canvas = scene.Canvas(title, PanelOrders.Delay);
        canvas.Active = false;
        canvas.Add(this);
        canvas.Add(new BackKey { Press = OnClose });
        canvas.Ground();
        canvas.Plate("still water", "", Look.River).Stretch(top: Screen.Landscape ? 0 : 420);
        canvas.Head(title, OnClose);
        var page = Screen.Landscape ? canvas.Box("page").Stretch(36, 20, 36, 160).Row(gap: 36) : canvas.Page(top: 180, bottom: 20, gap: Gap);
        var field = Screen.Landscape ? page.Box("field").Sized(FieldWidth, 0).Column(Gap) : page;
        var controls = Screen.Landscape ? page.Box("controls").Rest().Column(Gap) : page;
        var pill = controls.Plate("output", "pill").Tall(112);
        speaker = Output("speaker", "Speaker");
        headphones = Output("headphones", "Headphones");
        return (field, controls);

        Node Output(string icon, string caption)
        {
            var row = pill.Box(icon).Stretch().Row(gap: 20, along: 0.5f);
            row.Icon(icon, 64, Look.Brass);
            row.Words(caption, 42, Look.Cream);
            return row;
        }
    }

    /// <summary>A dotted line across what moves, or down it.</summary>
    protected static Node Dots(Node view, float length, Color color, bool down = false)
    {
        const float Distance = 24, Size = 8;
        var line = view.Box("dots").Sized(down ? Size : length, down ? length : Size);
        for (var at = Distance / 2; at < length; at += Distance)
        {
            var dot = line.Plate("dot", "", color).Sized(Size, Size);
            if (down) dot.Top(at);
            else dot.Left(at);
        }
        return line;
    }

    protected override void OnShow()
    {
        headphones.Active = SettingController.CurrentAudioOutputDeviceSelected == SettingController.Headphones;
        speaker.Active = !headphones.Active;
        wasMusicPlaying = AudioManager2.Instance.IsPlayingBGM();
        AudioManager2.Instance.PauseBGM();
    }

    protected override void OnHide()
    {
        if (Scenes.IsEnding) return;
        settings.UpdateDelayTimeText();
        if (wasMusicPlaying) AudioManager2.Instance.PlayBGM();
    }
}
