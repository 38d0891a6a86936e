using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Tests.Chart;

[Collection("static state")]
public class ShippedChartsTests
{
    [Fact]
    public void Every_chart_is_read_without_a_complaint()
    {
        var lines = new List<string>();
        void Listen(LogLevel level, string line) => lines.Add(line);
        Log.Written += Listen;
        try
        {
            var shipped = new Folder(AppContext.BaseDirectory);
            var files = Directory.GetFiles(Path.Combine(shipped.Root, "Level"));
            Assert.NotEmpty(files);
            Assert.All(files, file => Assert.NotEmpty(ChartFiles.Open(shipped, $"Level/{Path.GetFileName(file)}")!.Notes));
        }
        finally
        {
            Log.Written -= Listen;
        }
        Assert.Empty(lines);
    }
}
