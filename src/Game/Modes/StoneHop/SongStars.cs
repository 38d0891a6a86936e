using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>Three stars on the time bar, which light up as the song reaches them.</summary>
sealed class SongStars : Component
{
    const float Size = 44, PopScale = 3, PopSeconds = 0.15f;

    static readonly Color unlit = Color.Hex("#4A708F");
    static readonly float[] thresholds = [1 / 3f, 2 / 3f, 0.97f];

    readonly Image[] stars = new Image[thresholds.Length];
    int shown;

    public required GameController controller { get; init; }

    public static void AddTo(MusicTimeBar bar, GameController controller)
    {
        var groove = bar.sliderTime.Node;
        var songStars = groove.Box("stars").Stretch().Add(new SongStars { controller = controller });
        for (var i = 0; i < thresholds.Length; i++)
        {
            var star = songStars.Node.Icon("star-on", Size, unlit);
            star.MakeArea().AnchorMin = star.MakeArea().AnchorMax = new(thresholds[i], 0.5f);
            songStars.stars[i] = star.Get<Image>()!;
        }
    }

    /// <summary>Returns how many stars the run has reached.</summary>
    public static int CountReached(Run run)
    {
        var reached = 0;
        while (reached < thresholds.Length && run.Now - run.Start >= thresholds[reached] * (run.End - run.Start)) reached++;
        return reached;
    }

    protected override void OnFrame()
    {
        var reached = CountReached(controller.CurrentRun);
        if (reached == shown) return;
        for (var i = 0; i < stars.Length; i++) stars[i].Color = i < reached ? Theme.Brass : unlit;
        if (reached > shown) Pop(stars[reached - 1].Node);
        shown = reached;
    }

    static void Pop(Node star)
    {
        star.LocalScale = new(0);
        Tweens.Scale(star, PopScale, PopSeconds).Then(() => Tweens.Scale(star, 1, PopSeconds));
    }
}
