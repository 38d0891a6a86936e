using System.Text;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Tests.Chart;

public class LevelDataTests
{
    static LevelData Load(string json)
    {
        var level = new LevelData();
        Assert.True(level.Init(SongChart.Read("test", Encoding.UTF8.GetBytes(json))));
        return level;
    }

    [Fact]
    public void Notes_come_one_by_one_when_their_time_has_come()
    {
        var level = Load("""{"song":{"bpm":120,"notes":[{"sectionNotes":[[2000,1,0],[1000,0,500]]}]}}""");
        Assert.Equal(1f, level.Upcoming!.start_time);
        Assert.Null(level.GetNextNote(0.9));
        Assert.Equal(1f, level.GetNextNote(2)!.start_time);
        Assert.Equal(2f, level.GetNextNote(2)!.start_time);
        Assert.Null(level.GetNextNote(2));
    }
}
