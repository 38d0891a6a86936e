using System.Buffers.Binary;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Hitline.Desktop.Tests;

/// <summary>Where a colour lies on the screen, and whether nothing else but the mouse is there.</summary>
readonly record struct Patch(int X, int Y, int Width, int Height, bool IsWhole);

/// <summary>A display of its own, with a real X server but no screen, and hands that move mouse and keys.</summary>
sealed class VirtualDisplay : IDisposable
{
    const int SizeOfMouse = 24 * 24;

    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;
    readonly Process server;
    readonly Process? manager;
    bool isGone;

    /// <param name="hasFrames">Windows have frames and can fill the screen, as on a desktop.</param>
    public VirtualDisplay(int width = 1920, int height = 1080, bool hasFrames = false)
    {
        server = Process.Start(new ProcessStartInfo("Xvfb", $"-displayfd 1 -screen 0 {width}x{height}x24 -nolisten tcp -fbdir {folder}")
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
        server.ErrorDataReceived += (_, _) => { };
        server.BeginErrorReadLine();
        Name = $":{server.StandardOutput.ReadLine()}";
        if (!hasFrames) return;
        var start = new ProcessStartInfo("openbox", ["--sm-disable"]) { RedirectStandardError = true };
        start.Environment["DISPLAY"] = Name;
        manager = Process.Start(start)!;
        manager.ErrorDataReceived += (_, _) => { };
        manager.BeginErrorReadLine();
        Assert.True(SpinWait.SpinUntil(() => TryRun(out _, "xdotool", "get_num_desktops"), 20_000), "openbox doesn't start");
    }

    public string Name { get; }

    /// <summary>Runs xdotool, which answers when the server has taken its input.</summary>
    public string Do(params string[] words) => Run("xdotool", words);

    /// <summary>Runs a program of the display's own tools to its end.</summary>
    public string Run(string program, params string[] words)
    {
        Assert.True(TryRun(out var answer, program, words), $"{program} {string.Join(' ', words)}");
        return answer;
    }

    bool TryRun(out string answer, string program, params string[] words)
    {
        var start = new ProcessStartInfo(program, words) { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = Name;
        using var tool = Process.Start(start)!;
        var output = tool.StandardOutput.ReadToEndAsync();
        if (!tool.WaitForExit(20_000))
        {
            tool.Kill(); // some of its waits have no end
            throw new TimeoutException($"{program} {string.Join(' ', words)}");
        }
        answer = output.Result.Trim();
        return tool.ExitCode == 0;
    }

    /// <summary>As on a busy desktop: what the program asks for meanwhile is done to its window only some time afterwards.</summary>
    public void HoldFrames(Action meanwhile)
    {
        Send("STOP");
        meanwhile();
        Thread.Sleep(300);
        Send("CONT");

        void Send(string signal) => Process.Start("kill", [$"-{signal}", $"{manager!.Id}"]).WaitForExit();
    }

    /// <summary>The smallest rectangle that holds all of a colour.</summary>
    public Patch AreaOf(byte red, byte green, byte blue)
    {
        // The server keeps its picture in a file: a head of numbers, a list of colours, then four bytes for each pixel.
        using var file = File.Open(Path.Combine(folder, "Xvfb_screen0"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var content = new byte[file.Length];
        file.ReadExactly(content);
        var (width, height, rowLength) = (Number(4), Number(5), Number(12));
        var pixels = content.AsSpan(Number(0) + Number(19) * 12);
        var colour = blue | green << 8 | red << 16;
        var (left, top, right, bottom, count) = (width, height, -1, -1, 0);
        for (var y = 0; y < height; y++)
        {
            var row = MemoryMarshal.Cast<byte, int>(pixels.Slice(y * rowLength, width * 4));
            for (var x = 0; x < width; x++)
            {
                if ((row[x] & 0xFFFFFF) != colour) continue;
                (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x), y);
                count++;
            }
        }
        var area = (Width: right - left + 1, Height: bottom - top + 1);
        return count == 0 ? default : new(left, top, area.Width, area.Height, area.Width * area.Height - count < SizeOfMouse);

        int Number(int at) => BinaryPrimitives.ReadInt32BigEndian(content.AsSpan(at * 4));
    }

    /// <summary>Until the game's window is there. One of another program that goes away meanwhile makes the search fail.</summary>
    public void AwaitWindow() => Assert.True(
        SpinWait.SpinUntil(() => TryRun(out _, "xdotool", "search", "--sync", "--onlyvisible", "--name", "^Hitline$"), 20_000), "there is no window");

    /// <summary>Left, top, width and height of the game's window, once it is there. For windows without frames.</summary>
    public (int X, int Y, int Width, int Height) WindowPlace()
    {
        AwaitWindow();
        var values = Do("search", "--name", "^Hitline$", "getwindowgeometry", "--shell").Split('\n')
            .Select(line => line.Split('=')).ToDictionary(pair => pair[0], pair => int.Parse(pair[1], CultureInfo.InvariantCulture));
        return (values["X"], values["Y"], values["WIDTH"], values["HEIGHT"]);
    }

    public void Dispose()
    {
        if (isGone) return;
        isGone = true;
        foreach (var process in (Process?[])[manager, server])
        {
            process?.Kill();
            process?.WaitForExit();
            process?.Dispose();
        }
        Directory.Delete(folder, recursive: true);
    }
}
