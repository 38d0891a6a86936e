using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.UI;

// Panels that lie over a screen for a while.
public static partial class Kit
{
    /// <summary>
    /// Covers a scene and adds a panel that grows with its content, hidden at first. Escape or a touch outside closes it.
    /// </summary>
    /// <returns>The cover, which is shown and hidden, and the panel.</returns>
    public static (Node Cover, Node Panel) Cover(
        this Node scene, string name, int order, Action close, float width = PanelWidth, float dim = 0.84f)
    {
        var cover = scene.Canvas(name, order);
        cover.Active = false;
        cover.Add(new BackKey { Press = close });
        cover.Add(new FadeTransition(cover));
        cover.Plate("outside", "", Theme.River.Fade(dim), blocks: true).Stretch().CloseOnTouch(close);
        return (cover, cover.PinnedPanel(width, 0));
    }

    /// <summary>
    /// Covers one screen of a scene and adds a hidden panel. Escape or a touch outside closes it; without a close action, players
    /// must answer.
    /// </summary>
    public static (Node Cover, Node Panel) PanelOver(this Node screen, string name, Action? close = null)
    {
        var cover = screen.Box(name).Stretch();
        cover.Active = false;
        cover.Add(new Fader { FadeOutSeconds = FadeTransition.LeaveSeconds });
        var outside = cover.Plate("outside", "", Theme.River.Fade(0.8f), blocks: true).Stretch();
        if (close is not null)
        {
            outside.CloseOnTouch(close);
            cover.Add(new BackKey { Press = close });
        }
        return (cover, cover.PinnedPanel(PanelWidth, 0).Center());
    }

    /// <summary>Makes a touch on a background close what lies on it. Keys skip the background, as they have Escape.</summary>
    public static void CloseOnTouch(this Node ground, Action close) =>
        ground.Add(new Button { Click = close, SkipsKeyboardFocus = true });

    /// <summary>Adds a short text over the whole screen, with a title and one button, hidden at first.</summary>
    /// <param name="close">The same as in <see cref="PanelOver"/>.</param>
    public static Node Notice(this Node canvas, string english, string caption, Action click, Action? close = null)
    {
        var (cover, panel) = canvas.PanelOver("container", close);
        panel.Column(gap: 36, padding: new(60, 60, 44, 60));
        panel.TextBlock("title", "", TextSize.Huge, align: Align.Center, font: Theme.Title);
        panel.Paragraph(english, TextSize.Large, align: Align.Center);
        panel.Button(caption, "main", TextSize.Large, click).Node.Tall(130);
        return cover;
    }

    /// <summary>Adds a title and a close button to a panel.</summary>
    public static void Title(this Node panel, string english, Action close)
    {
        var row = panel.Box("title").Row(gap: 20, minHeight: 104);
        row.Caption(english, TextSize.Huge, font: Theme.Title);
        row.Space().Flex();
        var cross = row.IconButton("close", "sand", 88, close);
        cross.Node.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_cancel });
    }
}
