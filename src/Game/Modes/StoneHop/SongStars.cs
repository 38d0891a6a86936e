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
    static readonly float[] shares = [1 / 3f, 2 / 3f, 0.97f];

    readonly Image[] stars = new Image[shares.Length];
    int shown;

    public required GameController controller { get; init; }

    public static void Place(MusicTimeBar bar, GameController controller)
    {
        var groove = bar.sliderTime.Node;
        var place = groove.Box("stars").Stretch().Add(new SongStars { controller = controller });
        for (var i = 0; i < shares.Length; i++)
        {
            var star = place.Node.Icon("star-on", Size, unlit);
            star.MakeArea().AnchorMin = star.MakeArea().AnchorMax = new(shares[i], 0.5f);
            place.stars[i] = star.Get<Image>()!;
        }
    }

    /// <summary>Returns how many stars the run has reached.</summary>
    public static int CountReached(Run run)
    {
        var reached = 0;
        while (reached < shares.Length && run.Now - run.Start >= shares[reached] * (run.End - run.Start)) reached++;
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
