using System.Diagnostics;

namespace Hitline.Desktop.Tests;

public class ProgramSoundTests
{
    [Fact]
    public void The_game_is_heard()
    {
        var folder = Directory.CreateTempSubdirectory("hitline").FullName;
        using var display = new VirtualDisplay();
        var heard = NullSink.Record(() =>
        {
            var start = new ProcessStartInfo("dotnet",
                [Path.Combine(AppContext.BaseDirectory, "Hitline.dll"), "--song", "tutorial", "--data", folder, "--quit", "10"]);
            start.Environment["DISPLAY"] = display.Name;
            start.Environment["PULSE_SERVER"] = NullSink.Address;
            using var program = Process.Start(start)!;
            Assert.True(program.WaitForExit(60_000), "the program hangs");
        });
        Directory.Delete(folder, recursive: true);
        Assert.True(heard.Max() > 0.1);
    }
}
