using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.App;

/// <summary>Lets nobody on who has cleared the weeks that the settings name: the next ones need a newer game.</summary>
public sealed class NoticeForceUpdateController : Component
{
    Node container = null!;

    public static void Place(Node scene)
    {
        var canvas = scene.Canvas("update", PanelOrders.Update);
        var notice = canvas.Add<NoticeForceUpdateController>();
        notice.container = canvas.Notice("A new version is ready. Please update to play on.", "Update now",
            () => Links.Open(GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE));
        notice.container.Add(new BackKey { Press = ExitGamePopup.Show }); // else keys would be for the songs below
    }

    protected override void OnStart() => container.Active = ShouldShowForceUpdate();

    /// <summary>Without a page to get the new version from, the notice would only lock the game.</summary>
    static bool ShouldShowForceUpdate() =>
        GameConfig.IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK != 0 && Links.IsWebPage(GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE) && HasClearedRequiredWeeks();

    static bool HasClearedRequiredWeeks()
    {
        var last = GameConfig.NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE;
        var weeks = LevelController.ins.weeksInfo;
        return weeks.Take(last == -1 ? weeks.Count : last + 1).All(week => PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, week.weekId));
    }
}
