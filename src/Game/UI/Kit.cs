using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.UI;

/// <summary>
/// The parts from which screens are built. Each method adds one control and returns it, to be placed with <see cref="Placing"/>.
/// </summary>
public static partial class Kit
{
    const float Lip = 8;

    /// <summary>Adds a canvas that fills the screen; higher orders are on top.</summary>
    /// <param name="makesWay">Whether the canvas shrinks for a banner. False if it points at something on the screen.</param>
    public static Node Canvas(this Node parent, string name, int order = 0, bool makesWay = true)
    {
        var node = new Node(name, parent);
        node.Add(new Canvas { Order = order, MatchHeight = 0.5f, IsInset = makesWay }); // keeps the usual size on a wide screen
        return node;
    }

    /// <summary>Adds an empty rectangle to hold other parts.</summary>
    public static Node Box(this Node parent, string name)
    {
        var node = new Node(name, parent);
        node.MakeArea();
        return node;
    }

    /// <summary>Adds a stretchable picture ("panel", "well", "pill"…), or a plain colour if there is no picture.</summary>
    public static Node Plate(this Node parent, string name, string picture, Color? color = null, bool blocks = false)
    {
        var node = parent.Box(name);
        node.Add(new Image
        {
            Sprite = picture.Length == 0 ? null : Theme.Picture(picture),
            Color = color ?? Color.White, BlocksTouches = blocks,
        });
        return node;
    }

