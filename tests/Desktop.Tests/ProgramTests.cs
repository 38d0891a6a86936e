using System.Diagnostics;
using System.Globalization;

namespace Hitline.Desktop.Tests;

/// <summary>The program as a player or a developer starts it.</summary>
public sealed class ProgramTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    Process Start(VirtualDisplay? display, params string[] words)
    {
        var game = Path.Combine(AppContext.BaseDirectory, "Hitline.dll");
        var start = new ProcessStartInfo("dotnet", [game, "--scene", "Demo", "--data", folder, .. words])
        {
            RedirectStandardError = true,
        };
        start.Environment["DISPLAY"] = display?.Name;
        start.Environment.Remove("WAYLAND_DISPLAY");
        return Process.Start(start)!;
    }

    static (int Code, string Errors) End(Process program)
    {
        var errors = program.StandardError.ReadToEndAsync();
        if (!program.WaitForExit(30_000))
        {
            program.Kill();
            throw new TimeoutException("the program hangs");
        }
        return (program.ExitCode, errors.Result);
    }

    static void AskToEnd(Process program)
    {
        using var kill = Process.Start("kill", program.Id.ToString(CultureInfo.InvariantCulture));
        Assert.Equal(0, End(program).Code);
    }

    static (int Width, int Height) SizeOf(string picture)
    {
        using var stream = File.OpenRead(picture);
        var info = StbImageSharp.ImageInfo.FromStream(stream)!.Value;
        return (info.Width, info.Height);
    }

    static void WaitForFile(string name, Process program)
    {
        if (SpinWait.SpinUntil(() => File.Exists(name) || program.HasExited, 30_000) && File.Exists(name)) return;
        program.Kill();
        Assert.Fail($"{name} was not written: {program.StandardError.ReadToEnd()}");
    }

    // SDL opens the window first and then moves it to its position.
    static void AssertWindowComesTo(VirtualDisplay display, (int, int, int, int) expected)
    {
        for (var i = 0; i < 50 && display.WindowBounds() != expected; i++) Thread.Sleep(100);
        Assert.Equal(expected, display.WindowBounds());
    }

    [Fact]
    public void The_window_reopens_where_the_player_left_it()
    {
        using var display = new VirtualDisplay();
        using (var first = Start(display, "--shot", "1", $"{folder}/shot.png"))
        {
            WaitForFile($"{folder}/shot.png", first);
            AssertWindowComesTo(display, (690, 60, 540, 960));
            display.Do("search", "--name", "^Hitline$",
                "windowmove", "--sync", "100", "50", "windowsize", "--sync", "450", "800");
            Thread.Sleep(1500);
            AskToEnd(first);
        }
        Assert.Equal((1080, 1920), SizeOf($"{folder}/shot.png"));
        using var second = Start(display);
        AssertWindowComesTo(display, (100, 50, 450, 800));
        AskToEnd(second);
        Assert.Contains("SCENE LOADED: Demo", File.ReadAllText($"{folder}/log-before.txt"));
    }

    [Fact]
    public void Starting_without_a_display_reports_an_error()
    {
        using var program = Start(null);
        var (code, errors) = End(program);
        Assert.Equal(1, code);
        Assert.Contains("No window can be opened: no display was found.", errors);
    }

    [Fact]
    public void Losing_the_display_ends_the_program_with_an_error_message()
    {
        using var display = new VirtualDisplay();
        using var program = Start(display, "--shot", "0", $"{folder}/shot.png");
        WaitForFile($"{folder}/shot.png", program);
        display.Dispose();
        var (code, errors) = End(program);
        Assert.Equal(1, code);
        Assert.Contains("The connection to the display was lost", errors);
    }

    [Fact]
    public void Headless_runs_repeat_exactly_and_draw_without_a_display()
    {
        foreach (var name in (string[])["first", "second"])
        {
            using var program = Start(null, "--headless", "--seed", "1", "--shot", "3", $"{folder}/{name}.png", "--quit", "3.1");
            Assert.Equal(0, End(program).Code);
        }
        Assert.Equal((1080, 1920), SizeOf($"{folder}/first.png"));
        Assert.Equal(File.ReadAllBytes($"{folder}/first.png"), File.ReadAllBytes($"{folder}/second.png"));
    }
}
