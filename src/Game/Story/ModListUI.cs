using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>The strip of weeks below the story: one for each group, which expands when pressed, or search results.</summary>
public sealed class ModListUI : WeekRow
{
    const int AtTheEdge = 3;

    readonly WeekShelf shelf = new();

    TextField searchInputField = null!;
    Node nothing = null!;

    /// <summary>Fills a strip of the screen, with the search field at its end.</summary>
    public static ModListUI Build(Node strip)
    {
        var list = new ModListUI { Size = 100 };
        list.searchInputField = SearchField.Add(strip, "Find a week", _ => list.Search());
        list.searchInputField.Node.Sized(390, 100).Right(36);
        list.nothing = strip.Paragraph("No songs found", 34, Look.Mist).Node.Stretch(left: 36, right: 440);
        return Place(strip.Box("weeks").Stretch(left: 12, right: 440), list);
    }

    void Search()
    {
        shelf.Search(searchInputField.Text);
        Show(shelf.Weeks);
        nothing.Active = shelf.Weeks.Count == 0;
    }

    protected override void OnShow() => Search();

    protected override void OnWeekNodeClicked(WeekInfo week)
    {
        shelf.Press(week, week.week == SelectedWeek);
        Show(shelf.Weeks);
        base.OnWeekNodeClicked(week);
    }

    protected override float? ShareOf(int week) => (shelf.Weeks.FindIndex(shown => shown.week == week), shelf.Weeks.Count) switch
    {
        ( < 0, _) => null,
        ( < AtTheEdge, _) => 0,
        var (index, count) => index < count - AtTheEdge ? (float)index / count : 1,
    };
}
