using System.Diagnostics;

namespace Hitline.Desktop.Tests;

public sealed class ProgramSoundTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;
    readonly VirtualDisplay display = new();

    public void Dispose()
    {
        display.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    Process Start(params string[] words)
    {
        var game = Path.Combine(AppContext.BaseDirectory, "Hitline.dll");
        var start = new ProcessStartInfo("dotnet", [game, "--data", folder, .. words]);
        start.Environment["DISPLAY"] = display.Name;
        start.Environment["PULSE_SERVER"] = NullSink.Address;
        return Process.Start(start)!;
    }

    [Fact]
    public void The_game_plays_sound()
    {
        var heard = NullSink.Record(() =>
        {
            using var program = Start("--song", "tutorial", "--quit", "10");
            Assert.True(program.WaitForExit(60_000), "the program hangs");
        });
        Assert.True(heard.Max() > 0.1);
    }

    [Fact]
    public void A_hanging_sound_server_does_not_keep_saved_data_locked_after_the_game_was_closed()
    {
        var shot = Path.Combine(folder, "shot.png");
        using var program = Start("--scene", "Demo", "--shot", "2", shot);
        Assert.True(SpinWait.SpinUntil(() => File.Exists(shot), 30_000), "the game doesn't start");
        NullSink.Hold(() =>
        {
            Process.Start("kill", [$"{program.Id}"]).WaitForExit();
            Assert.True(SpinWait.SpinUntil(CanSave, 10_000), "the closed game still locks the saved data");
            Assert.False(program.HasExited);
        });
        Assert.True(program.WaitForExit(30_000), "the program hangs");
    }

    bool CanSave()
    {
        try
        {
            var file = Path.Combine(folder, "preferences.lock");
            using var gate = File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }
}
