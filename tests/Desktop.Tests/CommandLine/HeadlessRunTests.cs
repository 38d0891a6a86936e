using System.Collections.Concurrent;
using System.Diagnostics;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Desktop.Tests.CommandLine;

public sealed class HeadlessRunTests : IDisposable
{
    const string Chart = """
        {"song":{"song":"test","bpm":120,"speed":1,"notes":[
          {"mustHitSection":true,"sectionNotes":[[1000,0,0],[2000,1,0],[3000,2,800],[5000,3,0],[5005,3,0]]},
          {"mustHitSection":false,"sectionNotes":[[4500,0,0]]}]}}
        """;

    readonly string folder = Directory.CreateTempSubdirectory("headless-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    string File(string name, string text)
    {
        var path = Path.Combine(folder, name);
        System.IO.File.WriteAllText(path, text);
        return path;
    }

    static (int Code, string Errors) Start(params string[] arguments)
    {
        var game = Path.Combine(AppContext.BaseDirectory, "Hitline.dll");
        var start = new ProcessStartInfo("dotnet", [game, "--headless", .. arguments])
        {
            RedirectStandardError = true,
        };
        using var process = Process.Start(start)!;
        var errors = process.StandardError.ReadToEnd();
        process.WaitForExit();
        return (process.ExitCode, errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Headless_runs_record_the_judgement_of_every_note(bool isShown)
    {
        string[] shot = isShown ? ["--shot", "1", Path.Combine(folder, "shot.png")] : [];
        var record = Path.Combine(folder, "record.json");
        var taps = File("taps", "1.0125 0 0\n2.3 3 0\n3 2 0.8\n4.9 3\n");
        var chart = File("chart.json", Chart);
        var (code, errors) = Start(["--chart", chart, "--difficulty", "hard", "--taps", taps, "--record", record, .. shot]);
        Assert.Equal((0, isShown), (code, errors.Length > 0)); // only a run with a picture loads scenes, which the log names

        var result = Json.Parse(System.IO.File.ReadAllText(record));
        Assert.Equal(["PERFECT 12.5", "MISS ", "PERFECT 0", "GOOD -100", "DROPPED "],
            result["judgements"].Items.Select(note => $"{note["judgement"].Text} {note["ms"].Text}"));
        Assert.Equal("""[{"time":2.3,"lane":3}]""", result["wrongPresses"].ToString());
        Assert.Equal(("hard", "FreePlay", "WIN", "SDCB"),
            (result["difficulty"].Text, result["gameMode"].Text, result["gameResult"].Text, result["ratingFC"].Text));
        Assert.Equal((2, 2, 55f), (result["combo"].Int, result["missCount"].Int, result["accuracy"].Float));
    }

    [Fact]
    public void A_chart_without_a_song_is_played_to_its_last_note()
    {
        var record = Path.Combine(folder, "record.json");
        var chart = File("chart.json", Chart.Replace("5005", "300000"));
        Assert.Equal((0, ""), Start("--chart", chart, "--taps", "auto", "--record", record));
        Assert.Equal("PERFECT", Json.Parse(System.IO.File.ReadAllText(record))["judgements"].Items.Last()["judgement"].Text);
    }

    [Theory]
    [InlineData("EventMode", 5, "--taps", "auto")]
    [InlineData("2", 10, "--taps", "auto", "--choose", "players", "klatch")]
    [InlineData("PracticeFreePlay", 0, "--taps", "auto")]
    [InlineData("FreePlay", 0, "--taps", "none")]
    public void Headless_runs_earn_the_same_coins_as_the_game_in_every_mode(string mode, int coins, params string[] arguments)
    {
        var record = Path.Combine(folder, "record.json");
        Assert.Equal((0, ""), Start(["--song", "pay-the-crow", "--mode", mode, "--record", record, .. arguments]));
        var result = Json.Parse(System.IO.File.ReadAllText(record));
        Assert.Equal((coins, coins > 0 || mode != "FreePlay"), (result["coinBonus"].Int, result["isWin"].Bool));
    }

    [Fact]
    public void The_same_input_gives_the_same_result_with_and_without_a_scene_in_every_mode()
    {
        var notes = Json.Parse(Play("notes", "FreePlay", "--taps", "auto"))["judgements"].Items;
        var lines = notes.Where((_, i) => i % 9 > 0).Select((note, i) =>
        {
            var time = note["time"].Float + i % 5 * 0.03 - 0.06;
            return FormattableString.Invariant($"{time:0.###} {note["lane"].Int} 0.1");
        });
        var taps = File("taps", string.Join('\n', lines));
        var modes = Enum.GetNames<GameMode>().Except(["Food"]).ToList(); // this mode has no choice of songs
        var differing = new ConcurrentBag<string>();
        Parallel.ForEach(modes, mode =>
        {
            var alone = Play($"{mode}-alone", mode, "--taps", taps);
            var shot = Path.Combine(folder, $"{mode}.png");
            if (alone != Play($"{mode}-shown", mode, "--taps", taps, "--shot", "1", shot)) differing.Add(mode);
        });
        Assert.Empty(differing);
    }

    /// <summary>Plays a run and returns its record, without the date.</summary>
    string Play(string name, string mode, params string[] more)
    {
        var record = Path.Combine(folder, $"{name}.json");
        var data = Path.Combine(folder, name);
        string[] run = ["--song", "pay-the-crow", "--mode", mode, "--seed", "3", "--record", record, "--data", data, .. more];
        Assert.Equal(0, Start(run).Code);
        return string.Join('\n', System.IO.File.ReadLines(record).Where(line => !line.Contains("\"date\"")));
    }

    [Theory]
    [InlineData("There is no song 'nowhere'", "--song", "nowhere")]
    [InlineData("--mode Food has no song to choose", "--song", "tutorial", "--mode", "Food")]
    [InlineData("There is no 'nobody' among the players", "--song", "tutorial", "--choose", "players", "nobody")]
    [InlineData("--difficulty needs one of easy", "--difficulty", "heavy")]
    [InlineData("--fps needs a rate", "--fps", "1e9")]
    [InlineData("--taps needs a value", "--taps")]
    [InlineData("--record needs a value", "--song", "tutorial", "--record", "")]
    [InlineData("--record needs a song", "--record", "/nowhere/record.json")]
    [InlineData("Could not find", "--song", "tutorial", "--record", "/nowhere/record.json")]
    [InlineData("Could not find", "--song", "tutorial", "--record", "/nowhere/record.json", "--scene", "Game")]
    [InlineData("Unknown option: --loud", "--loud")]
    [InlineData("Could not find", "--chart", "/nowhere.json")]
    public void Invalid_command_line_arguments_are_reported_clearly(string words, params string[] arguments)
    {
        var (code, errors) = Start(arguments);
        Assert.NotEqual(0, code);
        Assert.StartsWith(words, errors);
    }
}
