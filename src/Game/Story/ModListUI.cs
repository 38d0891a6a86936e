using Hitline.Engine;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>The strip of weeks below the story: one for each group, which opens when it is pressed; or those that were searched for.</summary>
public sealed class ModListUI : WeekRow
{
    const int AtTheEdge = 3;

    readonly WeekShelf shelf = new();

    public required TextField SearchInputField { get; init; }

    public void OnSearchValueChanged()
    {
        shelf.Search(SearchInputField.Text);
        Show(shelf.Weeks);
    }

    protected override void OnShow() => OnSearchValueChanged();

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
