using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Storage;

namespace Hitline.Game.Hud;

/// <summary>What follows a loss, once its cause was seen: the loss itself, then the offer to go on, and always the ways out.</summary>
public sealed class AfterLoss
{
    readonly GameUI ui;

    public AfterLoss(Node panels, GameUI ui)
    {
        this.ui = ui;
        Scenery = LossScenery.Build(panels, ui);
        gGameOver = GameOverController.Build(panels, ui);
        gReplayScreen = ReplayGame.Build(panels, ui);
    }

    public LossScenery Scenery { get; }
    public GameOverController gGameOver { get; }
    public ReplayGame gReplayScreen { get; }

    /// <param name="animator">The stage's own picture of a loss, if it has one.</param>
    public void ShowGameOverScreen(Animator? animator)
    {
        AdsManager.showBannerView();
        gGameOver.animator = animator;
        if (ui.Player is { } singer) gGameOver.charPosStart = ui.controller.mapCamera.WorldToScreen(singer.GetFootPosition());
        gReplayScreen.Node.Active = false;
        ui.HideRun(keepsText: animator is null && Screen.Landscape); // else the title or the stage's own picture covers it
        gGameOver.Node.Active = true;
    }

    /// <summary>Offers to go on.</summary>
    public void ShowReplayScreen()
    {
        ui.HideRun(keepsText: Screen.Landscape); // some losses come to this at once
        Scenery.Show(ui.Player);
        if (!AudioManager2.Instance.IsPlayingBGM()) gGameOver.sounds.loopDeath(); // a stage with a loss of its own may have ended it
        gReplayScreen.Node.Active = true;
        if (ReplayGame.IsFree(ui.controller) && !ui.controller.Setup.Mode.IsPractice) PlayerDataStore.freeRevivalUsed = true;
    }

    /// <summary>Neither a way out was chosen nor an advert, under which a finger may still rest on the others.</summary>
    public bool AwaitsAnswer => !ui.IsLeaving && !AdsManager.IsOnScreen;

    /// <summary>The offer stays open when there is no advert.</summary>
    public void ShowAdsRewardToRevival()
    {
        if (AwaitsAnswer) AdsManager.ShowRewardedAd(() => Revive(half: false), ShowNoAdvert, ui.controller.gameOver);
    }

    /// <summary>Goes on with the song, a little before the loss.</summary>
    public void Revive(bool half)
    {
        gReplayScreen.Node.Active = false;
        Scenery.Hide();
        ui.Player?.Recover();
        ui.ShowRun();
        ui.controller.Revival(half);
        ui.OfferPause();
        AlphaLoading.EndLoading(0.5f);
        AudioManager2.Instance.StopBGM();
    }

    public void OnBtnHomeClick() => Leave(again: false);

    public void OnBtnReplayClick() => Leave(again: true);

    void Leave(bool again)
    {
        if (!AwaitsAnswer) return;
        ui.controller.Ending.CountLoss();
        AudioManager2.Instance.PlaySFX("gameOverEnd");
        if (gGameOver.animator.Exists()) gGameOver.animator.Set("Confirm");
        ui.Leave(again);
    }

    static void ShowNoAdvert()
    {
        if (CommonPopup.ins.OrNone() is { } popup)
            popup.Show("Error", Reward.NoAdvert, closeWhenTouchOut: true, new Choice("OK", popup.Hide));
        AlphaLoading.EndLoading(0.5f);
    }
}
