using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>The keys that press the four lanes of a side.</summary>
/// <param name="rows">Alternative sets of keys; the names of the first set are shown on the lanes.</param>
public sealed class LaneKeys(params Key[][] rows)
{
    static readonly Key[] letters = [Key.D, Key.F, Key.J, Key.K], arrows = [Key.Left, Key.Down, Key.Up, Key.Right];

    public static readonly LaneKeys
        All = new(letters, arrows),
        Letters = new(letters),
        Arrows = new(arrows),
        // Keys that work but aren't shown on the lanes.
        Unlabelled = new(letters, arrows) { HasNames = false },
        // Keys for steering: the outer letters steer further than the inner letters and the arrows.
        Steering = new(letters, [Key.None, Key.Left, Key.Right, Key.None]);

    public bool HasNames { get; private init; } = true;

    /// <summary>Reserves the arrow keys for the notes, so that they don't select buttons during a song.</summary>
    public static void ReserveArrows()
    {
        foreach (var arrow in arrows) Input.Consume(arrow, repeats: true);
    }

    /// <summary>The name shown for the key of a lane. Letters depend on the player's keyboard layout.</summary>
    public string NameOf(int lane) => rows[0][lane] switch
    {
        Key.Left => "←",
        Key.Right => "→",
        Key.Up => "↑",
        Key.Down => "↓",
        var key => $"{Input.KeyLabel?.Invoke(key) ?? (char)key}".ToUpperInvariant(),
    };

    public bool IsHeld(int lane)
    {
        foreach (var row in rows)
            if (Input.IsHeld(row[lane])) return true;
        return false;
    }

    public bool WasPressed
    {
        get
        {
            foreach (var row in rows)
                foreach (var key in row)
                    if (Input.WentDown(key)) return true;
            return false;
        }
    }

    /// <summary>The lane that a key presses, 0 to 3; null for other keys.</summary>
    public int? LaneOf(Key key)
    {
        foreach (var row in rows)
        {
            var lane = Array.IndexOf(row, key);
            if (lane >= 0) return lane;
        }
        return null;
    }
}
