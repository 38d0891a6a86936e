using System.Collections;
using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Story;

/// <summary>A row of story weeks. Lines lead from the selected week to the next ones, bright if these are unlocked.</summary>
public abstract class WeekRow : Component
{
    static readonly Color open = new(0, 200 / 255f, 1), closed = new(0.5f, 0.5f, 0.5f);

    readonly List<WeekProgressionItem> weekItems = [];
    IReadOnlyList<WeekInfo> weeks = [];
    ScrollView scrollRect = null!;
    Node row = null!;
    LinePathUI lines = null!;

    protected static LevelController Level => LevelController.ins;

    /// <summary>Weeks that are unlocked, but still look locked until the player has seen the animation.</summary>
    protected List<int> PendingUnlocks { get; } = [];

    protected int SelectedWeek { get; private set; }

    /// <summary>Size of a picture, space around it and height of names, in pixels. Without height, tooltips show names.</summary>
    public required float Size { get; init; }
    public float Margin { get; init; } = 12;
    public float NameHeight { get; init; }
    /// <summary>Whether the lines of all weeks are drawn, not only those of the selected one.</summary>
    public bool IsMap { get; init; }

    protected IEnumerable<WeekProgressionItem> Shown => weekItems.Take(weeks.Count);

    /// <summary>Scroll position for a selected week, from 0 to 1; null to stay where it is.</summary>
    protected abstract float? ScrollOf(int week);

    protected virtual void OnWeekNodeClicked(WeekInfo week)
    {
        AudioManager2.Instance.PlaySFX("clickText");
        if (WeekSelect.ins is { IsActive: true } story) story.SelectWeek(week.week);
    }

    /// <summary>Selects a week and scrolls to it.</summary>
    public void ScrollToWeek(int week, float duration)
    {
        SelectedWeek = week;
        foreach (var item in Shown) Refresh(item);
        Run(Settle(duration));
    }

    /// <summary>Fills a node with the row, which scrolls inside it.</summary>
    public static T AddTo<T>(Node window, T weeks) where T : WeekRow
    {
        weeks.row = window.ScrollingRow(weeks.Size + 2 * weeks.Margin + weeks.NameHeight, gap: 0, padding: new(0, 24, 0, 24));
        weeks.scrollRect = window.Get<ScrollView>()!;
        var lines = weeks.row.Box("lines").Sized(0, 0).Center().Floating();
        weeks.lines = lines.Add(new LinePathUI { lineThickness = weeks.Size * 0.07f });
        return window.Add(weeks);
    }

    protected void Show(IReadOnlyList<WeekInfo> shown)
    {
        weeks = shown;
        while (weekItems.Count < weeks.Count)
            weekItems.Add(WeekProgressionItem.Build(row, Size, Margin, NameHeight, item => OnWeekNodeClicked(item.Week)));
        for (var i = 0; i < weekItems.Count; i++)
        {
            weekItems[i].Node.Active = i < weeks.Count;
            if (i < weeks.Count) weekItems[i].SetInfo(weeks[i], false, false);
        }
        ScrollToWeek(Level.currentWeek, 0);
    }

    protected bool IsOpen(WeekInfo week) =>
        PlayerDataStore.IsWeekUnlocked(Level.gameMode, week.weekId) && !PendingUnlocks.Contains(week.week);

    void Refresh(WeekProgressionItem item)
    {
        var all = WeeksOf(item.Week);
        var isCleared = all.TrueForAll(week => PlayerDataStore.IsWeekCompleted(Level.gameMode, week.weekId));
        var isAnimationDue = PendingUnlocks.Count > 0 && item.Week.week == SelectedWeek;
        item.SetInfo(item.Week, IsOpen(item.Week), isCleared && !isAnimationDue);
        item.SetWeekSelected(all.Exists(week => week.week == SelectedWeek));
    }

    /// <summary>The weeks that an item stands for: a collapsed group only shows its first week.</summary>
    static List<WeekInfo> WeeksOf(WeekInfo week)
    {
        var isCollapsed = week is { isMainWeek: true, canExpand: true, isExpand: false };
        return isCollapsed ? Level.WeeksWithSongs.FindAll(other => other.modId == week.modId) : [week];
    }

    IEnumerator Settle(float duration)
    {
        yield return null; // waits until the weeks have been laid out
        DrawAllLines();
        if (ScrollOf(SelectedWeek) is not { } goal) yield break;
        Tweens.Number(scrollRect, scrollRect.NormalizedOffset, goal, duration,
            static (view, offset) => view.NormalizedOffset = offset);
    }

    /// <summary>Draws the lines of the selected week; on a map, also faint lines for all others.</summary>
    protected void DrawAllLines()
    {
        lines.Node.DestroyChildren();
        foreach (var item in Shown.SkipLast(1).OrderBy(item => item.Week.week == SelectedWeek))
            if (IsMap || item.Week.week == SelectedWeek) DrawLines(item);
    }

    /// <summary>Draws a straight line to the next week. Lines to later weeks pass above those in between.</summary>
    void DrawLines(WeekProgressionItem from)
    {
        var next = Level.listWeekRelationships.Find(record => record.weekId == from.Week.weekId)?.nextWeeksId ?? [];
        if (next.Length == 0 || ItemOf(next[0]) is not { } first) return;
        var shift = first.Week.week - from.Week.week > 1 ? 1 : 0;
        for (var i = 0; i < next.Length; i++)
            if (ItemOf(next[i]) is { } to) DrawLine(from, to, i + shift);
    }

    void DrawLine(WeekProgressionItem from, WeekProgressionItem to, int bend)
    {
        var (a, b) = (PositionOf(from), PositionOf(to));
        var lift = IsMap ? bend / 2f + from.Week.week % 2 : bend / 4f; // keeps the lines of neighbouring weeks on the map apart
        var up = new Vector2(0, Size * 0.55f + 12 + lift * Margin);
        ReadOnlySpan<Vector2> path = bend == 0 ? [a, b] : [a, a + up, b + up, b];
        if (from.Week.week == SelectedWeek) lines.DrawLines(IsOpen(to.Week) ? open : closed, path);
        else lines.DrawFaintly(path);
    }

    Vector2 PositionOf(WeekProgressionItem item) => lines.Node.ToLocal(item.Anchor.ToWorld(Vector2.Zero));

    WeekProgressionItem? ItemOf(string weekId) => Shown.FirstOrDefault(item => item.Week.weekId == weekId);
}
