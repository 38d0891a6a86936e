using System.Globalization;
using Hitline.Engine;
using Hitline.Rules.Settings;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Keeps a number, shows how far it has come, and answers when it comes into a range.</summary>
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

    /// <summary>Calls nothing, whatever range the count lies in.</summary>
    public void SetCount(float count)
    {
        (currentCount, hasCounted) = (count, true);
        Show();
        if (Node.IsActive) Write(); // a hidden one says it when it is shown
    }

    public void Count(float amount)
    {
        SetCount(currentCount + amount);
        foreach (var range in record.listEvents)
        {
            if (currentCount < range.countMin || currentCount > range.countMax) continue;
            stage.CallSeen(range.calls, Node);
            return;
        }
    }

    void Write()
    {
        if (record.text.Length > 0 && Node.Get<TextAnimation>() is { } words)
            stage.Say(words, TextTranslator.Translate(record.text).Replace("{0}", currentCount.ToString(CultureInfo.CurrentCulture)));
    }

    void Show()
    {
        if (record.maxCount <= record.minCount || Node.Get<Animator>() is not { } animator) return;
        animator.Play(clip, Math.Clamp((currentCount - record.minCount) / (record.maxCount - record.minCount), 0, 1));
        animator.Speed = 0;
    }
}
