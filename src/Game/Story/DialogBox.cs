using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Stages;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>Builds the boxes in which characters talk, each with a portrait.</summary>
public static class DialogBox
{
    static float BoxTop => Screen.Landscape ? 600 : 1030;

    public const float Height = 356;
    const float Width = 984, PortraitHeight = 284, TextLeft = 312, PreviousLineHeight = 132;

    /// <summary>Adds a dialog box on a canvas of its own, with portraits of everyone who speaks in the dialogue.</summary>
    public static Node BuildCanvas(Node scene, StageThing talk)
    {
        var canvas = scene.Canvas(talk.dialogue, PanelOrders.Dialogue);
        var box = canvas.Box("box");
        var dialog = Build(box, talk.dialogue, [.. SpeakersOf(talk.dialogue)]);
        (dialog.isRandomText, dialog.autoRun) = (talk.isRandomText, talk.autoRun);
        dialog.listCustomSound = [.. talk.listCustomSound.Select(name => Resources.Find<Sound>("Audio/" + name)).OfType<Sound>()];
        return canvas;
    }

    /// <param name="speakers">Ids of cast members; "player" always looks like Rio, whoever the player has chosen.</param>
    public static Dialog Build(Node panel, string dialogue, params string[] speakers)
    {
        var text = Frame(panel);
        panel.Get<Image>()!.BlocksTouches = true;
        Node[] portraits = [.. speakers.Select(speaker => Portrait(panel, speaker))];
        var dialog = new Dialog { dialogText = text, dialogTextId = dialogue, listCustomPlayer = portraits };
        panel.Add(new Button { Click = dialog.OnSkip });
        panel.Button("Next", "main", 40, dialog.OnSkip, "next").Node.Sized(320, 108).BottomRight(32, 18);
        if (speakers.Length == 2) AddPreviousLine(panel, dialog, speakers);
        return panel.Add(dialog);
    }

    /// <summary>Makes room above the box for the previous line, in a dialogue between two characters.</summary>
    static void AddPreviousLine(Node panel, Dialog dialog, string[] speakers)
    {
        panel.Top(Math.Min(BoxTop + PreviousLineHeight, Screen.Height - Height));
        var before = panel.Box("before").Sized(Width * 0.8f, PreviousLineHeight).TopRight(0, -PreviousLineHeight);
        before.Add(new Image { Sprite = Theme.Picture("tooltip"), Color = Color.White.Fade(0.8f) });
        before.Box("portrait").Sized(0, 0).BottomRight(70, 10);
        var text = before.Text("text", 34, align: Align.Right);
        text.Wraps = true;
        text.Node.Stretch(left: 32, bottom: 12, right: 150, top: 12);
        dialog.dialogTextBefore = text;
        dialog.listCustomPlayerBefore = [.. speakers.Select(speaker => Portrait(before, speaker, PreviousLineHeight - 24))];
        before.Active = false;
    }

    /// <summary>Builds a box that shows a text at once and has no buttons.</summary>
    public static void BuildRemark(Node panel, string english, string speaker)
    {
        var text = Frame(panel);
        text.Text = english;
        text.Node.Stretch(left: TextLeft, bottom: 40, right: 44, top: 40).Add(new TextTranslatorUI { textUI = text });
        Portrait(panel, speaker);
    }

    /// <summary>Builds the frame of a box, with a hidden tip and a text beside the portrait, where it covers no singer.</summary>
    static Label Frame(Node panel)
    {
        panel.Sized(Width, Height).Top(BoxTop).Add(new Image { Sprite = Theme.Picture("tooltip") });
        panel.Plate("tip", "tooltip-tip").Sized(56, 36).BottomLeft(0, -31).Active = false;
        panel.Box("portrait").Sized(0, 0).BottomLeft(142, 34);
        var text = panel.Text("text", 48);
        text.Wraps = true;
        text.VerticalAlign = 0;
        text.Node.Stretch(left: TextLeft, bottom: 132, right: 44, top: 28);
        return text;
    }

    static Node Portrait(Node panel, string speaker, float height = PortraitHeight)
    {
        var portrait = Cast.Build(speaker == DialogueLine.Player ? Cast.DefaultPlayer : speaker);
        portrait.Name = speaker;
        portrait.SetParent(panel.Child("portrait")!, keepWorldTransform: false);
        var singer = portrait.Get<Character>()!;
        singer.LoadSpriteRenderer();
        portrait.LocalScale *= height / (singer.GetTopPosition().Y - singer.GetBottomPosition().Y);
        return portrait;
    }

    static IEnumerable<string> SpeakersOf(string dialogue)
    {
        try
        {
            var text = Folder.Content.ReadText($"maps/{dialogue}.txt") ?? "";
            return DialogueLine.Read(text).Select(line => line.Speaker).Distinct();
        }
        catch (FormatException)
        {
            return []; // logged when the dialogue starts
        }
    }
}
