using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>Describes the box in which singers talk, each with a portrait of its own.</summary>
public static class DialogBox
{
    const int Order = 12;
    static float OnWater => Screen.Landscape ? 600 : 1030;

    public const float Height = 356;
    const float Width = 984, PortraitHeight = 284;

    /// <summary>A box of its own over a scene, for everyone who has a line in the dialogue.</summary>
    public static Node Place(Node scene, string dialogue)
    {
        var canvas = scene.Canvas(dialogue, Order);
        var box = canvas.Box("box");
        Build(box, dialogue, [.. SpeakersOf(dialogue)]);
        return canvas;
    }

    /// <param name="speakers">Ids in the cast; "player" looks like Rio, whoever sings.</param>
    public static void Build(Node panel, string dialogue, params string[] speakers)
    {
        var text = Frame(panel);
        panel.Get<Image>()!.Blocks = true;
        var dialog = new Dialog { dialogText = text, dialogTextId = dialogue, listCustomPlayer = [.. speakers.Select(speaker => Portrait(panel, speaker))] };
        panel.Add(new Button { Click = dialog.OnSkip });
        panel.Button("Next", "main", 40, dialog.OnSkip, "next").Node.Sized(320, 108).BottomRight(32, 18);
        panel.Add(dialog);
    }

    /// <summary>A box with something that is said at once, and with nothing to press.</summary>
    public static void Remark(Node panel, string english, string speaker)
    {
        var text = Frame(panel);
        text.Text = english;
        text.Node.Stretch(left: 312, bottom: 40, right: 44, top: 40).Add(new TextTranslatorUI { textUI = text });
        Portrait(panel, speaker);
    }

    /// <summary>The paper with a tip, which is hidden, and room for a text beside who says it. It lies on the water, where it hides no singer.</summary>
    static Label Frame(Node panel)
    {
        panel.Sized(Width, Height).Top(OnWater).Add(new Image { Sprite = Look.Picture("tooltip") });
        panel.Plate("tip", "tooltip-tip").Sized(56, 36).BottomLeft(0, -31).Active = false;
        panel.Box("portrait").Sized(0, 0).BottomLeft(142, 34);
        var text = panel.Line("text", 48);
        (text.Wraps, text.Down) = (true, 0);
        text.Node.Stretch(left: 312, bottom: 132, right: 44, top: 28);
        return text;
    }

    static Node Portrait(Node panel, string speaker)
    {
        var portrait = Cast.Build(speaker == DialogueLine.Player ? Cast.DefaultPlayer : speaker);
        portrait.Name = speaker;
        portrait.SetParent(panel.Child("portrait")!, keepWorldPlace: false);
        var singer = portrait.Get<Character>()!;
        singer.LoadSpriteRenderer();
        portrait.LocalScale *= PortraitHeight / (singer.GetTopPosition().Y - singer.GetBottomPosition().Y);
        return portrait;
    }

    static IEnumerable<string> SpeakersOf(string dialogue)
    {
        try
        {
            return DialogueLine.Read(Folder.Content.ReadText($"maps/{dialogue}.txt") ?? "").Select(line => line.Speaker).Distinct();
        }
        catch (FormatException)
        {
            return []; // told when it is to be said
        }
    }
}
