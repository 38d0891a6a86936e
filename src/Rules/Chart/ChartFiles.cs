using Hitline.Base;

namespace Hitline.Rules.Chart;

/// <summary>Finds charts: first the stage's own, then the song's, and finally the tutorial's.</summary>
public static class ChartFiles
{
    const string Usual = "Level", Tutorial = $"{Usual}/tutorial.json";

    /// <summary>Returns the first chart that can be read, or null. Broken charts are logged and count as missing.</summary>
    public static SongChart? Find(string chartName, ChartSetup setup)
    {
        if (FindStageChart(setup) is { } stageChart) return stageChart;

        // The name comes from a downloaded catalogue, and mustn't lead out of the folder
        if (Folder.IsPlainName(chartName))
        {
            var found = Open(Folder.Content, $"{setup.Folder}/{chartName}.json")
                ?? Open(Folder.Content, $"{Usual}/{chartName}.json");
            if (found is not null) return found;
        }
        Log.Error($"There is no chart '{chartName}'");
        return Open(Folder.Content, Tutorial);
    }

    static SongChart? FindStageChart(ChartSetup setup)
    {
        if (setup.StageCharts.Count == 0) return null;
        var file = setup.StageCharts[Math.Clamp((int)setup.Difficulty, 0, setup.StageCharts.Count - 1)];
        return string.IsNullOrEmpty(file) ? null : Open(Folder.Content, file);
    }

    public static SongChart? Open(Folder folder, string file)
    {
        if (folder.Read(file, SongChart.MaxBytes) is not { } text) return null;
        try
        {
            return SongChart.Read(file, text);
        }
        catch (FormatException error)
        {
            Log.Error($"The chart {file} can't be read and is ignored: {error.Message}");
            return null;
        }
    }
}
