using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>What decides how a chart is prepared: the stage that plays it, and the player's choices.</summary>
public sealed record ChartSetup
{
    public Difficulty Difficulty { get; init; }
    /// <summary>Content folder in which charts are looked for first.</summary>
    public string Folder { get; init; } = "Level";
    /// <summary>Whether the player sings the notes that the chart gives to the opponent.</summary>
    public bool SwapSides { get; init; }
    /// <summary>Whether both sides are played, and thinned out in the same way.</summary>
    public bool TwoPlayers { get; init; }
    /// <summary>Whether only two notes stay, on easy and normal, where more come at about the same time.</summary>
    public bool IsCombineNote { get; init; } = true;
    /// <summary>The stage's own charts: files of the content folder in order of difficulty, which go before all others.</summary>
    public IReadOnlyList<string?> StageCharts { get; init; } = [];
    public NoteMappingData? NoteMapping { get; init; }
    /// <summary>The run's own random numbers, because they decide which notes stay.</summary>
    public Dice Dice { get; init; } = new(0);
}
