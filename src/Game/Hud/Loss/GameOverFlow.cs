using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Storage;

namespace Hitline.Game.Hud;

/// <summary>The screens after a loss: the loss itself, then the offer to continue. Both have buttons for leaving.</summary>
public sealed class GameOverFlow
{
    readonly GameUI ui;

    public GameOverFlow(Node panels, GameUI ui)
    {
        this.ui = ui;
        Background = GameOverBackground.Build(panels, ui);
        gGameOver = GameOverController.Build(panels, ui);
        gReplayScreen = ReplayGame.Build(panels, ui);
    }

    public GameOverBackground Background { get; }
    public GameOverController gGameOver { get; }
    public ReplayGame gReplayScreen { get; }

    /// <param name="animator">The stage's own animation of a loss; null for the default one.</param>
    public void ShowGameOverScreen(Animator? animator)
    {
        AdsManager.showBannerView();
        gGameOver.animator = animator;
        if (ui.Player is { } singer) gGameOver.charPosStart = ui.controller.mapCamera.WorldToScreen(singer.GetFootPosition());
        gReplayScreen.Node.Active = false;
        // The text only stays where neither the title nor the stage's own animation would cover it
        ui.HideHud(keepsText: animator is null && Screen.Landscape);
        gGameOver.Node.Active = true;
    }

    /// <summary>Offers to continue the run.</summary>
    public void ShowReplayScreen()
    {
        ui.HideHud(keepsText: Screen.Landscape); // some losses lead here without the game-over screen
        Background.Show(ui.Player);
        // A stage with its own animation of a loss may have stopped the music
        if (!AudioManager2.Instance.IsPlayingBGM()) gGameOver.sounds.loopDeath();
        gReplayScreen.Node.Active = true;
        if (ReplayGame.IsFree(ui.controller) && !ui.controller.Setup.Mode.IsPractice) PlayerDataStore.freeRevivalUsed = true;
    }

    /// <summary>Whether the player can still answer: no way out was chosen, and no ad is on screen.</summary>
    public bool AwaitsAnswer => !ui.IsLeaving && !AdsManager.IsOnScreen;

    /// <summary>Continues the run after an ad. If none is available, the offer stays open.</summary>
    public void ShowAdsRewardToRevival()
    {
        if (AwaitsAnswer) AdsManager.ShowRewardedAd(() => Revive(half: false), ShowNoAd, ui.controller.gameOver);
    }

    /// <summary>Continues the song from shortly before the loss.</summary>
    public void Revive(bool half)
    {
        gReplayScreen.Node.Active = false;
        Background.Hide();
        ui.Player?.Recover();
        ui.ShowHud();
        ui.controller.Revival(half);
        ui.UpdatePauseButton();
        AlphaLoading.EndLoading(0.5f);
        AudioManager2.Instance.StopBGM();
    }

    public void OnBtnHomeClick() => Leave(again: false);

    public void OnBtnReplayClick() => Leave(again: true);

    void Leave(bool again)
    {
        if (!AwaitsAnswer) return;
        ui.controller.Ending.RecordLoss();
        AudioManager2.Instance.PlaySFX("gameOverEnd");
        if (gGameOver.animator.Exists()) gGameOver.animator.Set("Confirm");
        ui.Leave(again);
    }

    static void ShowNoAd()
    {
        if (CommonPopup.ins.OrNull() is { } popup)
            popup.Show("Error", Reward.NoAd, closeWhenTouchOut: true, new Choice("OK", popup.Hide));
        AlphaLoading.EndLoading(0.5f);
    }
}
