using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>A panel over a screen that says in one line what is missing or failed.</summary>
public sealed class SomethingWentWrong : Component
{
    Label title = null!, txtContent = null!;

    /// <summary>Gives a scene its panel, hidden.</summary>
    public static SomethingWentWrong Place(Node scene)
    {
        var warning = new SomethingWentWrong();
        var panel = scene.Canvas("something went wrong", PanelOrders.SomethingWentWrong).Notice("", "OK", warning.Hide);
        panel.ClosesBy(warning.Hide);
        panel.Add(new BackKey { Press = warning.Hide });
        Label[] labels = [.. panel.FindAll<Label>(withHidden: true)];
        (warning.title, warning.txtContent) = (labels[0], labels[1]);
        return panel.Add(warning);
    }

    /// <param name="text">Already in the player's language.</param>
    /// <param name="english">A title over it.</param>
    public void ShowWarning(string text, string english = "")
    {
        title.ShowTranslated(english, Look.Title);
        txtContent.Text = text;
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;
}
