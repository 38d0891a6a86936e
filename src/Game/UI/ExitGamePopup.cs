using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Escape asks whether to quit. It never answers: the question stays until a button is pressed.</summary>
public sealed class ExitGamePopup : Component
{
    /// <summary>For a scene that has a <see cref="CommonPopup"/>.</summary>
    public static void Place(Node scene)
    {
        var popup = new Node("exit", scene).Add<ExitGamePopup>();
        popup.Node.Add(new BackKey { Press = popup.Show });
    }

    public void Show() => CommonPopup.ins?.Show("Quit the game?", "", closeWhenTouchOut: false,
        new Choice("Yes", Loop.Quit), new Choice("No", CommonPopup.ins.Hide));
}
