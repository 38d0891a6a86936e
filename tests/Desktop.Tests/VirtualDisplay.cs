using System.Diagnostics;
using System.Globalization;

namespace Hitline.Desktop.Tests;

/// <summary>A display of its own, with a real X server but no screen, and hands that move mouse and keys.</summary>
sealed class VirtualDisplay : IDisposable
{
    readonly Process server;
    bool isGone;

    public VirtualDisplay(int width = 1920, int height = 1080)
    {
        server = Process.Start(new ProcessStartInfo("Xvfb", $"-displayfd 1 -screen 0 {width}x{height}x24 -nolisten tcp")
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
        server.ErrorDataReceived += (_, _) => { };
        server.BeginErrorReadLine();
        Name = $":{server.StandardOutput.ReadLine()}";
    }

    public string Name { get; }

    /// <summary>Runs xdotool, which answers when the server has taken its input.</summary>
    public string Do(params string[] words) => Run("xdotool", words);

    /// <summary>Runs a program of the display's own tools to its end.</summary>
    public string Run(string program, params string[] words)
    {
        var start = new ProcessStartInfo(program, words) { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = Name;
        using var tool = Process.Start(start)!;
        var answer = tool.StandardOutput.ReadToEndAsync();
        if (!tool.WaitForExit(20_000))
        {
            tool.Kill(); // some of its waits have no end
            throw new TimeoutException($"{program} {string.Join(' ', words)}");
        }
        Assert.Equal(0, tool.ExitCode);
        return answer.Result.Trim();
    }

    /// <summary>Left, top, width and height of the game's window, once it is there.</summary>
    public (int X, int Y, int Width, int Height) WindowPlace()
    {
        Do("search", "--sync", "--onlyvisible", "--name", "^Hitline$");
        var values = Do("search", "--name", "^Hitline$", "getwindowgeometry", "--shell").Split('\n')
            .Select(line => line.Split('=')).ToDictionary(pair => pair[0], pair => int.Parse(pair[1], CultureInfo.InvariantCulture));
        return (values["X"], values["Y"], values["WIDTH"], values["HEIGHT"]);
    }

    public void Dispose()
    {
        if (isGone) return;
        isGone = true;
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }
}
