using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Escape asks whether to quit. Pressed once more it stays.</summary>
public static class ExitGamePopup
{
    /// <summary>For a scene that has a <see cref="CommonPopup"/>.</summary>
    public static BackKey Place(Node scene) => new Node("exit", scene).Add(new BackKey { Press = Show });

    public static void Show() => CommonPopup.ins?.Show("Quit the game?", "", closeWhenTouchOut: true,
        new Choice("Yes", Loop.Quit, Ends: true), new Choice("No", CommonPopup.ins.Hide));
}
