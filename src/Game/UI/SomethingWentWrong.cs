using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>A panel over a screen with a short message about something that is missing or has failed.</summary>
public sealed class SomethingWentWrong : Component
{
    Label title = null!, txtContent = null!;

    /// <summary>Adds the panel to a scene, hidden at first.</summary>
    public static SomethingWentWrong Build(Node scene)
    {
        var warning = new SomethingWentWrong();
        var panel = scene.Canvas("something went wrong", PanelOrders.SomethingWentWrong)
            .Notice("", "OK", warning.Hide, close: warning.Hide);
        Label[] labels = [.. panel.FindAll<Label>(withHidden: true)];
        warning.title = labels[0];
        warning.txtContent = labels[1];
        return panel.Add(warning);
    }

    /// <param name="text">The message, already in the player's language.</param>
    /// <param name="english">The title above the message, in English; empty for none.</param>
    public void ShowWarning(string text, string english = "")
    {
        title.ShowTranslated(english, Theme.Title);
        txtContent.Text = text;
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;
}
