using Hitline.Base;
using Hitline.Desktop.CommandLine;
using Hitline.Desktop.Window;
using Hitline.Engine;

namespace Hitline.Desktop.Headless;

/// <summary>
/// Runs the game without a window, as fast as possible. Every frame has exactly the same length, and all clocks follow it.
/// Pictures are only drawn when a screenshot is due.
/// </summary>
static class HeadlessHost
{
    /// <summary>The date at which headless runs begin, so that they can be repeated exactly.</summary>
    public static readonly DateTime StartDate = new(2026, 1, 5, 12, 0, 0, DateTimeKind.Local);

    public static void Run(Switches switches)
    {
        var length = 1 / (switches.Fps ?? 60);
        var frame = 0L;
        Clock.RealTime = () => frame * length;
        Clock.LocalTime = () => StartDate.AddSeconds(frame * length);
        SoundSystem.Main.DecodesAtOnce = true;
        var shots = new Screenshots(switches.Screenshots);
        OffscreenCanvas? canvas = null;
        var list = new DrawList();
        for (Loop.EndFrame(); !IsOver(); Loop.EndFrame())
        {
            frame++;
            Loop.Step(length);
            var seconds = (frame - 1) * length;
            if (!shots.AreDue(seconds)) continue;
            Loop.Draw(list);
            canvas ??= OffscreenCanvas.Open();
            shots.Save(seconds, canvas.Draw(list));
        }
        canvas?.Dispose();
        Clock.Reset();

        bool IsOver() => Loop.IsQuitRequested || frame * length >= switches.Quit;
    }
}
