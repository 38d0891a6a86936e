using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Escape asks whether to quit. Pressed once more it stays.</summary>
public sealed class ExitGamePopup : Component
{
    /// <summary>For a scene that has a <see cref="CommonPopup"/>.</summary>
    public static void Place(Node scene)
    {
        var popup = new Node("exit", scene).Add<ExitGamePopup>();
        popup.Node.Add(new BackKey { Press = popup.Show });
    }

    public void Show() => CommonPopup.ins?.Show("Quit the game?", "", closeWhenTouchOut: true,
        new Choice("Yes", Loop.Quit, Ends: true), new Choice("No", CommonPopup.ins.Hide));
}
