using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>A panel over a screen that says in one line what is missing or failed.</summary>
public sealed class SomethingWentWrong : Component
{
    const int Order = 45;

    Label txtContent = null!;

    /// <summary>Gives a scene its panel, hidden.</summary>
    public static SomethingWentWrong Place(Node scene)
    {
        var panel = scene.Canvas("something went wrong", Order).Plate("container", "", Look.River.Fade(0.8f), blocks: true).Stretch();
        var warning = new SomethingWentWrong();
        panel.Add(new Button { Click = warning.Hide });
        panel.Add(new BackKey { Press = warning.Hide });
        var box = panel.PinnedPanel(888, 0).Center().Column(gap: 36, padding: new(60, 60, 44, 60));
        warning.txtContent = box.Paragraph("", 42, align: Align.Center);
        box.Button("OK", "main", 42, warning.Hide).Node.Tall(130);
        panel.Active = false;
        return panel.Add(warning);
    }

    /// <param name="text">Already in the player's language.</param>
    public void ShowWarning(string text)
    {
        txtContent.Text = text;
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;
}
