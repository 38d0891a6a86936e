using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Flow;

/// <summary>An overlay for short waits, which dims the screen and blocks all touches.</summary>
public sealed class AlphaLoading : Component
{
    const int MostPercent = 99;

    static readonly int[] creeping = [0, 0, 0, 1, 2];
    static AlphaLoading? instance;

    Group group = null!;
    Label text = null!;
    int percent;
    bool showsPercent;
    double shownSince;

    /// <summary>Seconds after which the overlay closes by itself.</summary>
    public float maxTimeDestroy = 999999;

    public static AlphaLoading Instance => instance.OrNone()
        ?? (instance = Resources.Find<Node>("AlphaLoadingCanvas")!.Copy(Scenes.Survivors).Get<AlphaLoading>()!);

    public static void Build(Node canvas)
    {
        canvas.Add(new Canvas { Order = PanelOrders.Fade });
        var content = canvas.Plate("content", "", Look.River.Fade(0.8f), blocks: true).Stretch();
        content.Add<BackKey>();
        var spinner = content.Icon("spinner", 120, Look.Cream).Center(0, 60);
        spinner.Add<Spinner>();
        var text = content.Line("text", 42, Look.Cream, Align.Center);
        text.Node.Sized(900, 60).Center(0, -70);
        canvas.Add(new AlphaLoading { group = content.Add<Group>(), text = text });
    }

    public void StartLoading(float fade)
    {
        (showsPercent, shownSince) = (true, GameTime.Now);
        Tweens.Stop(group);
        group.Color = Color.Clear;
        Tweens.Fade(group, 1, fade).InRealTime();
    }

    public void ShowCustomLoadingText(string custom)
    {
        showsPercent = false;
        text.ShowTranslated(custom);
    }

    /// <summary>Fades the overlay out and removes it, if it is shown.</summary>
    public static void EndLoading(float fade)
    {
        if (instance.OrNone() is not { } shown) return;
        instance = null;
        if (GameTime.Scale == 0) shown.Node.DestroyNow();
        else Tweens.Fade(shown.group, 0, fade).Then(shown.Node.Destroy);
    }

    protected override void OnFrame()
    {
        if (GameTime.Now - shownSince > maxTimeDestroy && instance == this) EndLoading(0.5f);
        if (!showsPercent) return;
        percent = Math.Min(MostPercent, percent + Dice.Common.Pick(creeping));
        text.Text = Percent.Of(percent);
    }
}
