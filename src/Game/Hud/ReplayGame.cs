using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Hud;

/// <summary>Offers to go on after a loss: for free, for an advert, or with an advert that comes by itself after a count-down.</summary>
public sealed class ReplayGame : Component
{
    const int SecondsToAdvert = 3;

    GameUI ui = null!;

    /// <summary>None where the player has all the time.</summary>
    public TimeCountDown? txtCountDown;
    public Node? btnRevival, btnFreeRevival;

    bool IsPractice => ui.controller.Setup.Mode.IsPractice;

    /// <summary>The first losses of a new player cost nothing.</summary>
    public static bool IsNewPlayersFirst =>
        !PlayerDataStore.freeRevivalUsed && PlayerDataStore.GameLaunchCount <= GameConfig.TIME_PLAY_GAME_FREE_REVIVAL;

    /// <summary>Nor does a loss in the first seconds of a song.</summary>
    public static bool IsEarly(GameController run) => run.musicController.GetCurrentTimePlay() <= GameConfig.TIME_PLAY_SONG_FREE_REVIVAL;

    /// <summary>The next offer costs nothing. At the food cart all do.</summary>
    public static bool IsFree(GameController run) => run.Setup.Mode.Id != GameMode.Food && (IsNewPlayersFirst || IsEarly(run));

    /// <summary>With buttons for a free revival or one for an advert.</summary>
    public static ReplayGame Build(Node canvas, GameUI ui)
    {
        var panel = Panel(canvas, "revival", 500);
        var offer = panel.Add(new ReplayGame { ui = ui });
        offer.btnFreeRevival = panel.Button("Go on for free", "main", 42, offer.FreeRevival, "heart").Node.Sized(768, 176).Top(146);
        offer.btnRevival = panel.Button("Go on with an advert", "main", 50, offer.ShowAdsRewardToRevival, "advert").Node.Sized(768, 176).Top(146);
        panel.Add(new BackKey { Press = offer.Skip });
        panel.Button("Give up", "sand", 42, offer.Skip).Node.Sized(768, 124).Top(336);
        return offer;
    }

    /// <summary>With an advert that comes by itself.</summary>
    public static ReplayGame BuildAuto(Node canvas, GameUI ui)
    {
        var panel = Panel(canvas, "automatic revival", 650);
        var line = panel.Line("seconds", 38, Look.Muted, Align.Center);
        line.Node.Sized(768, 52).Top(130);
        var count = line.Node.Add(new TimeCountDown { prefixTxt = "Advert in ", endTxt = " s" });
        CountDownRing.Build(panel, count).Top(208);
        var offer = panel.Add(new ReplayGame { ui = ui, txtCountDown = count });
        panel.Add(new BackKey { Press = offer.Skip });
        panel.Button("Give up", "sand", 42, offer.Skip).Node.Sized(310, 176).TopLeft(40, 422);
        panel.Button("Now", "main", 50, offer.Now, "advert").Node.Sized(480, 176).TopRight(40, 422);
        return offer;
    }

    static Node Panel(Node canvas, string name, float height)
    {
        var panel = canvas.PinnedPanel(888, height + 12).Top(Screen.Landscape ? 250 : 900, LossScenery.Aside);
        panel.Name = name;
        panel.Active = false;
        panel.Add(new Arrival(panel)); // "Give up" lies where the button that leads here was
        panel.Words("Keep singing?", 60, align: Align.Center, font: Look.Title).Node.Sized(768, 84).Top(40);
        return panel;
    }

    public void ShowAdsRewardToRevival()
    {
        if (TryAnswer()) AdsManager.ShowRewardedInterstitialAd(() => ui.Revive(half: false), GiveUp, GiveUp);
    }

    public void FreeRevival()
    {
        if (!TryAnswer()) return;
        if (IsPractice) AdsManager.GoOnAfterAdvert(isMain: false, () => ui.Revive(half: false));
        else ui.Revive(half: IsEarly(ui.controller));
    }

    /// <summary>The run ends as lost.</summary>
    public void Skip()
    {
        if (TryAnswer()) GiveUp();
    }

    protected override void OnShow()
    {
        txtCountDown?.StartRun(SecondsToAdvert, _ => ShowAdsRewardToRevival());
        if (btnFreeRevival is null || btnRevival is null) return;
        btnFreeRevival.Active = IsPractice || IsFree(ui.controller);
        btnRevival.Active = !btnFreeRevival.Active;
    }

    void Now()
    {
        txtCountDown!.Stop();
        ui.ShowAdsRewardToRevival();
    }

    /// <summary>Closes the offer. Only the first answer counts.</summary>
    bool TryAnswer()
    {
        if (!Node.Active || ui.IsLeaving) return false;
        txtCountDown?.Stop();
        Node.Active = false;
        return true;
    }

    void GiveUp()
    {
        ui.controller.gameOver();
        AlphaLoading.EndLoading(0.5f);
    }
}
