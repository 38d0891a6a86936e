using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>The keys that press the four lanes: arrows and D F J K.</summary>
public static class LaneKeys
{
    static readonly Key[] letters = [Key.D, Key.F, Key.J, Key.K], arrows = [Key.Left, Key.Down, Key.Up, Key.Right];

    /// <summary>What stands on the keys.</summary>
    public static IReadOnlyList<string> Letters { get; } = ["D", "F", "J", "K"];

    public static bool IsHeld(int lane) => Controls.IsHeld(letters[lane]) || Controls.IsHeld(arrows[lane]);

    /// <summary>Lane 0 to 3; none for other keys.</summary>
    public static int? LaneOf(Key key)
    {
        var lane = Math.Max(Array.IndexOf(letters, key), Array.IndexOf(arrows, key));
        return lane < 0 ? null : lane;
    }
}
