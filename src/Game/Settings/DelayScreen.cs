using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Game.Settings;

/// <summary>
/// Base class of the two screens that measure the delay of an audio output. They lie over the settings, show which output is in
/// use, and pause the music of the menu.
/// </summary>
public abstract class DelayScreen : Component
{
    const float Gap = 24;

    SettingPanel settings = null!;
    Node speaker = null!, headphones = null!;
    bool wasMusicPlaying;

    /// <summary>Note delay of the chosen output, in milliseconds.</summary>
    protected static Saved<float> Delay => SettingController.TimeNoteDelay(SettingController.CurrentAudioOutputDeviceSelected);

    /// <summary>Part of the note delay that is the same for every output and player, in seconds.</summary>
    protected static double OutputDelay => GameConfig.DELAY_TIME_PLAY_MUSIC + GameConfig.DELAY_TIME_CUSTOM_DEFAULT;

    public void Show() => Node.Active = true;

    public void OnClose() => Node.Active = false;

    /// <summary>Builds the frame of the screen, hidden at first.</summary>
    /// <returns>The parents of the moving field and of the controls, which are side by side on a wide screen.</returns>
    protected (Node Field, Node Controls) Build(Node scene, string title, SettingPanel panel)
    {
        settings = panel;
        var canvas = scene.Canvas(title, PanelOrders.Delay);
        canvas.Active = false;
        canvas.Add(this);
        canvas.Add(new BackKey { Press = OnClose });
        canvas.Background();
        canvas.Plate("still water", "", Theme.River).Stretch(top: Screen.Landscape ? 0 : 420);
        canvas.Header(title, OnClose);
        var page = Screen.Landscape
            ? canvas.Box("page").Stretch(left: Kit.Margin, bottom: 20, right: Kit.Margin, top: 160).Row(gap: 36)
            : canvas.Page(top: 180, bottom: 20, gap: Gap);
        var field = Screen.Landscape ? page.Box("field").Sized(Kit.PageWidth, 0).Column(Gap) : page;
        var controls = Screen.Landscape ? page.Box("controls").Flex().Column(Gap) : page;
        var pill = controls.Plate("output", "pill").Tall(112);
        speaker = Output("speaker", "Speaker");
        headphones = Output("headphones", "Headphones");
        return (field, controls);

        Node Output(string icon, string caption)
        {
            var row = pill.Box(icon).Stretch().Row(gap: 20, align: 0.5f);
            row.Icon(icon, 64, Theme.Brass);
            row.Caption(caption, TextSize.Large, Theme.Cream);
            return row;
        }
    }

    /// <summary>Adds the dark panel in which notes fall.</summary>
    /// <returns>The area inside its frame.</returns>
    protected static Node AddView(Node field, float height)
    {
        var view = field.Plate("field", "panel-dark").Tall(height).Box("view").Stretch(left: 6, bottom: 14, right: 6, top: 6);
        view.Add<ClipMask>();
        return view;
    }

    /// <summary>Adds a dotted line, horizontal unless <paramref name="down"/> is set.</summary>
    protected static Node AddDottedLine(Node view, float length, Color color, bool down = false)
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
        if (Scenes.IsUnloading) return;
        settings.UpdateDelayTimeText();
        if (wasMusicPlaying) AudioManager2.Instance.PlayBGM();
    }
}
