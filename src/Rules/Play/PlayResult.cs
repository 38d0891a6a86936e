using System.Globalization;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>What one play of one song came to.</summary>
public class PlayResult
{
    readonly List<int> pressedLanes = new(8);

    public int score { get; set; }
    public int perfectCount { get; set; }
    public int goodCount { get; set; }
    public int coolCount { get; set; }
    public int missCount { get; set; }

    /// <summary>The player is among the best so many percent; smaller is better.</summary>
    public int topPercent { get; set; }

    /// <summary>Local time at which the run ended.</summary>
    public DateTime date { get; set; }

    public Difficulty difficulty { get; set; }
    public int week { get; set; }
    public string weekId { get; set; } = "";
    public virtual GameMode gameMode { get; set; }

    /// <summary>The song was the last of its story week, whether won or lost.</summary>
    public bool isClearWeek { get; set; }

    public bool isTryWeek { get; set; }
    public string songId { get; set; } = "";

    /// <summary>0 to 100, with at most two decimals.</summary>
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
        $"game mode {gameMode}, clear week {isClearWeek}, song id {songId}, pressed lane {pressedLaneCount}, try week {isTryWeek}");
}

/// <summary>What a match of two players came to, whatever mode is written into it.</summary>
public sealed class TwoRumblerPlayResult : PlayResult
{
    public override GameMode gameMode => GameMode.TwoRumbler;
}
