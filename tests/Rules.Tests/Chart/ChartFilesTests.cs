using System.Text;
using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Tests.Chart;

public sealed class ChartFilesTests : FreshGame
{
    readonly Folder downloads;

    public ChartFilesTests()
    {
        downloads = NewFolder();
        Folder.Content = new(NewFolder().Root) { Fallbacks = () => [downloads] };
    }

    /// <summary>Writes a chart that can be recognised by its tempo.</summary>
    static void Put(Folder folder, string name, int bpm) =>
        folder.Write(name, Encoding.UTF8.GetBytes($$$"""{"song":{"bpm":{{{bpm}}},"notes":[{"sectionNotes":[]}]}}"""));

    static int? Find(string name, ChartSetup? setup = null) => ChartFiles.Find(name, setup ?? new ChartSetup())?.Bpm;

    [Fact]
    public void Stage_charts_take_precedence_over_shipped_ones_and_those_over_downloads()
    {
        Put(Folder.Content, "Level/tutorial.json", 1);
        Assert.Equal(1, Find("song"));
        Put(downloads, "Level/song.json", 4);
        Assert.Equal(4, Find("song"));
        Put(Folder.Content, "Level/song.json", 2);
        Put(Folder.Content, "LevelCharacterTest/song.json", 3);
        Assert.Equal(2, Find("song"));
        Assert.Equal(3, Find("song", new ChartSetup { Folder = "LevelCharacterTest" }));
        Put(Folder.Content, "stage/easy.json", 5);
        Put(Folder.Content, "stage/normal.json", 6);
        var stage = new ChartSetup { StageCharts = ["stage/easy.json", "stage/normal.json"] };
        Assert.Equal(5, Find("song", stage));
        Assert.Equal(6, Find("song", stage with { Difficulty = Difficulty.hell }));
        Assert.Equal(2, Find("song", new ChartSetup { StageCharts = [null] }));
    }

    [Fact]
    public void A_broken_chart_counts_as_missing()
    {
        Put(Folder.Content, "Level/song.json", 2);
        var other = new ChartSetup { Folder = "LevelShort" };
        foreach (var broken in (string[])["", "{\"sectionNotes\":", "{}"])
        {
            Folder.Content.Write("LevelShort/song.json", Encoding.UTF8.GetBytes(broken));
            Assert.Equal(2, Find("song", other));
        }
        using (var huge = File.Create(Folder.Content.PathOf("LevelShort/song.json")!)) huge.SetLength(100 << 20);
        Assert.Equal(2, Find("song", other));
    }

    [Theory]
    [InlineData("../outside")]
    [InlineData("Level/../../outside")]
    [InlineData("/etc/outside")]
    [InlineData("C:\\outside")]
    public void A_chart_name_that_leads_out_of_its_folder_counts_as_missing(string name)
    {
        File.WriteAllText(Path.Combine(Folder.Content.Root, "..", "outside.json"), """{"track_1":[],"bpm":9}""");
        Assert.Null(Find(name));
        File.Delete(Path.Combine(Folder.Content.Root, "..", "outside.json"));
    }

    [Fact]
    public void Without_any_chart_the_level_stays_empty()
    {
        var level = new LevelData();
        Assert.False(level.Init("song", new ChartSetup()));
        Assert.Empty(level.boxes);
        Assert.Null(level.GetNextNote(99));
    }
}
