using System.Diagnostics;
using Hitline.Base;

namespace Hitline.Desktop.Tests;

/// <summary>The game as a player starts it who has just fetched it.</summary>
public sealed class StartTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Right_after_the_start_that_built_it_the_game_starts_again_also_when_its_next_build_was_cut_off()
    {
        var game = Path.Combine(folder, "O'Brien's games");
        Directory.CreateDirectory(game);
        var project = Path.GetDirectoryName(Folder.Content.Root)!;
        Run(1, "sh", "-c", """tar -C "$0" --exclude=.git --exclude=bin --exclude=obj --exclude=.play -c . | tar -C "$1" -x""", project, game);
        Assert.Contains("--headless", Run(4, Path.Combine(game, "play"), "--headless", "--help"));
        File.SetLastWriteTimeUtc(Path.Combine(game, "src/Desktop/Program.cs"), DateTime.UtcNow); // the next build mustn't wait for what the last one left running
        // A build that was cut off has left half a file; the server's are none of its own
        const string begun = ".play/built.next", half = ".play/build/obj/Desktop/release/R2R/Hitline.Base.dll", ofServer = ".play/server/data.db";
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
        // What players don't have: it makes builds leave nothing running
        foreach (var name in start.Environment.Keys.Where(IsOfDevelopers).ToArray()) start.Environment.Remove(name);
        start.Environment["MSBUILDNODEHANDSHAKESALT"] = folder; // servers that other builds have left don't serve this one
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

    static bool IsOfDevelopers(string variable) => variable.StartsWith("MSBUILD", StringComparison.OrdinalIgnoreCase)
        || (variable.StartsWith("DOTNET_", StringComparison.Ordinal) && !variable.StartsWith("DOTNET_ROOT", StringComparison.Ordinal))
        || variable == "UseSharedCompilation";
}
