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
        var warning = new SomethingWentWrong();
        var panel = scene.Canvas("something went wrong", Order).Notice("", "OK", warning.Hide);
        panel.ClosesBy(warning.Hide);
        panel.Add(new BackKey { Press = warning.Hide });
        warning.txtContent = panel.Find<Label>(withHidden: true)!;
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
