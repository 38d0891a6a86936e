using Hitline.Engine;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>The map of the story: all of its weeks.</summary>
public sealed class WeekProgressionUI : WeekRow
{
    const float Step = 0.2f, PulseScale = 1.5f;

    protected override void OnShow() => Show(Level.weeksInfo);

    protected override float? ShareOf(int week) => Level.GetMaxWeek() is > 0 and var last ? Math.Min((float)week / last, 1) : 1;

    /// <summary>From now on weeks look closed until <see cref="PlayAnimUnlockNextWeek"/> opens them, and the week before them not yet cleared.</summary>
    public void HoldBack(IEnumerable<int> weeks) => Opening.AddRange(weeks);

    public void PlayAnimClearWeek(int week)
    {
        if (Find(week)?.Anchor is { } icon) Tweens.Scale(icon, PulseScale, Step).Then(() => Tweens.Scale(icon, 1, Step));
    }

    /// <summary>Ticks the current week, takes the locks from those that it opens, one after the other, and turns to them.</summary>
    public void PlayAnimUnlockNextWeek()
    {
        var wait = 0f;
        var current = Find(Level.currentWeek);
        current?.ShowCleared(wait, Step);
        foreach (var item in Opening.Select(Find).OfType<WeekProgressionItem>()) item.ShowUnlocked(wait += Step, Step);
        Tweens.After(this, wait + Step, () =>
        {
            current?.SetScale(false);
            foreach (var item in Opening.Select(Find)) item?.SetScale(true);
            Opening.Clear();
            DrawAllLines();
        });
    }

    WeekProgressionItem? Find(int week) => Shown.FirstOrDefault(item => item.Week.week == week);
}
