using System.Globalization;
using Hitline.Engine;
using Hitline.Rules.Settings;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Keeps a count, shows it as text or progress of a clip, and calls operations for ranges of the count.</summary>
sealed class GameCounter : Component
{
    float currentCount;
    bool hasCounted;

    public required CounterRecord record { get; init; }
    public required string clip { get; init; }
    public required ScriptedStage stage { get; init; }

    protected override void OnShow()
    {
        if (hasCounted) Write();
    }

    protected override void OnStart() => Show();

    /// <summary>Sets the count without calling any operation.</summary>
    public void SetCount(float count)
    {
        currentCount = count;
        hasCounted = true;
        Show();
        if (Node.IsActive) Write(); // a hidden counter updates its text when shown
    }

    public void Count(float amount)
    {
        SetCount(currentCount + amount);
        foreach (var range in record.listEvents)
        {
            if (currentCount < range.countMin || currentCount > range.countMax) continue;
            stage.CallVisual(range.calls, Node);
            return;
        }
    }

    void Write()
    {
        if (record.text.Length == 0 || Node.Get<TextAnimation>() is not { } words) return;
        var count = currentCount.ToString(CultureInfo.CurrentCulture);
        stage.ShowText(words, TextTranslator.Translate(record.text).Replace("{0}", count));
    }

    void Show()
    {
        if (record.maxCount <= record.minCount || Node.Get<Animator>() is not { } animator) return;
        animator.Play(clip, Math.Clamp((currentCount - record.minCount) / (record.maxCount - record.minCount), 0, 1));
        animator.Speed = 0;
    }
}
