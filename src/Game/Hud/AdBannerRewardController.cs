using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Storage;

namespace Hitline.Game.Hud;

/// <summary>
/// Welcomes back players who have left a song by clicking the banner, and tells them how long they were away. If that was long
/// enough, they get a lucky star, once per run.
/// </summary>
public sealed class AdBannerRewardController : Component
{
    bool isGetReward, isAsking;

    public required GameController controller { get; init; }

    /// <summary>
    /// True from a click on the banner during a song until the player has answered the message on their return. The pause panel
    /// isn't needed in the meantime.
    /// </summary>
    public bool AwaitsReturn => isAsking || (controller.isPlaying && !isGetReward && ClickedAt is not null);

    /// <summary>
    /// When the banner was clicked; null if it wasn't, for new players, and while another popup is open, as the run may be
    /// waiting for its answer.
    /// </summary>
    static DateTime? ClickedAt =>
        PlayerDataStore.GameLaunchCount >= GameConfig.NUMBER_TIME_PLAY_GAME_TO_SHOW_BANNER_REWARD
        && CommonPopup.ins.OrNull() is { IsShown: false }
            ? DateText.Read(PlayerDataStore.LastTimeOutGame)
            : null;

    protected override void OnShow() => AdsManager.BannerClicked += SetTimeClickBanner;

    protected override void OnHide() => AdsManager.BannerClicked -= SetTimeClickBanner;

    protected override void OnPause(bool paused)
    {
        if (!paused) CheckAndShowPopupAfterClickBanner();
    }

    void SetTimeClickBanner()
    {
        if (controller.CurrentRun.Rules.TwoPlayers) return;
        if (controller.isPlaying || controller.isPreparing)
            PlayerDataStore.LastTimeOutGame.Value = DateText.Write(Clock.Now, DateText.Second);
    }

    void CheckAndShowPopupAfterClickBanner()
    {
        if (ClickedAt is not { } clickedAt) return;
        PlayerDataStore.LastTimeOutGame.Reset();
        if (isGetReward) return;

        var away = Math.Max(0, (int)(Clock.Now - clickedAt).TotalSeconds);
        var enough = GameConfig.TIME_OUT_GAME_AFTER_CLICK_BANNER;
        var wasPlaying = controller.isPlaying;
        var scale = GameTime.Scale;
        if (wasPlaying)
        {
            controller.PauseGame();
            GameTime.Scale = 0;
        }
        isAsking = wasPlaying;
        isGetReward = away >= enough;
        var message = TextTranslator.Translate(isGetReward
            ? "\nYou are out game {0}\nYou are received a lucky star item!"
            : "\nYou are out game {0}\n");
        var text = string.Format(CultureInfo.InvariantCulture, message, $"<color=#C23517>{away}/{enough}s</color>");
        CommonPopup.ins!.Show("PAUSE TIME", text, closeWhenTouchOut: false, new Choice("OK", Continue));

        void Continue()
        {
            CommonPopup.ins!.Hide();
            isAsking = false;
            if (wasPlaying) GameTime.Scale = scale;
            if (isGetReward && wasPlaying) controller.ResumeGameAndGetReward();
            else if (isGetReward) controller.PowerUps.GiveStar(); // the run isn't playing, so it stays as it is
            else if (wasPlaying) controller.ResumeGame();
        }
    }
}
