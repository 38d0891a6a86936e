using System.Diagnostics;
using Hitline.Base;

namespace Hitline.Desktop.Tests;

/// <summary>Starts the game the way a player does who has just downloaded it.</summary>
public sealed class StartTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void The_game_starts_again_right_after_its_first_build_and_after_an_interrupted_build()
    {
        var game = Path.Combine(folder, "O'Brien's games");
        Directory.CreateDirectory(game);
        var project = Path.GetDirectoryName(Folder.Content.Root)!;
        const string copy = """tar -C "$0" --exclude=.git --exclude=bin --exclude=obj --exclude=.play -c . | tar -C "$1" -x""";
        Run(1, "sh", "-c", copy, project, game);
        Assert.Contains("--headless", Run(4, Path.Combine(game, "play"), "--headless", "--help"));
        // Makes the next start build again. That build must not wait for processes left by the last one
        File.SetLastWriteTimeUtc(Path.Combine(game, "src/Desktop/Program.cs"), DateTime.UtcNow);
        // An interrupted build has left half a file, which must not be used. The stand-in server's file must stay
        const string begun = ".play/built.next", half = ".play/build/obj/Desktop/release/R2R/Hitline.Base.dll";
        const string ofServer = ".play/server/data.db";
        foreach (var file in new[] { begun, half, ofServer }.Select(name => Path.Combine(game, name)))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, "");
        }
        File.SetLastWriteTimeUtc(Path.Combine(game, begun), DateTime.UtcNow.AddMinutes(-1));
        Assert.Contains("--headless", Run(4, Path.Combine(game, "play"), "--headless", "--help"));
        Assert.True(File.Exists(Path.Combine(game, ofServer)));
    }

    string Run(int minutes, string program, params string[] words)
    {
        var start = new ProcessStartInfo(program, words) { RedirectStandardOutput = true };
        // Players don't have these variables, which keep builds from leaving processes behind
        foreach (var name in start.Environment.Keys.Where(IsOfDevelopers).ToArray()) start.Environment.Remove(name);
        start.Environment["MSBUILDNODEHANDSHAKESALT"] = folder; // keeps this build from using processes of other builds
        using var process = Process.Start(start)!;
        var output = process.StandardOutput.ReadToEndAsync();
        if (!process.WaitForExit(TimeSpan.FromMinutes(minutes)))
        {
            process.Kill(entireProcessTree: true);
            throw new TimeoutException($"{program} {string.Join(' ', words)}");
        }
        Assert.Equal(0, process.ExitCode);
        return output.Result;
    }

    static bool IsOfDevelopers(string variable)
    {
        if (variable.StartsWith("DOTNET_ROOT", StringComparison.Ordinal)) return false;
        return variable.StartsWith("MSBUILD", StringComparison.OrdinalIgnoreCase)
            || variable.StartsWith("DOTNET_", StringComparison.Ordinal)
            || variable == "UseSharedCompilation";
    }
}
