using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Flow;

/// <summary>
/// Covers the screen during a scene change. It blocks all touches from the start, but only becomes visible if the change takes
/// long enough to be noticed.
/// </summary>
public sealed class SceneLoading : Component
{
    const float animTime = 0.3f;
    const double UnnoticedSeconds = 0.2;

    /// <summary>
    /// Speed of the percentage. The real progress is unknown, so each second it covers about this fraction of the remaining way.
    /// </summary>
    const float SpeedOfPercents = 0.6f;

    static readonly string[] pictures = ["duet", "pinch", "rehearsal"];
    static SceneLoading? instance;

    Node content = null!;
    Image picture = null!;
    Label text = null!;
    Fader fader = null!;
    Node cancelButton = null!;
    Action? onCancel;
    Tween hiding;
    double startedAt;
    float progress;
    Node? startedIn;

    public static SceneLoading Instance => instance.OrNull()
        ?? (instance = Resources.Find<Node>("SceneLoadingCanvas")!.Copy(Scenes.Persistent).Get<SceneLoading>()!);

    public static void Build(Node canvas)
    {
        canvas.Add(new Canvas { Order = PanelOrders.Loading, MatchHeight = 1 }); // keeps everything visible on a wide screen
        var loading = new SceneLoading();
        var content = canvas.Box("content").Stretch();
        content.Add(new BackKey { Press = loading.Leave });
        var ground = content.Plate("ground", "", Theme.River, blocks: true).Stretch();
        var picture = ground.Box("picture").Sized(900, 900).Center(0, 60).Add(new Image { KeepRatio = true });
        var text = ground.Text("text", TextSize.Huge, Theme.Cream, Align.Center, Theme.Title);
        text.Wraps = true;
        text.Node.Sized(960, 270).Bottom(210);
        var cancel = ground.Button("way out", "dusk", loading.Leave);
        cancel.Content!.Text("caption", TextSize.Large, Theme.Cream, Align.Center).Node.Stretch(left: 20, right: 20);
        cancel.Node.Sized(480, 124).Bottom(70).Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_cancel });
        cancel.Node.Active = content.Active = false;
        loading.content = content;
        loading.picture = picture;
        loading.text = text;
        loading.cancelButton = cancel.Node;
        loading.fader = content.Add<Fader>();
        canvas.Add(loading);
    }

    /// <summary>True while a scene change is in progress.</summary>
    public bool IsShown => content.Active;

    public void StartLoading()
    {
        hiding.Stop();
        startedAt = Clock.Seconds;
        startedIn = Scenes.Root;
        picture.Sprite = null;
        HideCancelButton();
        ShowPercentage(0);
        fader.Color = Color.Clear;
        content.Active = false; // moves its BackKey to the top, in case it was still fading out over a newer screen
        content.Active = true;
    }

    /// <summary>Shows the progress of a load, from 0 to 1, rounded down to whole percents.</summary>
    public void ShowPercentage(float progress)
    {
        ShowCustomLoadingText(Percent.Of(progress));
        this.progress = progress;
    }

    /// <summary>Shows a text instead of the percentage.</summary>
    public void ShowCustomLoadingText(string custom)
    {
        progress = 1;
        text.ShowTranslated(custom, Theme.Title);
    }

    /// <summary>Lets the player cancel a long wait, with a button and the back key. Other waits can't be cancelled.</summary>
    public void ShowCancelButton(string english, Action taken)
    {
        onCancel = taken;
        cancelButton.Find<Label>(withHidden: true)!.ShowTranslated(english);
    }

    public void HideCancelButton() => onCancel = null;

    public void EndLoading()
    {
        if (!IsShown || hiding.IsRunning) return;
        ShowPercentage(1);
        HideCancelButton();
        // Fades out even if nothing was visible, as the overlay still has to block a hasty second press that wasn't meant for the
        // new scene.
        hiding = Tweens.Fade(fader, 0, animTime).InRealTime().Then(() => content.Active = false);
    }

    // If the new scene isn't ready in its first frame, it is covered at once, at first without picture and text.
    protected override void OnLateFrame()
    {
        cancelButton.Active = onCancel is not null && picture.Sprite is not null;
        if (!IsShown || hiding.IsRunning) return;
        if (progress < 1) ShowPercentage(progress + (1 - progress) * Math.Min(1, SpeedOfPercents * GameTime.RealDelta));
        if (picture.Sprite is not null) return;
        var isNoticed = Clock.Seconds - startedAt >= UnnoticedSeconds;
        if (!isNoticed && Scenes.Root == startedIn) return;
        fader.Color = Color.White;
        picture.Node.Active = text.Node.Active = isNoticed;
        if (isNoticed) picture.Sprite = Atlas.Get("loading")[Dice.Shared.Pick(pictures)];
    }

    void Leave() => onCancel?.Invoke();
}
