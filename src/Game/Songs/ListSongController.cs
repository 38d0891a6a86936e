using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>The scrolling list of songs for the chosen tab or search.</summary>
public sealed class ListSongController : Component, IListSource
{
    const float NoticeHeight = 120, Gap = 18;

    readonly List<SongState?> listSongs = [];
    SongBrowser browser = null!;
    ListScroller scroller = null!;
    Node songTemplate = null!, textNoticeSongTemplate = null!;
    Label informText = null!;
    Slider verticalSlider = null!;
    string selectedModId = "";
    int selectedWeek = -1, noticeCellIndex = -1;

    /// <summary>The mode whose unlocked songs, favourites and best scores are shown.</summary>
    public GameMode gameMode;

    public TextField searchInputField = null!;

    /// <summary>The tab that was shown last, searches not included.</summary>
    public SongTab currentTab { get; private set; } = SongTab.ALL_SONGS;

    public ListScroller Scroller => scroller;

    /// <summary>Called when the songs in the list have changed.</summary>
    public Action? Loaded { get; set; }

    /// <summary>Adds a song list that fills a node.</summary>
    public static ListSongController Build(Node window, GameMode mode, SongListOptions? options = null)
    {
        var content = window.Box("content").TopBar(0, margin: Kit.Margin);
        window.Add<ClipMask>();
        var view = window.Add(new ScrollView { Content = content });
        var list = window.Add(new ListSongController { gameMode = mode });
        list.scroller = window.Add(new ListScroller { View = view, Source = list, Gap = Gap, Margin = Gap });
        list.songTemplate = SongUI.Build(options: options);
        list.songTemplate.Get<SongUI>()!.Unlocked = list.MakeRoomFor;
        list.textNoticeSongTemplate = new Node("notice");
        list.textNoticeSongTemplate.Caption("Play the story to unlock more songs", TextSize.Medium, Theme.Mist, Align.Center)
            .Node.Stretch();
        list.informText = window.Text("inform", TextSize.Large, Theme.Mist, Align.Center);
        list.informText.Wraps = true;
        list.informText.Node.Sized(800, 240).Top(160);
        list.verticalSlider = BuildSlider(window, view);
        return list;
    }

    /// <summary>Loads the songs of the mode in their current state.</summary>
    public void PrepareListSong()
    {
        LevelController.ins.SetGameMode(gameMode);
        browser = new(gameMode);
    }

    /// <param name="focusFirstLocked">Whether to scroll to the first locked song. Only for the tab with all songs.</param>
    public void loadListSong(SongTab tab, bool focusFirstLocked)
    {
        if (tab == SongTab.SEARCH_SONGS && searchInputField.Text.Length == 0) tab = currentTab;
        if (tab != SongTab.SEARCH_SONGS) currentTab = tab;
        listSongs.Clear();
        listSongs.AddRange(SongsOf(tab));
        noticeCellIndex = tab == SongTab.ALL_SONGS ? browser.NoticeIndex() : -1;
        if (noticeCellIndex >= 0) listSongs.Insert(noticeCellIndex, null);
        ShowInform(tab);
        Loaded?.Invoke();
        scroller.Reload();
        verticalSlider.Node.Active = scroller.View.MaxOffset > 0;
        var hasNewSongs = LevelController.ins.ConsumeNewSongsFlag() && tab == SongTab.ALL_SONGS;
        if (hasNewSongs) ToastManager.Show("New songs update!!!");
        var isFocused = focusFirstLocked && tab == SongTab.ALL_SONGS && !hasNewSongs;
        scroller.JumpTo(isFocused ? Math.Max(0, LevelController.ins.GetFirstSongLock(gameMode) - 2) : 0);
    }

    public void LoadListSongWeek(int week)
    {
        selectedWeek = week;
        loadListSong(SongTab.WEEK_SONGS, true);
    }

    public void LoadListSongMod(string modId)
    {
        selectedModId = modId;
        loadListSong(SongTab.MOD_SONGS, true);
    }

    public void searchSongValueChange() => loadListSong(SongTab.SEARCH_SONGS, false);

    /// <summary>Scrolls to a song, if the list contains it.</summary>
    public void ShowSong(string? songId) =>
        scroller.Reveal(listSongs.FindIndex(state => state is not null && state.Song.id == songId));

    void MakeRoomFor(SongState song)
    {
        scroller.Reload();
        ShowSong(song.Song.id);
    }

    public int Count => listSongs.Count;

    float IListSource.SizeOf(int index) => listSongs[index] is { } state ? SongUI.HeightOf(state) : NoticeHeight;

    Node IListSource.CellFor(int index, ListScroller list)
    {
        if (listSongs[index] is not { } state) return list.GetCell(textNoticeSongTemplate);
        var cell = list.GetCell(songTemplate);
        var isAfterNotice = noticeCellIndex >= 0 && index > noticeCellIndex;
        cell.Get<SongUI>()!.SetInfo(state, isAfterNotice ? index : index + 1);
        return cell;
    }

    IEnumerable<SongState> SongsOf(SongTab tab) => tab switch
    {
        SongTab.FAVOURITE_SONGS => browser.Favourites,
        SongTab.SEARCH_SONGS => browser.Search(searchInputField.Text),
        SongTab.NEWS_SONGS => browser.News,
        SongTab.WEEK_SONGS => browser.OfWeek(selectedWeek),
        SongTab.MOD_SONGS => browser.OfMod(selectedModId),
        _ => browser.Songs,
    };

    void ShowInform(SongTab tab)
    {
        informText.Node.Active = listSongs.Count == 0;
        informText.ShowTranslated(browser.Songs.Count == 0 ? "There are no songs here. Please install the game again."
            : tab == SongTab.FAVOURITE_SONGS ? "Tap the star of a song to find it here."
            : "No songs found");
    }

    static Slider BuildSlider(Node window, ScrollView view)
    {
        const float ThumbHeight = 120;
        var track = window.Box("slider");
        var area = track.MakeArea();
        area.AnchorMin = new(1, 0);
        area.AnchorMax = new(1, 1);
        area.Pivot = new(1, 0.5f);
        area.Size = new(Kit.Margin, -ThumbHeight - 2 * Gap);
        var thumb = track.Plate("thumb", "scroll-thumb").Sized(12, ThumbHeight);
        var slider = track.Add(new Slider { Vertical = true, Handle = thumb, Changed = value => view.NormalizedOffset = value });
        view.Scrolled = offset => slider.SetSilently(offset);
        return slider;
    }
}
