using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.UI;

/// <summary>A button of a popup. The first one given is the main one, on the right.</summary>
public readonly record struct Choice(string English, Action? Click = null);

/// <summary>
/// The message box of a screen: title, text, up to four buttons, perhaps an icon. It is given English texts and shows
/// them in the player's language. Buttons do what their owner says and leave the closing to it.
/// </summary>
public sealed class CommonPopup : Component
{
    const int Order = 50, MostButtons = 4;
    const float Width = 888, Margin = 60, Gap = 24;

    readonly Choice[] choices = new Choice[MostButtons];
    readonly Button[] buttons = new Button[MostButtons];
    readonly Label[] labels = new Label[MostButtons];
    Node container = null!, panel = null!;
    Label title = null!, message = null!;
    Image icon = null!;
    bool closeWhenTouchOut;

    /// <summary>The popup of the current screen; ask whether it exists.</summary>
    public static CommonPopup? ins { get; private set; }

    /// <summary>For callers of <see cref="ShowWithIcon"/>.</summary>
    public static Sprite iconNoWifi => Look.Picture("icon-no-connection");
    public static Sprite iconGame => Look.Picture("icon-game");

    public bool IsShown => container.Active;

    /// <summary>Gives a scene its popup.</summary>
    public static void Place(Node scene)
    {
        var canvas = scene.Canvas("popup", Order);
        var popup = canvas.Add<CommonPopup>();
        popup.container = canvas.Plate("container", "", Look.River.Fade(0), blocks: true).Stretch();
        popup.container.Add(new BackKey { Press = popup.OnClickOutContainer });
        var content = popup.container.Box("content").Stretch();
        content.Add(new Arrival(content));
        content.Plate("outside", "", Look.River.Fade(0.8f)).Stretch().Add(new Button { Click = popup.OnClickOutContainer });
        popup.panel = content.PinnedPanel(Width, 600).Center();
        popup.icon = popup.panel.Icon("game", 84, Look.Coral).TopLeft(Margin, 52).Get<Image>()!;
        popup.title = popup.panel.Line("title", 60, font: Look.Title);
        popup.message = popup.panel.Line("message", 36);
        popup.message.Wraps = true;
        popup.message.Down = 0;
        for (var i = 0; i < MostButtons; i++) popup.MakeButton(i);
        popup.container.Active = false;
    }

    public void Show(string titleText, string messageText, bool closeWhenTouchOut, params ReadOnlySpan<Choice> given)
    {
        this.closeWhenTouchOut = closeWhenTouchOut;
        title.ShowTranslated(titleText, Look.Title);
        message.ShowTranslated(messageText);
        icon.Node.Active = false;
        for (var i = 0; i < MostButtons; i++)
        {
            buttons[i].Node.Active = i < given.Length;
            if (i >= given.Length) continue;
            choices[i] = given[i];
            labels[i].ShowTranslated(given[i].English, i == 0 ? Look.Title : Look.Text);
        }
        Arrange(given.Length);
        container.Active = true;
        Arrival.Pop(panel);
    }

    /// <summary>As <see cref="Show"/>, with a picture before the title.</summary>
    public void ShowWithIcon(Sprite? picture, string titleText, string messageText, bool closeWhenTouchOut, params ReadOnlySpan<Choice> given)
    {
        Show(titleText, messageText, closeWhenTouchOut, given);
        icon.Sprite = picture;
        icon.Node.Active = picture is not null;
        Arrange(given.Length);
    }

    public void Hide() => container.Active = false;

    public void OnClickOutContainer()
    {
        if (closeWhenTouchOut) Hide();
    }

    protected override void OnCreate() => ins = this;

    void MakeButton(int number)
    {
        buttons[number] = panel.Button($"button{number + 1}", number == 0 ? "main" : "sand", () => choices[number].Click?.Invoke());
        buttons[number].Node.Add<ButtonSound>();
        labels[number] = buttons[number].Content!.Line("label", 42, align: Align.Center);
        labels[number].Node.Stretch(left: 16, right: 16);
    }

    // As high as its text asks for; buttons share the width, the first one on the right.
    void Arrange(int count)
    {
        var indent = icon.Node.Active ? Margin + 108 : Margin;
        title.Node.Sized(Width - indent - Margin, 84).TopLeft(indent, 52);
        var room = Width - 2 * Margin;
        message.Node.Sized(room, 1200);
        var textHeight = message.Text.Length > 0 ? message.Extent.Y : 0;
        message.Node.Sized(room, textHeight).TopLeft(Margin, 160);
        var buttonHeight = count > 0 ? 140 : 0;
        panel.Sized(Width, 160 + textHeight + 60 + buttonHeight + (count > 0 ? 44 : 0));
        var width = (room - (count - 1) * Gap) / Math.Max(1, count);
        for (var i = 0; i < count; i++) buttons[i].Node.Sized(width, buttonHeight).BottomRight(Margin + i * (width + Gap), 44);
    }
}
