using Hitline.Base;

namespace Hitline.Desktop.Window;

/// <summary>
/// Decides when the next frame begins: late enough to be done just before the display needs it, which keeps the delay
/// between a press and its picture short. While waiting, it processes events every millisecond, so that each has its own
/// time.
/// </summary>
sealed class FramePacer
{
    const double Reserve = 0.002;

    double began, shown, work;

    public void WaitForFrame(double rate)
    {
        var period = 1 / rate;
        var due = Math.Max(shown + period - work - Reserve, began + period * 0.98);
        for (var left = due - Clock.SystemSeconds; left > 0 && left <= period; left = due - Clock.SystemSeconds)
        {
            EventWatch.OnLoopActive();
            Sdl.PumpEvents();
            if (left > 0.0015) Thread.Sleep(1);
            else Thread.SpinWait(200);
        }
        began = Clock.SystemSeconds;
    }

    /// <summary>Called when the frame has been drawn and is about to be shown.</summary>
    public void FrameReady()
    {
        var took = Clock.SystemSeconds - began;
        work = Math.Min(1, took > work ? took : work + (took - work) * 0.05);
    }

    public void FrameShown() => shown = Clock.SystemSeconds;
}
