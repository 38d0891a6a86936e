using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Settings;
using Hitline.Game.UI;

namespace Hitline.Game.App;

/// <summary>Covers the screen while the scene changes.</summary>
public sealed class SceneLoading : Component
{
    const int Order = 100;
    const float animTime = 0.3f;

    static readonly string[] pictures = ["duet", "pinch", "rehearsal"];
    static SceneLoading? instance;

    Image picture = null!;
    Label text = null!;
    Group group = null!;
    Motion hiding;

    public static SceneLoading Instance => instance.OrNone()
        ?? (instance = Resources.Find<Node>("SceneLoadingCanvas")!.Copy(Scenes.Survivors).Get<SceneLoading>()!);

    public static void Build(Node canvas)
    {
        canvas.Add(new Canvas { Order = Order });
        var content = canvas.Box("content").Stretch();
        var ground = content.Plate("ground", "", Look.River, blocks: true).Stretch();
        var picture = ground.Box("picture").Sized(900, 900).Center(0, 60).Add(new Image { KeepRatio = true });
        var text = ground.Line("text", 60, Look.Cream, Align.Center, Look.Title);
        text.Node.Sized(960, 90).Bottom(300);
        content.Active = false;
        canvas.Add(new SceneLoading { picture = picture, text = text, group = content.Add<Group>() });
    }

    public bool IsShown => group.Node.Active;

    public void StartLoading()
    {
        hiding.Stop();
        group.Color = Color.White;
        picture.Sprite = Atlas.Get("loading")[Dice.Common.Pick(pictures)];
        ShowPercentage(0);
        group.Node.Active = true;
    }

    /// <summary>Shows how far a load has come, 0 to 1, cut to whole percents.</summary>
    public void ShowPercentage(float share) => ShowCustomLoadingText(Percent.Of(share));

    public void ShowCustomLoadingText(string custom)
    {
        text.Font = Look.ForLanguage(Look.Title);
        text.Text = custom;
    }

    public void EndLoading()
    {
        if (!IsShown || hiding.IsRunning) return;
        ShowPercentage(1);
        hiding = Tweens.Fade(group, 0, animTime).InRealTime().Then(() => group.Node.Active = false);
    }
}
