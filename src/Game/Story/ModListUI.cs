using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>The strip of weeks below the story: one for each group, which expands when pressed, or search results.</summary>
public sealed class ModListUI : WeekRow
{
    const int AtTheEdge = 3;

    readonly WeekBrowser list = new();

    TextField searchInputField = null!;
    Node nothing = null!;

    /// <summary>Fills a strip of the screen, with the search field at its end.</summary>
    public static ModListUI Build(Node strip)
    {
        const float height = 100, searchWidth = 390, searchRoom = Kit.Margin + searchWidth + 14;
        var list = new ModListUI { Size = height };
        list.searchInputField = SearchField.Add(strip, "Find a week", _ => list.Search());
        list.searchInputField.Node.Sized(searchWidth, height).Right(Kit.Margin);
        list.nothing = strip.Paragraph("No songs found", 34, Theme.Mist).Node.Stretch(left: Kit.Margin, right: searchRoom);
        return AddTo(strip.Box("weeks").Stretch(left: 12, right: searchRoom), list);
    }

    void Search()
    {
        list.Search(searchInputField.Text);
        Show(list.Weeks);
        nothing.Active = list.Weeks.Count == 0;
    }

    protected override void OnShow() => Search();

    protected override void OnWeekNodeClicked(WeekInfo week)
    {
        list.ToggleGroup(week, week.week == SelectedWeek);
        Show(list.Weeks);
        base.OnWeekNodeClicked(week);
    }

    protected override float? ScrollOf(int week)
    {
        var count = list.Weeks.Count;
        var index = list.Weeks.FindIndex(shown => shown.week == week);
        if (index < 0) return null;
        if (index < AtTheEdge) return 0;
        return index < count - AtTheEdge ? (float)index / count : 1;
    }
}
