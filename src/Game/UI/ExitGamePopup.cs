using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Asks whether to quit when Escape is pressed. Pressing it again closes the question.</summary>
public static class ExitGamePopup
{
    /// <summary>Adds the question to a scene, which needs a <see cref="CommonPopup"/>.</summary>
    public static BackKey Build(Node scene) => new Node("exit", scene).Add(new BackKey { Press = Show });

    public static void Show() => CommonPopup.ins?.Show("Quit the game?", "", closeWhenTouchOut: true,
        new Choice("Yes", Loop.Quit, IsDestructive: true), new Choice("No", CommonPopup.ins.Hide));
}