    /// <summary>Adds the bar at the top of a screen, with a back button and the title.</summary>
    public static Node Header(this Node parent, string english, Action back)
    {
        var head = parent.Box("head").TopBar(120, down: Margin, margin: Margin);
        var button = head.IconButton("back", "dusk", 96, back);
        button.Node.TopLeft(0, 0);
        button.Node.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_cancel });
        // Leaves room for the coins
        if (english.Length > 0)
            head.Caption(english, TextSize.Huge, Theme.Cream, font: Theme.Title).Node.Sized(560, 96).TopLeft(TitleLeft, 4);
        return head;
    }

    /// <summary>Adds a cream panel that is pinned over a scene and blocks touches.</summary>
    public static Node PinnedPanel(this Node parent, float width, float height)
    {
        var panel = parent.Plate("panel", "panel", blocks: true).Sized(width, height);
        panel.Plate("pin", "pin").Sized(24, 24).TopLeft(16, 16).Floating();
        panel.Plate("pin", "pin").Sized(24, 24).TopRight(16, 16).Floating();
        return panel;
    }

    /// <summary>Adds a picture in its own size, or scaled.</summary>
    public static Image Picture(this Node parent, string name, Sprite sprite, float scale = 1) =>
        parent.Box(name).Sized(sprite.Size.X * scale, sprite.Size.Y * scale).Add(new Image { Sprite = sprite });

    /// <summary>Adds the large words at the top of a screen that say how something has ended.</summary>
    public static Node Headline(this Node canvas, string english, Color color, string addition = "")
    {
        var node = canvas.Box(english).Sized(PageWidth, 204).Top(24);
        node.Add(new Headline(english, addition) { Color = color });
        return node;
    }

    public static Node Icon(this Node parent, string icon, float size, Color? color = null)
    {
        var node = parent.Box(icon).Sized(size, size);
        node.Add(new Image { Sprite = Theme.Picture($"icon-{icon}"), Color = color ?? Color.White, KeepRatio = true });
        return node;
    }

    /// <summary>Adds a round badge, such as a tick or a lock.</summary>
    public static Node Mark(this Node parent, string icon, float size, Color ground, Color? color = null)
    {
        const float roundAt = 88; // the picture is a circle at this size
        var mark = parent.Box(icon).Sized(size, size);
        var edge = mark.Plate("edge", ground == Theme.Deep ? "tab-on" : "pill").Sized(roundAt, roundAt).Center();
        edge.LocalScale = new(size / roundAt);
        edge.Plate("ground", "tab-on", ground).Stretch(4, 4, 4, 4);
        mark.Icon(icon, size * 0.54f, color ?? Theme.Cream).Center();
        return mark;
    }

    /// <summary>Adds a text that code sets. For fixed captions, use <see cref="Caption"/>.</summary>
    public static Label Text(
        this Node parent, string name, float size, Color? color = null, Align align = Align.Left, Font? font = null)
    {
        var label = parent.Box(name).Add(new Label(font ?? Theme.Text, size)
        {
            Color = color ?? Theme.Ink, Align = align, MinScale = 0.8f,
        });
        label.Node.Sized(400, size * 1.4f);
        return label;
    }

    /// <summary>Shows an English text in the player's language, in a suitable typeface. Untranslated, it stays English.</summary>
    /// <param name="finish">Completes the translation, for example by inserting numbers.</param>
    public static void ShowTranslated(this Label label, string english, Font? font = null, Func<string, string>? finish = null) =>
        TextTranslatorUI.Show(label, english, font ?? Theme.Text, finish);

    /// <summary>Shows an English text in the player's language and in capitals, like the titles of events.</summary>
    public static void ShowInCapitals(this Label label, string english) =>
        label.ShowTranslated(english, label.Font, text => text.ToUpperInvariant());

    /// <summary>Adds a text that is already in the player's language. It wraps onto as many lines as it needs.</summary>
    public static Label TextBlock(this Node parent, string name, string text, float size,
        Color? color = null, Align align = Align.Left, Font? font = null)
    {
        var label = parent.Text(name, size, color, align, Theme.ForLanguage(font ?? Theme.Text));
        label.Text = text;
        label.Wraps = true;
        return label;
    }

    /// <summary>
    /// Adds a fixed caption in the player's language. The node is named after the English text. It stays on one line if possible.
    /// </summary>
    public static Label Caption(
        this Node parent, string english, float size, Color? color = null, Align align = Align.Left, Font? font = null)
    {
        var label = parent.Text(english, size, color, align, font);
        label.Text = english;
        label.Wraps = true;
        label.PrefersOneLine = true;
        label.Node.Add(new TextTranslatorUI { textUI = label });
        return label;
    }

    /// <summary>Adds fixed sentences in the player's language, on as many lines as they need.</summary>
    public static Label Paragraph(this Node parent, string english, float size, Color? color = null, Align align = Align.Left)
    {
        var label = parent.Caption(english, size, color, align);
        label.PrefersOneLine = false;
        return label;
    }

    /// <summary>Adds a button with a lip. Its kind is "main" (one per screen), "second", "dusk", "sand" or "danger".</summary>
    public static Button Button(this Node parent, string name, string kind, Action click)
    {
        var node = parent.Box(name);
        node.Add(new Image { Sprite = Theme.Picture(kind) });
        var content = node.Box("content").Stretch(bottom: 2 * Lip);
        var button = node.Add(new Button { Click = click, Content = content, PressDepth = Lip });
        button.SetStyle(kind);
        return button;
    }

    /// <summary>Gives a button the pictures of a kind.</summary>
    public static void SetStyle(this Button button, string kind)
    {
        button.Normal = Theme.Picture(kind);
        button.Hovered = Theme.Picture($"{kind}-hover");
        button.Pressed = Theme.Picture($"{kind}-pressed");
        button.Refresh();
    }

    /// <summary>Adds a button with a caption and an optional icon, which follows the caption if it points forward.</summary>
    public static Button Button(this Node parent, string english, string kind, float size, Action click, string icon = "")
    {
        var button = parent.Button(english, kind, click);
        var color = kind == "dusk" ? Theme.Cream : Theme.Ink;
        var row = button.Content!.Box("row").Stretch(left: 20, right: 20).Row(gap: size * 0.3f, align: 0.5f);
        var leadsOn = icon is "next" or "skip";
        if (icon.Length > 0 && !leadsOn) row.Icon(icon, size * 1.1f, color);
        row.Caption(english, size, color, Align.Center, kind == "main" ? Theme.Title : Theme.Text);
        if (leadsOn) row.Icon(icon, size * 1.1f, color);
        if (icon == "advert") button.Node.Add<Price>();
        return button;
    }

    /// <summary>Adds a square button that shows only an icon.</summary>
    public static Button IconButton(this Node parent, string icon, string kind, float size, Action click)
    {
        var button = parent.Button(icon, kind, click);
        button.Node.Sized(size, size + 2 * Lip);
        button.Content!.Icon(icon, size * 0.5f, kind == "dusk" ? Theme.Cream : Theme.Ink).Center();
        return button;
    }
}
