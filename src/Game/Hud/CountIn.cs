using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Hud;

/// <summary>The count-in before the notes: "ready, set, go" over four beats.</summary>
public sealed class CountIn : Component
{
    static readonly string[] names = ["ready", "set", "go"], defaultSounds = ["intro3", "intro2", "intro1", "intro4"];

    Coroutine? running;
    IReadOnlyList<string> sounds = defaultSounds;

    /// <summary>Pictures for the second, third and fourth beat.</summary>
    public required Image[] pictures { get; init; }

    public static CountIn Build(Node parent, string atlas)
    {
        var node = parent.Box("count-down").Sized(1000, 300);
        var countIn = node.Add(new CountIn { pictures = [.. names.Select(name => node.Box(name).Add(new Image()))] });
        foreach (var picture in countIn.pictures) picture.Node.Active = false;
        countIn.ApplySkin(atlas);
        return countIn;
    }

    /// <param name="customSounds">Sounds that replace the default ones, from the first beat on.</param>
    public void ApplySkin(string atlas, IReadOnlyList<string>? customSounds = null)
    {
        foreach (var (picture, name) in pictures.Zip(names))
        {
            picture.Sprite = Atlas.Get(atlas)[name];
            picture.Node.Sized(picture.Sprite.Size.X, picture.Sprite.Size.Y);
        }
        if (customSounds is not null) sounds = [.. customSounds, .. defaultSounds.Skip(customSounds.Count)];
    }

    /// <summary>Starts the count-in, or restarts it if it is still running.</summary>
    public void Play(float beatSeconds, bool isHeard = true)
    {
        running?.Stop();
        running = Run(Count(beatSeconds, isHeard));
    }

    IEnumerator Count(float beatSeconds, bool isHeard)
    {
        for (var beat = 0; beat < defaultSounds.Length; beat++)
        {
            for (var i = 0; i < pictures.Length; i++) pictures[i].Node.Active = i == beat - 1;
            if (isHeard) AudioManager2.Instance.PlaySFX(sounds[beat]);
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
