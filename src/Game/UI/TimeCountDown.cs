using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>Counts whole seconds down in a label, also while the game stands still.</summary>
public sealed class TimeCountDown : Component
{
    Action<bool>? onFinish;
    Action<int>? onTick;
    float sinceStep;
    int lastReportedSecond;

    /// <summary>The label on its own object, unless set.</summary>
    public Label? text;

    /// <summary>Shows 1m 15sec in place of 75.</summary>
    public bool isTimeFormat;

    /// <summary>What stands before and after the number, in English.</summary>
    public string prefixTxt = "", endTxt = "";

    /// <summary>Seconds left. Above 0 from the beginning, it starts by itself.</summary>
    public float time;

    /// <summary>Least seconds between two steps.</summary>
    public float updateInterval = 1;

    public bool isRunning { get; private set; }

    public int GetTime() => (int)time;

    /// <summary>Begun ones count.</summary>
    public int WholeSeconds => Math.Max(0, (int)MathF.Ceiling(time));

    /// <param name="onFinish">Called with true once the time has run out; it may start anew.</param>
    /// <param name="onTick">Called with each new second.</param>
    public void StartRun(int seconds, Action<bool>? onFinish = null, Action<int>? onTick = null)
    {
        (time, lastReportedSecond, sinceStep) = (seconds, seconds, 0);
        isRunning = true;
        (this.onFinish, this.onTick) = (onFinish, onTick);
        RefreshText();
    }

    /// <summary>The number stays as it is, and nobody is called.</summary>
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
