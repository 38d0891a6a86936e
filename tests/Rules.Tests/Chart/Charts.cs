using System.Text;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Tests.Chart;

/// <summary>Short charts for tests.</summary>
static class Charts
{
    public static SongChart Read(string json) => SongChart.Read("test", Encoding.UTF8.GetBytes(json));

    /// <param name="sections">Section objects, separated by commas.</param>
    public static SongChart Sections(string sections, string song = "\"bpm\":120") =>
        Read($$$"""{"song":{{{{song}}},"notes":[{{{sections}}}]}}""");

    /// <param name="notes">Note objects, separated by commas.</param>
    public static SongChart Track(string notes, string head = "\"bpm\":120") =>
        Read($$"""{{{head}},"track_1":[{"notes":[[{{notes}}]]}]}""");

    public static LevelData Prepare(SongChart chart, ChartSetup? setup = null)
    {
        var level = new LevelData();
        Assert.True(level.Init(chart, setup ?? new ChartSetup()));
        return level;
    }
}
