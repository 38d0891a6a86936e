using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Flow;

/// <summary>
/// Covers the screen while the scene changes. It takes every touch from the start, but shows itself only when the change
/// takes long enough to be noticed.
/// </summary>
public sealed class SceneLoading : Component
{
    const float animTime = 0.3f;
    const double UnnoticedSeconds = 0.2;

    /// <summary>Nobody knows how long a load takes: each second it comes this share of the way nearer to its end.</summary>
    const float SpeedOfPercents = 0.6f;

    static readonly string[] pictures = ["duet", "pinch", "rehearsal"];
    static SceneLoading? instance;

    Node content = null!;
    Image picture = null!;
    Label text = null!;
    Group group = null!;
    Node wayOut = null!;
    Action? leave;
    Motion hiding;
    double startedAt;
    float share;
    Node? startedIn;

    public static SceneLoading Instance => instance.OrNone()
        ?? (instance = Resources.Find<Node>("SceneLoadingCanvas")!.Copy(Scenes.Survivors).Get<SceneLoading>()!);

    public static void Build(Node canvas)
    {
        canvas.Add(new Canvas { Order = PanelOrders.Loading, MatchHeight = 1 }); // all of it is seen on a wide screen, too
        var loading = new SceneLoading();
        var content = canvas.Box("content").Stretch();
        content.Add(new BackKey { Press = loading.Leave });
        var ground = content.Plate("ground", "", Look.River, blocks: true).Stretch();
        var picture = ground.Box("picture").Sized(900, 900).Center(0, 60).Add(new Image { KeepRatio = true });
        var text = ground.Line("text", 60, Look.Cream, Align.Center, Look.Title);
        text.Wraps = true;
        text.Node.Sized(960, 270).Bottom(210);
        var wayOut = ground.Button("way out", "dusk", loading.Leave);
        wayOut.Content!.Line("caption", 42, Look.Cream, Align.Center).Node.Stretch(left: 20, right: 20);
        wayOut.Node.Sized(480, 124).Bottom(70).Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_cancel });
        wayOut.Node.Active = content.Active = false;
        (loading.content, loading.picture, loading.text, loading.wayOut, loading.group) = (content, picture, text, wayOut.Node, content.Add<Group>());
        canvas.Add(loading);
    }

    /// <summary>A change is under way.</summary>
    public bool IsShown => content.Active;

    public void StartLoading()
    {
        hiding.Stop();
        (startedAt, startedIn) = (Clock.Seconds, Scenes.Root);
        picture.Sprite = null;
        CloseWayOut();
        ShowPercentage(0);
        group.Color = Color.Clear;
        content.Active = true;
    }

    /// <summary>Shows how far a load has come, 0 to 1, cut to whole percents.</summary>
    public void ShowPercentage(float share)
    {
        ShowCustomLoadingText(Percent.Of(share));
        this.share = share;
    }

    /// <summary>Shows words in place of the percents.</summary>
    public void ShowCustomLoadingText(string custom)
    {
        share = 1;
        text.ShowTranslated(custom, Look.Title);
    }

    /// <summary>Lets the player out of what may take long, by a button and by the back key. Other covers have to be waited for.</summary>
    public void OfferWayOut(string english, Action taken)
    {
        leave = taken;
        wayOut.Find<Label>(withHidden: true)!.ShowTranslated(english);
    }

    public void CloseWayOut() => leave = null;

    public void EndLoading()
    {
        if (!IsShown || hiding.IsRunning) return;
        ShowPercentage(1);
        CloseWayOut();
        // Also where nothing was seen: a hasty second press was not meant for the new scene.
        hiding = Tweens.Fade(group, 0, animTime).InRealTime().Then(() => content.Active = false);
    }

    // A scene that isn't ready at its first frame is covered at once, by the bare ground at first.
    protected override void OnLateFrame()
    {
        wayOut.Active = leave is not null && picture.Sprite is not null;
        if (!IsShown || hiding.IsRunning) return;
        if (share < 1) ShowPercentage(share + (1 - share) * Math.Min(1, SpeedOfPercents * GameTime.RealDelta));
        if (picture.Sprite is not null) return;
        var isNoticed = Clock.Seconds - startedAt >= UnnoticedSeconds;
        if (!isNoticed && Scenes.Root == startedIn) return;
        group.Color = Color.White;
        picture.Node.Active = text.Node.Active = isNoticed;
        if (isNoticed) picture.Sprite = Atlas.Get("loading")[Dice.Common.Pick(pictures)];
    }

    void Leave() => leave?.Invoke();
}
