using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Songs;

/// <summary>The tabs above a song list: all, new and favourite songs, and one for each mod. They scroll if needed.</summary>
public sealed class FreePlayTabHeaderController : TabController
{
    public const float Height = 84;
    const float Gap = 6, Padding = 22, PictureWidth = 52;

    Node row = null!;
    bool isByWeek;

    public ListSongController listSongController = null!;

    /// <param name="isByWeek">Whether there is a tab for each week of the story instead of each mod.</param>
    public static FreePlayTabHeaderController Build(Node bar, ListSongController list, bool isByWeek)
    {
        var row = bar.ScrollingRow(Height, Gap, padding: new(0, Kit.Margin, 0, Kit.Margin));
        return bar.Add(new FreePlayTabHeaderController { row = row, listSongController = list, isByWeek = isByWeek });
    }

    /// <summary>The first week of each mod, to represent it. In practice mode, only weeks unlocked in the story count.</summary>
    public static List<WeekInfo> CollectModWeeks(GameMode mode) =>
    [
        .. LevelController.ins.weeksInfo
            .Where(week => !Mode.Of(mode).IsPractice || PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, week.weekId))
            .DistinctBy(week => week.modId),
    ];

    /// <summary>Marks the first tab without changing the list.</summary>
    public void SelectAll()
    {
        DisableAllTab();
        tabHeaders[0].setActive(true);
    }

    protected override void OnCreate()
    {
        var list = listSongController;
        AddTab("All", () => list.loadListSong(SongTab.ALL_SONGS, true));
        if (LevelController.ins.songData.listNewSongsID.Count > 0)
            AddTab("New", () => list.loadListSong(SongTab.NEWS_SONGS, true));
        AddTab("Favourites", () => list.loadListSong(SongTab.FAVOURITE_SONGS, true));
        if (isByWeek)
        {
            foreach (var week in LevelController.ins.weeksInfo)
                AddTab(week.weekName, () => list.LoadListSongWeek(week.week), week.iconOP);
        }
        else
        {
            foreach (var week in CollectModWeeks(list.gameMode))
                AddTab(week.weekName, () => list.LoadListSongMod(week.modId), week.iconOP);
        }
        Init();
    }

    void AddTab(string name, Action load, string picture = "")
    {
        var tab = row.Box(name);
        var hasPicture = picture.Length > 0;
        var padding = new Border(0, Padding, 0, hasPicture ? 14 : Padding);
        tab.Add(new Row { Gap = 10, MinHeight = Height, Padding = padding, FitsWidth = true });
        var on = tab.Plate("on", "tab-on").Stretch().Floating();
        var off = tab.Plate("off", "tab-off").Stretch().Floating();
        if (hasPicture) Portrait.Add(tab, PictureWidth).Show(picture);
        var text = hasPicture ? tab.Text("name", 30) : tab.Caption(name, TextSize.Small);
        text.Text = name;
        var header = tab.Add(new TabHeader
        {
            listObjActive = [on], objInActive = off, text = text, activeColor = Theme.Ink, quietColor = Theme.Cream,
        });
        tab.Add(new ButtonSound());
        tab.Add(new Button { Click = () => Choose(header, load) });
    }

    void Choose(TabHeader header, Action load)
    {
        listSongController.searchInputField.Text = "";
        header.setActive(true);
        load();
    }
}
