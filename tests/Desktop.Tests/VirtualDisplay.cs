using System.Buffers.Binary;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Hitline.Desktop.Tests;

/// <summary>
/// The area that a colour covers on the screen. IsWhole tells whether nothing but the mouse pointer hides any of it.
/// </summary>
readonly record struct Patch(int X, int Y, int Width, int Height, bool IsWhole);

/// <summary>A separate display with a real X server but no monitor, and tools that operate mouse and keys.</summary>
sealed class VirtualDisplay : IDisposable
{
    const int SizeOfMouse = 24 * 24;

    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;
    readonly Process server;
    readonly Process? manager;
    bool isGone;

    /// <param name="hasFrames">Whether windows have frames and can fill the screen, as on a desktop.</param>
    public VirtualDisplay(int width = 1920, int height = 1080, bool hasFrames = false)
    {
        var options = $"-displayfd 1 -screen 0 {width}x{height}x24 -nolisten tcp -fbdir {folder}";
        server = Process.Start(new ProcessStartInfo("Xvfb", options)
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

    /// <summary>Runs xdotool, which returns once the X server has received its input.</summary>
    public string Do(params string[] words) => Run("xdotool", words);

    /// <summary>Runs a tool on this display until it ends, and returns its output.</summary>
    public string Run(string program, params string[] words)
    {
        Assert.True(TryRun(out var text, program, words), $"{program} {string.Join(' ', words)}");
        return text;
    }

    bool TryRun(out string text, string program, params string[] words)
    {
        var start = new ProcessStartInfo(program, words) { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = Name;
        using var tool = Process.Start(start)!;
        var output = tool.StandardOutput.ReadToEndAsync();
        if (!tool.WaitForExit(20_000))
        {
            tool.Kill(); // some tools can wait forever
            throw new TimeoutException($"{program} {string.Join(' ', words)}");
        }
        text = output.Result.Trim();
        return tool.ExitCode == 0;
    }

    /// <summary>
    /// Delays the window manager, as on a busy desktop: what the program asks for its window during the action is done a little
    /// later.
    /// </summary>
    public void HoldFrames(Action meanwhile)
    {
        Send("STOP");
        meanwhile();
        Thread.Sleep(300);
        Send("CONT");

        void Send(string signal) => Process.Start("kill", [$"-{signal}", $"{manager!.Id}"]).WaitForExit();
    }

    /// <summary>Returns the smallest rectangle that holds all pixels of a colour.</summary>
    public Patch AreaOf(byte red, byte green, byte blue)
    {
        // The X server keeps the screen in a file: a header, a table of colours, then four bytes per pixel.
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

    /// <summary>
    /// Waits for the game's window. The search fails if another program's window closes meanwhile, so it is repeated.
    /// </summary>
    public void AwaitWindow()
    {
        var isThere = SpinWait.SpinUntil(
            () => TryRun(out _, "xdotool", "search", "--sync", "--onlyvisible", "--name", "^Hitline$"), 20_000);
        Assert.True(isThere, "there is no window");
    }

    /// <summary>Waits for the game's window and returns its position and size. Only for windows without frames.</summary>
    public (int X, int Y, int Width, int Height) WindowBounds()
    {
        AwaitWindow();
        var values = Do("search", "--name", "^Hitline$", "getwindowgeometry", "--shell")
            .Split('\n')
            .Select(line => line.Split('='))
            .ToDictionary(pair => pair[0], pair => int.Parse(pair[1], CultureInfo.InvariantCulture));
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
