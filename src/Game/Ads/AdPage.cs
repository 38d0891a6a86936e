using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;

namespace Hitline.Game.Ads;

/// <summary>A full-screen ad with a progress bar for the time it has to be watched.</summary>
public sealed class AdPage : Component
{
    const float SecondsForReward = 8, SecondsBetweenScreens = 4, SecondsBeforeSkip = 1;

    Image picture = null!, progress = null!;
    Label title = null!, text = null!;
    Node promise = null!, earned = null!, skip = null!, continueButton = null!;

    AdOutcome outcome;
    Action<AdEnd>? onEnded;
    float length, seen;
    DateTime leftAt;
    bool isRewarded;

    public static AdPage Build(Node parent)
    {
        var canvas = new Node("page", parent);
        canvas.Add(new Canvas { Order = PanelOrders.Ad, MatchHeight = 1 });
        var ground = canvas.Plate("ground", "", Theme.River, blocks: true).Stretch();
        var page = new AdPage();
        ground.Add(new BackKey { Press = page.Leave });

        var panel = ground.PinnedPanel(Kit.PageWidth, 960).Top(300);
        page.picture = panel.Box("picture").Sized(944, 472).Top(60).Add(new Image { KeepRatio = true });
        page.title = panel.Text("title", TextSize.Huge, align: Align.Center, font: Theme.Title);
        page.title.Node.Sized(900, 90).Top(580);
        page.text = panel.Text("text", TextSize.Large, Theme.Muted, Align.Center);
        page.text.Wraps = true;
        page.text.Node.Sized(860, 190).Top(690);

        page.promise = AddRewardLine("Watch to the end for your reward.", Theme.Mist);
        page.earned = AddRewardLine("Reward earned!", Theme.Brass);
        var groove = ground.Plate("groove", "slider").Sized(688, 28).Top(1424);
        page.progress = groove.Plate("progress", "slider-fill").Stretch().Get<Image>()!;
        page.skip = ground.Button("Skip", "dusk", TextSize.Large, page.Leave, "skip").Node.Sized(420, 140).Top(1510);
        page.skip.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_cancel });
        page.continueButton = ground.Button("Continue", "main", TextSize.Huge, page.Leave, "play").Node.Sized(700, 176).Top(1500);
        page.continueButton.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
        ground.Active = false;
        return ground.Add(page);

        // Only one of these lines is shown at a time
        Node AddRewardLine(string english, Color color) =>
            ground.Caption(english, TextSize.Large, color, Align.Center).Node.Sized(900, 60).Top(1340);
    }

    public void Show(HouseAd ad, bool isRewarded, AdOutcome outcome, Action<AdEnd> onEnded)
    {
        (this.isRewarded, this.outcome, this.onEnded) = (isRewarded, outcome, onEnded);
        seen = 0;
        length = isRewarded ? SecondsForReward : SecondsBetweenScreens;
        leftAt = Clock.UtcNow; // OnPause(false) may follow without OnPause(true), if the game is just resuming
        ad.ShowIn(picture, title, text);
        Refresh();
        Node.Active = true;
    }

    /// <summary>Closes the ad if it may be closed yet.</summary>
    public void Leave()
    {
        if (IsWatched) Close(AdEnd.Earned);
        else if (isRewarded) Close(AdEnd.Skipped);
    }

    public bool IsWatched => seen >= length;

    protected override void OnFrame()
    {
        seen += GameTime.RealDelta;
        Refresh();
        if (outcome == AdOutcome.earned && IsWatched) Close(AdEnd.Earned);
        else if (outcome == AdOutcome.skipped && seen >= SecondsBeforeSkip) Close(AdEnd.Skipped);
    }

    /// <summary>Counts the time that the player spends in another window as watched.</summary>
    protected override void OnPause(bool paused)
    {
        if (paused) leftAt = Clock.UtcNow;
        else seen += (float)Math.Max(0, (Clock.UtcNow - leftAt).TotalSeconds);
    }

    void Refresh()
    {
        progress.Fill = Math.Min(1, seen / length);
        promise.Active = isRewarded && !IsWatched;
        earned.Active = isRewarded && IsWatched;
        skip.Active = isRewarded && !IsWatched;
        continueButton.Active = IsWatched;
    }

    void Close(AdEnd end)
    {
        Node.Active = false;
        var callback = onEnded;
        onEnded = null;
        callback?.Invoke(end);
    }
}
