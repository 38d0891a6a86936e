using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Flow;

/// <summary>An overlay for short waits, which dims the screen and blocks all touches.</summary>
public sealed class AlphaLoading : Component
{
    const int MaxPercent = 99;

    static readonly int[] creeping = [0, 0, 0, 1, 2];
    static AlphaLoading? instance;

    Fader fader = null!;
    Label text = null!;
    int percent;
    bool showsPercent;
    double shownSince;

    /// <summary>Seconds after which the overlay closes automatically.</summary>
    public float maxTimeDestroy = 999999;

    public static AlphaLoading Instance => instance.OrNull()
        ?? (instance = Resources.Find<Node>("AlphaLoadingCanvas")!.Copy(Scenes.Persistent).Get<AlphaLoading>()!);

    public static void Build(Node canvas)
    {
        canvas.Add(new Canvas { Order = PanelOrders.Fade });
        var content = canvas.Plate("content", "", Theme.River.Fade(0.8f), blocks: true).Stretch();
        content.Add<BackKey>();
        var spinner = content.Icon("spinner", 120, Theme.Cream).Center(0, 60);
        spinner.Add<Spinner>();
        var text = content.Text("text", TextSize.Large, Theme.Cream, Align.Center);
        text.Node.Sized(900, 60).Center(0, -70);
        canvas.Add(new AlphaLoading { fader = content.Add<Fader>(), text = text });
    }

    public void StartLoading(float fade)
    {
        showsPercent = true;
        shownSince = GameTime.Now;
        Tweens.Stop(fader);
        fader.Color = Color.Clear;
        Tweens.Fade(fader, 1, fade).InRealTime();
    }

    public void ShowCustomLoadingText(string custom)
    {
        showsPercent = false;
        text.ShowTranslated(custom);
    }

    /// <summary>Fades the overlay out and removes it, if it is shown.</summary>
    public static void EndLoading(float fade)
    {
        if (instance.OrNull() is not { } shown) return;
        instance = null;
        if (GameTime.Scale == 0) shown.Node.DestroyNow();
        else Tweens.Fade(shown.fader, 0, fade).Then(shown.Node.Destroy);
    }

    protected override void OnFrame()
    {
        if (GameTime.Now - shownSince > maxTimeDestroy && instance == this) EndLoading(0.5f);
        if (!showsPercent) return;
        percent = Math.Min(MaxPercent, percent + Dice.Shared.Pick(creeping));
        text.Text = Percent.Of(percent);
    }
}
