using System.Diagnostics;
using Hitline.Desktop.CommandLine;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Bench;

/// <summary>
/// Measures the processor time per frame, over all threads, and the memory that the game uses in a real window while it shows
/// some menus and plays five songs.
/// </summary>
static class ResourceBench
{
    const int FramesPerSecond = 30; // low enough for a busy machine to keep up
    const double SettleSeconds = 3, MeasureSeconds = 5;

    public static void Run(string[] args)
    {
        var data = Directory.CreateTempSubdirectory("hitline-bench-");
        Scenes.Loaded += _ => GameController.THIS?.CurrentRun.Apply(new Effect(Buff.AutoPlay));
        _ = Task.Run(MeasureAll);
        typeof(Switches).Assembly.EntryPoint!.Invoke(null, [new[] { "--data", data.FullName, "--fps", $"{FramesPerSecond}" }]);
        data.Delete(recursive: true);
    }

    static void MeasureAll()
    {
        while (GameTime.Frame == 0) Thread.Sleep(100);
        Measure("start");
        Measure("hub", static () => Scenes.Load(SceneNames.SCENE_MODE_SELECT));
        Measure("list", static () => Scenes.Load("LevelSelect2"));
        for (var i = 1; i <= 5; i++)
        {
            var song = i;
            Measure($"song {i}", () =>
            {
                var id = LevelController.ins.songData.listSong[song].id;
                LevelController.ins.StartGame(GameMode.FreePlay, id, isTryWeek: false);
                Scenes.Load(LevelController.GetSceneGameName());
            });
        }
        Measure("hub", static () => Scenes.Load(SceneNames.SCENE_MODE_SELECT));
        Loop.Quit();
    }

    static void Measure(string screen, Action? enter = null)
    {
        if (enter is not null) Loop.Post(enter);
        Thread.Sleep(TimeSpan.FromSeconds(SettleSeconds));
        using var process = Process.GetCurrentProcess();
        var (frames, before) = (GameTime.Frame, process.TotalProcessorTime);
        Thread.Sleep(TimeSpan.FromSeconds(MeasureSeconds));
        process.Refresh();
        frames = GameTime.Frame - frames;
        var time = (process.TotalProcessorTime - before).TotalMilliseconds / frames;
        Console.WriteLine($"{screen,-8}{time,7:0.0} ms a frame{process.WorkingSet64 >> 20,6} MB");
    }
}
