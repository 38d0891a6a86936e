using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>The keys that press the four lanes of a side.</summary>
/// <param name="rows">Any of them does; the names of the first stand on the lanes.</param>
public sealed class LaneKeys(params Key[][] rows)
{
    static readonly Key[] letters = [Key.D, Key.F, Key.J, Key.K], arrows = [Key.Left, Key.Down, Key.Up, Key.Right];

    public static readonly LaneKeys
        All = new(letters, arrows),
        Letters = new(letters),
        Arrows = new(arrows),
        /// <summary>They press, but don't stand anywhere.</summary>
        Unseen = new(letters, arrows) { HasNames = false },
        /// <summary>For what is steered: the outer letters lead further than the inner ones and the arrows.</summary>
        Steering = new(letters, [Key.None, Key.Left, Key.Right, Key.None]);

    public bool HasNames { get; private init; } = true;

    /// <summary>Whoever plays may press any of them, and doesn't mean the buttons around.</summary>
    public static void KeepArrows()
    {
        foreach (var arrow in arrows) Controls.Take(arrow, repeats: true);
    }

    /// <summary>Letters lie in the same places on every keyboard, but not the same ones.</summary>
    public string NameOf(int lane) => rows[0][lane] switch
    {
        Key.Left => "←",
        Key.Right => "→",
        Key.Up => "↑",
        Key.Down => "↓",
        var key => $"{Controls.LetterOn?.Invoke(key) ?? (char)key}".ToUpperInvariant(),
    };

    public bool IsHeld(int lane)
    {
        foreach (var row in rows)
            if (Controls.IsHeld(row[lane])) return true;
        return false;
    }

    public bool WentDown
    {
        get
        {
            foreach (var row in rows)
                foreach (var key in row)
                    if (Controls.WentDown(key)) return true;
            return false;
        }
    }

    /// <summary>Lane 0 to 3; none for other keys.</summary>
    public int? LaneOf(Key key)
    {
        foreach (var row in rows)
            if (Array.IndexOf(row, key) is >= 0 and var lane) return lane;
        return null;
    }
}
