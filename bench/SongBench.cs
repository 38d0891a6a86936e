using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Bench;

/// <summary>
/// Measures the time from choosing a song to its count-in, then the main thread's time and allocations per frame, without the
/// drawing library. Plays the busiest chart and hits every note with the keys. Arguments: song, mode.
/// </summary>
static class SongBench
{
    const double Frame = 1 / 60.0, FirstSeconds = 5;

    public static void Run(string[] args)
    {
        var frames = 0L;
        var data = StartGame();
        var level = LevelController.ins;
        level.gameDifficultMode = Difficulty.hell;
        var list = new DrawList();
        Loop.EndFrame();

        var song = args.Length > 0 ? args[0] : "last-lantern";
        var mode = args.Length > 1 ? Enum.Parse<GameMode>(args[1]) : GameMode.FreePlay;
        for (var round = 1; round <= 3; round++) Console.WriteLine($"start {round}: count-in after {TimeToCountIn(song):0} ms");

        Clock.RealTime = () => frames * Frame;
        SoundSystem.Main.DecodesAtOnce = true;
        for (var round = 1; round <= 2; round++)
        {
            level.StartGame(mode, song, isTryWeek: false);
            Scenes.Load(LevelController.GetSceneGameName());
            var times = new List<double>(10_000);
            var bytes = 0L;
            var allocating = 0;
            var keys = new Player();
            for (Step(); GameController.THIS is { IsOver: false } game; Step())
            {
                if (game.CurrentRun.Course is Lanes) keys.Press(game.CurrentRun, frames * Frame);
                else game.AutoPlay();
            }
            times.Sort();
            var (median, slow, worst) = (times[times.Count / 2], times[times.Count * 99 / 100], times[^1]);
            Console.WriteLine($"{times.Count} frames: median {median:0.000} ms,"
                + $" 99 of 100 below {slow:0.000}, worst {worst:0.000}");
            Console.WriteLine($"{bytes} bytes allocated in {allocating} frames after the first {FirstSeconds} s");

            void Step()
            {
                frames++;
                var (before, allocated) = (MainThread.Now(), GC.GetAllocatedBytesForCurrentThread());
                Loop.Step(Frame);
                Loop.Draw(list);
                allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
                if (GameController.THIS is { isPlaying: true } game && game.CurrentRun.Now > FirstSeconds)
                {
                    times.Add(MainThread.Now() - before);
                    bytes += allocated;
                    if (allocated > 0) allocating++;
                }
                Loop.EndFrame();
            }
        }
        data.Delete(recursive: true);
    }

    /// <summary>Starts the game with new save data, and lets songs begin without their intro dialogue.</summary>
    /// <returns>The temporary folder with the save data, which the caller deletes.</returns>
    public static DirectoryInfo StartGame()
    {
        var data = Directory.CreateTempSubdirectory("hitline-");
        Folder.Data = new(data.FullName);
        Prefs.Open(Folder.Data);
        App.Start(LocalSettings.Load(Folder.Content), "Demo");
        Scenes.Loaded += _ =>
        {
            if (GameController.THIS is { } game) game.StageAnimations.IsSkipped = true; // skips the dialogue before a song
        };
        return data;
    }

    /// <summary>Returns the milliseconds until the count-in, in real time, with the music decoded in the background.</summary>
    static double TimeToCountIn(string song)
    {
        var asked = Clock.Seconds;
        LevelController.ins.StartGame(GameMode.FreePlay, song, isTryWeek: false);
        Scenes.Load("Game");
        for (var last = asked; GameController.THIS is not { Clock.IsCountingIn: true }; last += Frame)
        {
            Loop.EndFrame();
            while (Clock.Seconds < last + Frame) Thread.Sleep(1);
            Loop.Step(Frame);
        }
        var took = (Clock.Seconds - asked) * 1000;
        Scenes.Load("Demo");
        Loop.EndFrame();
        return took;
    }

    /// <summary>Hits and holds every note with the lane keys.</summary>
    sealed class Player
    {
        static readonly Key[] keys = [Key.D, Key.F, Key.J, Key.K];
        readonly double[] until = new double[4];

        public void Press(Run run, double time)
        {
            for (var lane = 0; lane < keys.Length; lane++)
                if (until[lane] > 0 && run.Now >= until[lane])
                {
                    Input.ReportKey(keys[lane], false, time);
                    until[lane] = 0;
                }
            var notes = run.Lanes.InPlay;
            for (var i = 0; i < notes.Count; i++)
            {
                var note = notes[i];
                var isComing = note is { Side: Side.Player, State: NoteState.Coming };
                if (!isComing || note.Start > run.Now || until[note.Lane] > 0) continue;
                Input.ReportKey(keys[note.Lane], true, time);
                until[note.Lane] = note.IsLong ? note.End : run.Now + 0.05;
            }
        }
    }
}
