using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>The keys that press the four lanes: arrows and D F J K.</summary>
public static class LaneKeys
{
    /// <summary>Lane 0 to 3; none for other keys.</summary>
    public static int? LaneOf(Key key) => key switch
    {
        Key.Left or Key.D => 0,
        Key.Down or Key.F => 1,
        Key.Up or Key.J => 2,
        Key.Right or Key.K => 3,
        _ => null,
    };
}
