using System.Globalization;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Animates the number in a label from one value to another, in equal whole steps, one per frame.</summary>
public sealed class NumberRunning : Component
{
    double numFrom, numTo;
    int stepPerFrame;
    Action? onComplete;

    /// <summary>The label to use; null for the one on the same node.</summary>
    public Label? text;

    /// <summary>Text before and after the number.</summary>
    public string prefix = "", suffix = "";

    /// <summary>Whether to group the digits by thousands.</summary>
    public bool isDotFormat;

    public bool isRunning { get; private set; }

    /// <param name="time">Approximate duration in seconds. Small differences take less, as every step is at least 1.</param>
    public void startRun(double from, double to, float time, Action? onComplete = null)
    {
        numFrom = from;
        numTo = to;
        this.onComplete = onComplete;
        var frames = time / Math.Max(GameTime.RealDelta, 0.001f);
        stepPerFrame = (int)Math.Clamp((to - from) / frames, -int.MaxValue, int.MaxValue);
        if (stepPerFrame == 0) stepPerFrame = Math.Sign(to - from);
        isRunning = true;
    }

    public void setText(string value) => (text ?? Get<Label>())!.Text = value;

    protected override void OnFrame()
    {
        if (!isRunning) return;
        var isFar = stepPerFrame > 0 ? numFrom < numTo - stepPerFrame : numFrom > numTo - stepPerFrame;
        if (isFar) numFrom += stepPerFrame;
        else
        {
            numFrom = numTo;
            isRunning = false;
        }
        var number = isDotFormat ? TextFormat.FormatScore(numFrom) : numFrom.ToString("G15", CultureInfo.CurrentCulture);
        setText(prefix + number + suffix);
        if (!isRunning) onComplete?.Invoke();
    }
}
