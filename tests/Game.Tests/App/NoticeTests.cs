using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Flow;
using Hitline.Game.Results;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class NoticeTests : GameTest
{
    const string Page = "https://host.org/new";

    readonly List<string> opened = [];

    static LevelController Level => LevelController.ins;

    public NoticeTests() => Links.Opener = page => opened.Add(page.AbsoluteUri);

    [Theory]
    [InlineData("{0},other", Page, true)]
    [InlineData("other, {0}", Page, false)]
    [InlineData("", Page, false)]
    [InlineData("{0}", "file:///bin/sh", false)]
    [InlineData("{0}", "", false)]
    public void An_update_is_offered_before_songs_of_the_listed_weeks_if_its_link_is_valid(
        string weeks, string page, bool isOffered)
    {
        var song = Level.listSong[1];
        Level.StartGame(GameMode.FreePlay, song.id, isTryWeek: false);
        GameConfig.WEEK_ID_HAS_NEW_VERSION = string.Format(null, weeks, song.weekId);
        GameConfig.NEW_VERSION_GAME_URL = page;
        OpenResult();
        Run(0.4);
        var goneOn = false;
        NoticeNewVersionController.CheckAndShowNewGameVersionPopup(song, page, () => goneOn = true);
        Assert.Equal((isOffered, !isOffered), (CommonPopup.ins!.IsShown, goneOn));
        if (!isOffered) return;

        Run(0.4);
        Tap(Button("button1"));
        Assert.Equal((true, false), (CommonPopup.ins.IsShown, goneOn));
        Tap(Button("button2"));
        Assert.Equal((false, true), (CommonPopup.ins.IsShown, goneOn));
        Assert.Equal([Page], opened);

        Tap(Button("Play again"));
        Assert.Equal((true, false), (CommonPopup.ins.IsShown, GameResultSceneController.ins!.IsLeaving));
    }

    [Theory]
    [InlineData(1, -1, 2, false)]
    [InlineData(1, -1, 99, true)]
    [InlineData(1, 0, 1, true)]
    [InlineData(1, 2, 2, false)]
    [InlineData(1, 500, 99, true)]
    [InlineData(1, -2, 0, true)]
    [InlineData(0, -2, 99, false)]
    public void An_update_is_requested_once_enough_weeks_are_cleared(int isOn, int last, int cleared, bool expected)
    {
        (GameConfig.IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK, GameConfig.NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE) = (isOn, last);
        foreach (var week in Level.weeksInfo.Take(cleared))
            PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, week.weekId).Value = true;
        Open(SceneNames.SCENE_MODE_SELECT);
        Assert.False(IsAsked()); // there is no page with the new version
        GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE = Page;
        PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = nameof(GameMode.FreePlay); // after a song
        Open(SceneNames.SCENE_MODE_SELECT);
        Assert.Equal(expected, IsAsked());
        if (!expected) return;
        Tap(Button("Update now"));
        Assert.Equal((1, true), (opened.Count, IsAsked()));
        Press(Key.Down);
        Press(Key.Enter);
        var isStarting = ModeSelectController.ins!.Node.FindAll<SceneController>().Any(screen => screen.isStartLoading);
        Assert.Equal((2, false), (opened.Count, isStarting));
        Press(Key.Escape);
        Assert.True(CommonPopup.ins!.IsShown); // asks whether to quit

        static bool IsAsked() => Scenes.Root.Find<NoticeForceUpdateController>()!.Node.Child("container")!.Active;
    }
}
