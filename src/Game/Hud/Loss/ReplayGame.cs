using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Hud;

/// <summary>Offers to continue after a loss, for free or for an ad.</summary>
public sealed class ReplayGame : Component
{
    /// <summary>Width of the texts and buttons in the panel.</summary>
    const float ContentWidth = 768;

    GameUI ui = null!;

    public Node btnRevival = null!, btnFreeRevival = null!;

    bool IsPractice => ui.controller.Setup.Mode.IsPractice;

    /// <summary>Whether the next revival is free because it is the first one of a new player.</summary>
    public static bool IsNewPlayersFirst =>
        !PlayerDataStore.freeRevivalUsed && PlayerDataStore.GameLaunchCount <= GameConfig.TIME_PLAY_GAME_FREE_REVIVAL;

    /// <summary>Whether the next revival is free because the song has only just begun.</summary>
    public static bool IsEarly(GameController run) =>
        run.musicController.GetCurrentTimePlay() <= GameConfig.TIME_PLAY_SONG_FREE_REVIVAL;

    /// <summary>Whether the next revival is free. At the food cart it never is.</summary>
    public static bool IsFree(GameController run) => run.Setup.Mode.Id != GameMode.Food && (IsNewPlayersFirst || IsEarly(run));

    /// <summary>Builds the panel with a button for a free revival and one for an ad, of which only one is shown.</summary>
    public static ReplayGame Build(Node canvas, GameUI ui)
    {
        var hint = LevelController.ins.Choice switch
        {
            { Mode.IsPractice: true } => "In Practice, you can continue as often as you like.",
            { gameDifficultMode: > Difficulty.easy, Mode.LetsChooseDifficulty: true } => "Too hard? Give up and try Easy.",
            _ => "",
        };
        var panel = Panel(canvas, hint.Length > 0 ? 578 : 512);
        var offer = panel.Add(new ReplayGame { ui = ui });
        offer.btnFreeRevival = panel.Button("Continue for free", "main", TextSize.Large, offer.FreeRevival, "heart")
            .Node.Sized(ContentWidth, 176).Top(146);
        offer.btnRevival = panel.Button("Continue with an ad", "main", 50,
            () => ui.GameOverFlow.ShowAdsRewardToRevival(), "advert").Node.Sized(ContentWidth, 176).Top(146);
        panel.Add(new BackKey { Press = offer.Skip });
        panel.Button("Give up", "sand", TextSize.Large, offer.Skip).Node.Sized(ContentWidth, 124).Top(336);
        if (hint.Length > 0) panel.Caption(hint, 34, Theme.Muted, Align.Center).Node.Sized(ContentWidth, 60).Top(480);
        return offer;
    }

    static Node Panel(Node canvas, float height)
    {
        var panel = canvas.PinnedPanel(Kit.PanelWidth, height)
            .Top(Screen.Landscape ? 272 : 900, GameOverBackground.PanelOffsetX);
        panel.Name = "revival";
        panel.Active = false;
        panel.Add(new FadeTransition(panel)); // taps that were meant for the lanes must not press a button
        panel.Caption("Keep singing?", TextSize.Huge, align: Align.Center, font: Theme.Title)
            .Node.Sized(ContentWidth, 84).Top(40);
        return panel;
    }

    public void FreeRevival()
    {
        if (TryAnswer()) ui.GameOverFlow.Revive(half: !IsPractice && IsEarly(ui.controller));
    }

    /// <summary>Declines the offer, so that the run ends as lost.</summary>
    public void Skip()
    {
        if (TryAnswer()) GiveUp();
    }

    protected override void OnShow()
    {
        btnFreeRevival.Active = IsPractice || IsFree(ui.controller);
        btnRevival.Active = !btnFreeRevival.Active;
    }

    /// <summary>Closes the offer. Returns false if it has already been answered.</summary>
    bool TryAnswer()
    {
        if (!Node.Active || !ui.GameOverFlow.AwaitsAnswer) return false;
        Node.Active = false;
        return true;
    }

    void GiveUp()
    {
        ui.controller.gameOver();
        AlphaLoading.EndLoading(0.5f);
    }
}
