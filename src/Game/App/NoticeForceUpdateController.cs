using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.App;

/// <summary>
/// Blocks the hub once the player has cleared the weeks named in the settings, as the next ones need a newer version of the game.
/// </summary>
public sealed class NoticeForceUpdateController : Component
{
    Node container = null!;

    public static void Build(Node scene)
    {
        var canvas = scene.Canvas("update", PanelOrders.Update);
        var notice = canvas.Add<NoticeForceUpdateController>();
        notice.container = canvas.Notice("A new version is ready. Please update to play on.", "Update now",
            () => Links.Open(GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE));
        notice.container.Add(new BackKey { Press = ExitGamePopup.Show }); // keeps keys from reaching the hub below
    }

    protected override void OnStart() => container.Active = ShouldShowForceUpdate();

    /// <summary>Without a page that offers the new version, the notice would only lock players out.</summary>
    static bool ShouldShowForceUpdate() =>
        GameConfig.IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK != 0
        && Links.IsWebPage(GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE)
        && HasClearedRequiredWeeks();

    static bool HasClearedRequiredWeeks()
    {
        var last = GameConfig.NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE;
        var weeks = LevelController.ins.weeksInfo;
        var required = weeks.Take(last == -1 ? weeks.Count : last + 1);
        return required.All(week => PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, week.weekId));
    }
}
