using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>What a chart is prepared for: the stage that plays it and the player's choices.</summary>
public sealed record ChartSetup
{
    public Difficulty Difficulty { get; init; }
    /// <summary>Of the charts that ship.</summary>
    public string Folder { get; init; } = "Level";
    /// <summary>The notes that the chart gives to the opponent are the player's.</summary>
    public bool SwapSides { get; init; }
    /// <summary>Both sides are played, and thinned out alike.</summary>
    public bool TwoPlayers { get; init; }
    /// <summary>On easy and normal, of more than two notes that fall together only two stay.</summary>
    public bool IsCombineNote { get; init; } = true;
    /// <summary>The stage's own charts, files of the content folder in order of difficulty; they go before all others.</summary>
    public IReadOnlyList<string?> StageCharts { get; init; } = [];
    public NoteMappingData? NoteMapping { get; init; }
    /// <summary>The run's own, since it decides which notes stay.</summary>
    public Dice Dice { get; init; } = new(0);
}
