using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>The keys that press the four lanes of a side.</summary>
/// <param name="names">What stands on them.</param>
/// <param name="rows">Any of them does.</param>
public sealed class LaneKeys(IReadOnlyList<string> names, params Key[][] rows)
{
    static readonly Key[] letters = [Key.D, Key.F, Key.J, Key.K], arrows = [Key.Left, Key.Down, Key.Up, Key.Right];

    public static readonly LaneKeys
        All = new(["D", "F", "J", "K"], letters, arrows),
        Letters = new(All.Names, letters),
        Arrows = new(["←", "↓", "↑", "→"], arrows),
        /// <summary>They press, but don't stand anywhere.</summary>
        Unseen = new([], letters, arrows);

    public IReadOnlyList<string> Names => names;

    public bool IsHeld(int lane)
    {
        foreach (var row in rows)
            if (Controls.IsHeld(row[lane])) return true;
        return false;
    }

    /// <summary>Lane 0 to 3; none for other keys.</summary>
    public int? LaneOf(Key key)
    {
        foreach (var row in rows)
            if (Array.IndexOf(row, key) is >= 0 and var lane) return lane;
        return null;
    }
}
