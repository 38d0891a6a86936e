using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.UI;

/// <summary>A button of a popup. The first one is the main button, on the right.</summary>
/// <param name="IsDestructive">
/// Whether it deletes something or quits. It has a warning colour; Return only presses it if marked.
/// </param>
/// <param name="StartsAd">Whether it starts an ad. It shows an ad symbol, and Return only presses it if marked.</param>
public readonly record struct Choice(string English, Action? Click = null, bool IsDestructive = false, bool StartsAd = false);

/// <summary>
/// The message box of a screen, with a title, a text, up to four buttons and an optional icon. Takes English texts and shows them
/// in the player's language. Buttons don't close the box by themselves.
/// </summary>
public sealed class CommonPopup : Component
{
    const int MaxButtons = 4;

    readonly Choice[] choices = new Choice[MaxButtons];
    readonly Button[] buttons = new Button[MaxButtons];
    readonly Label[] labels = new Label[MaxButtons];
    readonly Node[] ads = new Node[MaxButtons];
    Node container = null!, panel = null!, head = null!, row = null!;
    Label title = null!, message = null!;
    Image icon = null!;
    FadeTransition transition = null!;
    bool closeWhenTouchOut;

    /// <summary>The popup of the current screen. It may have been destroyed, so check whether it exists.</summary>
    public static CommonPopup? ins { get; private set; }

    /// <summary>The icon of the game, for <see cref="ShowWithIcon"/>.</summary>
    public static Sprite iconGame => Theme.Picture("icon-game");

    public bool IsShown => container.Active;

    /// <summary>The button that Return presses if none is marked; null if it would end something or start an ad.</summary>
    public Button? MainButton => choices[0] is { IsDestructive: false, StartsAd: false } ? buttons[0] : null;

    public static CommonPopup Build(Node scene)
    {
        var canvas = scene.Canvas("popup", PanelOrders.Popup);
        var popup = canvas.Add<CommonPopup>();
        popup.container = canvas.Plate("container", "", Theme.River.Fade(0), blocks: true).Stretch();
        popup.container.Add(new BackKey { Press = popup.OnClickOutContainer });
        var content = popup.container.Box("content").Stretch();
        popup.transition = content.Add(new FadeTransition(content));
        content.Plate("outside", "", Theme.River.Fade(0.8f)).Stretch().CloseOnTouch(popup.OnClickOutContainer);
        var panel = popup.panel = content.PinnedPanel(Kit.PanelWidth, 0).Center().Column(gap: 24, padding: new(52, 60, 44, 60));
        var head = popup.head = panel.Box("head").Row(gap: 24, minHeight: 84);
        popup.icon = head.Icon("game", 84, Theme.Coral).Get<Image>()!;
        popup.title = head.Text("title", TextSize.Huge, font: Theme.Title);
        popup.title.Wraps = true;
        popup.title.PrefersOneLine = true;
        popup.message = panel.Text("message", TextSize.Medium);
        popup.message.Wraps = true;
        panel.Space(12);
        popup.row = panel.Box("buttons").Row(gap: 24);
        for (var i = MaxButtons - 1; i >= 0; i--) popup.MakeButton(i);
        popup.container.Active = false;
        return popup;
    }

    public void Show(string titleText, string messageText, bool closeWhenTouchOut, params ReadOnlySpan<Choice> given)
    {
        this.closeWhenTouchOut = closeWhenTouchOut;
        title.ShowTranslated(titleText, Theme.Title);
        message.ShowTranslated(messageText);
        icon.Node.Active = false;
        head.Active = titleText.Length > 0;
        for (var i = 0; i < MaxButtons; i++)
        {
            buttons[i].Node.Active = i < given.Length;
            if (i >= given.Length) continue;
            choices[i] = given[i];
            ads[i].Active = given[i].StartsAd;
            var usualStyle = i == 0 ? "main" : "sand";
            buttons[i].SetStyle(given[i].IsDestructive ? "danger" : usualStyle);
            labels[i].ShowTranslated(given[i].English, i == 0 ? Theme.Title : Theme.Text);
        }
        row.Active = given.Length > 0;
        container.Active = true;
        transition.IgnoreTouches(); // a double click on one question must not answer the next
        FadeTransition.PopIn(panel);
    }

    /// <summary>Like <see cref="Show"/>, with an icon before the title.</summary>
    public void ShowWithIcon(
        Sprite? picture, string titleText, string messageText, bool closeWhenTouchOut, params ReadOnlySpan<Choice> given)
    {
        Show(titleText, messageText, closeWhenTouchOut, given);
        icon.Sprite = picture;
        icon.Node.Active = picture is not null;
    }

    public void Hide() => container.Active = false;

    public void OnClickOutContainer()
    {
        if (closeWhenTouchOut) Hide();
    }

    protected override void OnCreate() => ins = this;

    // The first button is on the right.
    void MakeButton(int number)
    {
        buttons[number] = row.Button($"button{number + 1}", number == 0 ? "main" : "sand", () => choices[number].Click?.Invoke());
        buttons[number].Node.Tall(140).Flex().Add<ButtonSound>();
        labels[number] = buttons[number].Content!.Text("label", TextSize.Large, align: Align.Center);
        labels[number].Node.Stretch(left: 16, right: 16);
        ads[number] = buttons[number].Node.Mark("advert", 60, Theme.Deep).TopRight(-14, -14);
    }
}
