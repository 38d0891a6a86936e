using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Bench;

/// <summary>
/// How long a song takes from its choice to its count-in, what its frames cost the main thread without the drawing
/// library, and what they allocate: the busiest chart, every note hit by a key.
/// Another song and another mode can be named.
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
            var (times, bytes, allocating) = (new List<double>(10_000), 0L, 0);
            var keys = new Player();
            for (Step(); GameController.THIS is { IsOver: false } game; Step())
            {
                if (game.CurrentRun.Course is Lanes) keys.Press(game.CurrentRun, frames * Frame);
                else game.AutoPlay();
            }
            times.Sort();
            Console.WriteLine($"{times.Count} frames: median {times[times.Count / 2]:0.000} ms, 99 of 100 below {times[times.Count * 99 / 100]:0.000}, worst {times[^1]:0.000}");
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

    /// <summary>Starts the game for a player who has just begun, and whose songs begin at once.</summary>
    /// <returns>Where it keeps what it remembers, to be deleted.</returns>
    public static DirectoryInfo StartGame()
    {
        var data = Directory.CreateTempSubdirectory("hitline-");
        Folder.Data = new(data.FullName);
        Prefs.Open(Folder.Data);
        App.Start(LocalSettings.Load(Folder.Content), "Demo");
        Scenes.Loaded += _ =>
        {
            if (GameController.THIS is { } game) game.StageAnimations.IsLeftOut = true; // nobody listens to what is said first
        };
        return data;
    }

    /// <summary>In real time, with the music decoded beside the frames.</summary>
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

    /// <summary>Hits and holds every note with the keys of the lanes.</summary>
    sealed class Player
    {
        static readonly Key[] keys = [Key.D, Key.F, Key.J, Key.K];
        readonly double[] until = new double[4];

        public void Press(Run run, double time)
        {
            for (var lane = 0; lane < keys.Length; lane++)
                if (until[lane] > 0 && run.Now >= until[lane])
                {
                    Controls.ReportKey(keys[lane], false, time);
                    until[lane] = 0;
                }
            var notes = run.Lanes.InPlay;
            for (var i = 0; i < notes.Count; i++)
            {
                var note = notes[i];
                if (note is not { Side: Side.Player, State: NoteState.Coming } || note.Start > run.Now || until[note.Lane] > 0) continue;
                Controls.ReportKey(keys[note.Lane], true, time);
                until[note.Lane] = note.IsLong ? note.End : run.Now + 0.05;
            }
        }
    }
}
