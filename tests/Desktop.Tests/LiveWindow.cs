using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Hitline.Desktop.CommandLine;
using Hitline.Desktop.Window;
using Hitline.Engine;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Hitline.Desktop.Tests;

/// <summary>All tests share one window, as the window library (SDL) works on only one thread per process.</summary>
[CollectionDefinition("Window")]
public sealed class OneWindow : ICollectionFixture<LiveWindow>;

/// <summary>The game's window on a separate display, with a scene that logs all input and window events.</summary>
public sealed class LiveWindow : IDisposable
{
    readonly Thread thread;

    public LiveWindow()
    {
        Display = new(hasFrames: true);
        SetVariable("DISPLAY", Display.Name, 1); // SDL reads the process's own variables, not .NET's copy of them
        Scenes.Register("Test", scene =>
        {
            var ears = new Node("ears", scene);
            ears.Add<Canvas>();
            new Node("picture", ears).Stretch().Add(new Image { Color = new(1, 0.5f, 0) });
            ears.Add(new Ears(this));
        });
        Scenes.Load("Test");
        thread = new(() => WindowHost.Run(Switches.Parse([])));
        thread.Start();
        WaitFor("start");
        Display.AwaitWindow();
        Display.Do("search", "--name", "^Hitline$", "windowfocus", "--sync");
    }

    internal VirtualDisplay Display { get; }

    internal BlockingCollection<string> Heard { get; } = [];

    /// <summary>Time of the last key event, by the game's clock.</summary>
    internal double LastStroke { get; private set; }

    /// <summary>The area in which the screen shows the game's picture, and whether all of it is visible.</summary>
    internal Patch Picture => Display.AreaOf(255, 128, 0);

    /// <summary>The area of the first picture that was shown.</summary>
    internal Patch FirstPicture { get; private set; }

    /// <summary>Waits for an event and returns all events up to it.</summary>
    internal List<string> WaitFor(string last)
    {
        var all = new List<string>();
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < 20;)
        {
            if (!Heard.TryTake(out var next, 100)) continue;
            all.Add(next);
            if (next == last) return all;
        }
        throw new TimeoutException($"'{last}' was not reported, only: {string.Join(", ", all)}");
    }

    /// <summary>Moves the mouse to a point of the game's screen.</summary>
    internal void Point(int x, int y)
    {
        var area = EventWatch.Area;
        PointInWindow(area.X + x * area.Width / Screen.Width, area.Y + (Screen.Height - y) * area.Height / Screen.Height);
    }

    internal void PointInWindow(int x, int y) =>
        Display.Do("search", "--name", "^Hitline$", "mousemove", "--window", "%1", $"{x}", $"{y}");

    public void Dispose()
    {
        Loop.Quit();
        thread.Join();
        Loop.Reset();
        Display.Dispose();
    }

    [DllImport("libc", EntryPoint = "setenv")]
    static extern int SetVariable(string name, string value, int replace);

    sealed class Ears(LiveWindow window) : Component
    {
        readonly BlockingCollection<string> heard = window.Heard;
        int frames;

        protected override void OnStart() => heard.Add("start");

        protected override void OnPause(bool paused) => heard.Add(paused ? "paused" : "resumed");

        protected override void OnFrame()
        {
            if (++frames == 2)
            {
                Thread.Sleep(100); // until the X server has drawn it
                window.FirstPicture = window.Picture;
            }
            foreach (var touch in Input.Touches)
            {
                if (touch.Phase == TouchPhase.Stationary) continue;
                var (x, y) = (MathF.Round(touch.Position.X / 10) * 10, MathF.Round(touch.Position.Y / 10) * 10);
                heard.Add($"{touch.Phase} {touch.Id} {x} {y}");
            }
            foreach (var moment in Input.TouchEvents)
            {
                var isPressed = Input.Touches.Exists(touch => touch.Id == moment.Id);
                if (moment.Phase == TouchPhase.Moved && !isPressed) heard.Add("moved without a press");
            }
            foreach (var stroke in Input.Strokes)
            {
                window.LastStroke = stroke.Time;
                heard.Add($"{stroke.Key} {(stroke.Down ? "down" : "up")}");
            }
            foreach (var letter in Input.Typed) heard.Add($"typed {letter}");
        }
    }
}
