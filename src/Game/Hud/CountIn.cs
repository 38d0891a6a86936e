using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Hud;

/// <summary>Ready, set, go: four beats before the notes come.</summary>
public sealed class CountIn : Component
{
    static readonly string[] clips = ["intro3", "intro2", "intro1", "intro4"];

    RunningTask? running;

    /// <summary>Those of the second, third and fourth beat.</summary>
    public required Image[] pictures { get; init; }

    public static CountIn Build(Node parent, string atlas = "count-down")
    {
        var sprites = Atlas.Get(atlas);
        var place = parent.Box("count-down").Sized(1000, 300);
        return place.Add(new CountIn { pictures = [Picture("ready"), Picture("set"), Picture("go")] });

        Image Picture(string name)
        {
            var picture = place.Picture(name, sprites[name]);
            picture.Node.Active = false;
            return picture;
        }
    }

    /// <summary>Begins anew, also while it is still counting.</summary>
    public void Play(float beatSeconds, bool isHeard = true)
    {
        running?.Stop();
        running = Run(Count(beatSeconds, isHeard));
    }

    IEnumerator Count(float beatSeconds, bool isHeard)
    {
        for (var beat = 0; beat < clips.Length; beat++)
        {
            for (var i = 0; i < pictures.Length; i++) pictures[i].Node.Active = i == beat - 1;
            if (isHeard) AudioManager2.Instance.PlaySFX(clips[beat]);
            if (beat > 0) Show(pictures[beat - 1], beatSeconds);
            yield return Wait.For(beatSeconds);
        }
        pictures[^1].Node.Active = false;
    }

    static void Show(Image picture, float beatSeconds)
    {
        Tweens.Stop(picture);
        Tweens.Stop(picture.Node);
        picture.Color = Color.White;
        Tweens.Fade(picture, 0, beatSeconds).With(Ease.InOutCubic);
        picture.Node.LocalScale = new(0.8f);
        Tweens.Scale(picture.Node, 1, beatSeconds / 2).With(Ease.OutBack);
    }
}
