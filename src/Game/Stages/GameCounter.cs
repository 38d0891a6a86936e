using System.Globalization;
using Hitline.Engine;
using Hitline.Rules.Settings;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Keeps a number, shows how far it has come, and answers when it comes into a range.</summary>
sealed class GameCounter : Component
{
    float currentCount;

    public required CounterRecord record { get; init; }
    public required string clip { get; init; }
    public required ScriptedStage stage { get; init; }

    protected override void OnStart() => Show();

    /// <summary>No range answers.</summary>
    public void SetCount(float count)
    {
        currentCount = count;
        Show();
        if (record.text.Length > 0 && !stage.IsCatchingUp)
            Node.Get<TextAnimation>()?.Play(TextTranslator.Translate(record.text).Replace("{0}", count.ToString(CultureInfo.CurrentCulture)));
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

    void Show()
    {
        if (record.maxCount <= record.minCount || Node.Get<Animator>() is not { } animator) return;
        animator.Play(clip, Math.Clamp((currentCount - record.minCount) / (record.maxCount - record.minCount), 0, 1));
        animator.Speed = 0;
    }
}
