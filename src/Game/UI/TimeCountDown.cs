using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>Counts down whole seconds in a label, even while the game is paused.</summary>
public sealed class TimeCountDown : Component
{
    Action<bool>? onFinish;
    Action<int>? onTick;
    float sinceStep;
    int lastReportedSecond;

    /// <summary>The label to use; null for the one on the same node.</summary>
    public Label? text;

    /// <summary>Whether to show 1m 15sec instead of 75.</summary>
    public bool isTimeFormat;

    /// <summary>Text before and after the number, in English.</summary>
    public string prefixTxt = "", endTxt = "";

    /// <summary>Seconds left. If set above 0 before the start, the countdown starts automatically.</summary>
    public float time;

    /// <summary>Minimum seconds between two updates.</summary>
    public float updateInterval = 1;

    public bool isRunning { get; private set; }

    public int GetTime() => (int)time;

    /// <summary>Seconds left, rounded up.</summary>
    public int WholeSeconds => Math.Max(0, (int)MathF.Ceiling(time));

    /// <param name="onFinish">Called with true when the time has run out. May start a new countdown.</param>
    /// <param name="onTick">Called whenever the number of whole seconds changes.</param>
    public void StartRun(int seconds, Action<bool>? onFinish = null, Action<int>? onTick = null)
    {
        time = lastReportedSecond = seconds;
        sinceStep = 0;
        isRunning = true;
        (this.onFinish, this.onTick) = (onFinish, onTick);
        RefreshText();
    }

    /// <summary>Stops the countdown without calling anything. The number stays visible.</summary>
    public void Stop() => isRunning = false;

    public void setText(string value) => (text ?? Get<Label>())!.Text = value;

    protected override void OnStart()
    {
        if (time > 0 && !isRunning) StartRun((int)time, onFinish, onTick);
    }

    protected override void OnFrame()
    {
        if (!isRunning) return;
        if (time <= 0)
        {
            isRunning = false;
            onFinish?.Invoke(true);
            return;
        }
        sinceStep += GameTime.RealDelta;
        if (sinceStep < updateInterval) return;
        time -= sinceStep;
        sinceStep = 0;
        if (WholeSeconds < lastReportedSecond)
        {
            lastReportedSecond = WholeSeconds;
            onTick?.Invoke(lastReportedSecond);
        }
        RefreshText();
    }

    void RefreshText()
    {
        var number = isTimeFormat ? TextFormat.FormatDuration(WholeSeconds) : WholeSeconds.ToString(CultureInfo.InvariantCulture);
        setText(TextTranslator.Translate(prefixTxt) + number + TextTranslator.Translate(endTxt));
    }
}
