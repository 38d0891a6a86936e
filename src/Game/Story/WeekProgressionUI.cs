using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.Story;

/// <summary>The map of the story, with all weeks of the current mode.</summary>
public sealed class WeekProgressionUI : WeekRow
{
    const float Step = 0.2f;

    /// <summary>Text below the weeks, shown once all of them are cleared.</summary>
    Label? ending;

    /// <summary>The page that holds the map and covers part of the story screen.</summary>
    public Node Page => Node.Parent!;

    /// <summary>Adds the map, hidden at first. It covers the card of a week, but not the difficulty and Start.</summary>
    public static WeekProgressionUI BuildPage(Node screen, Action close)
    {
        var page = screen.Plate("map", "", Theme.River, blocks: true).TopBar(820, down: Kit.PageTop);
        page.Add<ClipMask>();
        page.Add(new BackKey { Press = close });
        page.Add(new FadeTransition(page));
        // Continues the sky of the screen, which begins 60 pixels above it
        page.Picture("sky", Atlas.Get("stage-jetty")["sky"]).Node.Top(-60 - Kit.PageTop);
        page.Picture("moon", Atlas.Get("stage-jetty-2")["moon"], 0.68f).Node.Top(4);
        page.Picture("far", Atlas.Get("stage-jetty-2")["far"]).Node.Top(220);
        page.Plate("water", "", Theme.River).Stretch(top: 510);
        page.Active = false;
        var ending = page.Paragraph("", TextSize.Medium, Theme.Brass, Align.Center);
        ending.Node.BottomBar(104, up: 6, margin: Kit.Margin);
        return AddTo(page.Box("weeks").TopBar(500, down: 300), new WeekProgressionUI
        {
            Size = 156, Margin = 26, NameHeight = 100, IsMap = true, ending = ending,
        });
    }

    protected override void OnShow()
    {
        Show(Level.WeeksWithSongs);
        ending?.ShowTranslated(Level.Weeks.ToPlay(Level.gameMode) is not null ? ""
            : Level.gameDifficultMode == Difficulty.hell ? "You’ve sung the whole story."
            : "You’ve sung the whole story. Harder nights await below.");
    }

    protected override float? ScrollOf(int week)
    {
        var last = Level.GetMaxWeek();
        return last > 0 ? Math.Min((float)week / last, 1) : 1;
    }

    /// <summary>Shows weeks as locked, and the one before as not cleared, until <see cref="PlayAnimUnlockNextWeek"/>.</summary>
    public void DelayUnlock(IEnumerable<int> weeks) => PendingUnlocks.AddRange(weeks);

    public void PlayAnimClearWeek(int week) => Find(week)?.Pulse(Step);

    /// <summary>Ticks the current week, unlocks the weeks that follow it one after the other, and highlights them.</summary>
    public void PlayAnimUnlockNextWeek()
    {
        var wait = 0f;
        var current = Find(Level.currentWeek);
        current?.ShowCleared(wait, Step);
        foreach (var item in PendingUnlocks.Select(Find).OfType<WeekProgressionItem>())
        {
            wait += Step;
            item.ShowUnlocked(wait, Step);
        }
        Tweens.After(this, wait + Step, () =>
        {
            current?.SetScale(false);
            foreach (var item in PendingUnlocks.Select(Find)) item?.SetScale(true);
            PendingUnlocks.Clear();
            DrawAllLines();
        });
    }

    WeekProgressionItem? Find(int week) => Shown.FirstOrDefault(item => item.Week.week == week);
}
