using System.Globalization;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>The result of playing a song once.</summary>
public class PlayResult
{
    readonly List<int> pressedLanes = new(8);

    public int score { get; set; }
    public int perfectCount { get; set; }
    public int goodCount { get; set; }
    public int coolCount { get; set; }
    public int missCount { get; set; }

    /// <summary>The player's rank in percent: 5 means among the best 5 percent.</summary>
    public int topPercent { get; set; }

    /// <summary>Local time at which the run ended.</summary>
    public DateTime date { get; set; }

    public Difficulty difficulty { get; set; }
    public int week { get; set; }
    public string weekId { get; set; } = "";
    public virtual GameMode gameMode { get; set; }

    /// <summary>Whether the song was the last of its story week, won or lost.</summary>
    public bool isClearWeek { get; set; }

    public bool isTryWeek { get; set; }
    public string songId { get; set; } = "";

    /// <summary>In percent, with at most two decimals.</summary>
    public float accuracy { get; set; }

    public bool isWin { get; set; } = true;

    /// <summary>Number of different lanes touched.</summary>
    public int pressedLaneCount => pressedLanes.Count;

    public void AddPressedLane(int lane)
    {
        if (!pressedLanes.Contains(lane)) pressedLanes.Add(lane);
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"accuracy: {accuracy}, miss {missCount}, rating {topPercent}, date {date}, difficulty {difficulty}, week {week}, " +
        $"game mode {gameMode}, clear week {isClearWeek}, song id {songId}, " +
        $"pressed lane {pressedLaneCount}, try week {isTryWeek}");
}

/// <summary>The result of a match of two players. Its mode is fixed, and setting another has no effect.</summary>
public sealed class TwoRumblerPlayResult : PlayResult
{
    public override GameMode gameMode => GameMode.TwoRumbler;
}
