using System.Collections;
using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>The screen on which the player chooses a song.</summary>
public sealed class FreePlayController : SceneController
{
    /// <summary>Prefix of sub-screen names that open the screen with a search; the text to search for follows.</summary>
    public const string Search = "search_";

    ListSongController list = null!;
    FreePlayTabHeaderController tabs = null!;
    SongAnnouncement announcement = null!;

    /// <summary>Fills a sub-screen of the hub with the songs of free play.</summary>
    public static void Build(Node screen) => Build(screen, "Free play", GameMode.FreePlay, SongListOptions.Full);

    /// <summary>Fills a sub-screen of the hub with songs to practise, without a score.</summary>
    public static void BuildPractice(Node screen) => Build(screen, "Practice", GameMode.PracticeFreePlay);

    /// <summary>Fills a screen with the songs of a mode.</summary>
    public static FreePlayController Build(Node screen, string title, GameMode mode, SongListOptions? options = null)
    {
        options ??= SongListOptions.Default;
        var controller = screen.Add<FreePlayController>();
        screen.Background();
        screen.Header(title, controller.Leave);
        PlayerInfo.Build(screen).TopRight(Kit.Margin, 40);
        var foot = options.HasBoosts ? PreparationBar.Build(screen) : 0;
        var bar = screen.Box("tabs").TopBar(FreePlayTabHeaderController.Height, down: 164);
        var list = controller.list = ListSongController.Build(screen.Box("list").Stretch(bottom: foot, top: 352), mode, options);
        controller.tabs = FreePlayTabHeaderController.Build(bar, list, options.IsByWeek);
        list.searchInputField = SearchField.Add(screen, "Song or singer", _ => list.searchSongValueChange());
        list.searchInputField.Node.TopBar(84, down: 262, margin: Kit.Margin);
        list.Node.Add(new SongKeys { List = list });
        controller.announcement = SongAnnouncement.Build(list.Node);
        return controller;
    }

    /// <summary>Builds a scene with the songs of a mode.</summary>
    public static FreePlayController BuildScene(Node scene, string title, GameMode mode, SongListOptions? options = null)
    {
        var screen = HubStage.BuildScreen(scene);
        var controller = Build(screen, title, mode, options);
        screen.Add(new BackKey { Press = controller.Leave });
        CommonPopup.Build(scene);
        return controller;
    }

    /// <summary>Places an object beside the search field, and makes the field narrower.</summary>
    public void PlaceBesideSearch(Node thing)
    {
        const float gap = 14;
        thing.TopRight(Kit.Margin, 256);
        var search = list.searchInputField.Node.MakeArea();
        var room = new Vector2(thing.MakeArea().Size.X + gap, 0);
        search.Size -= room;
        search.Position -= room / 2;
    }

    /// <summary>Shows all songs, starting at the one that was played last, or the results of the search in the name.</summary>
    public override void OpenSubScreen(string name)
    {
        base.OpenSubScreen(name);
        list.PrepareListSong();
        list.searchInputField.Text = "";
        tabs.SelectAll();
        list.loadListSong(SongTab.ALL_SONGS, focusFirstLocked: false);
        list.ShowSong(LevelController.ins.GetCurrentSong()?.id);
        announcement.OnListOpened(list.gameMode);
        if (!currentSubScene.StartsWith(Search, StringComparison.Ordinal)) return;
        Run(SearchSong(currentSubScene[Search.Length..]));
        LastSubScreen.Value = list.gameMode.ToString(); // after a song, the player returns to the full list
    }

    /// <summary>Searches for a text as if the player had typed it.</summary>
    public IEnumerator SearchSong(string text)
    {
        yield return Wait.ForFixedStep;
        list.searchInputField.Text = text;
    }

    protected override void OnShow() => OpenSubScreen("");

    // OnShow has opened the list. Opening it again would drop the news about unlocked songs.
    protected override void OnStart() => SceneLoading.Instance.EndLoading();
}
