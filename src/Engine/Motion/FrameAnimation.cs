namespace Hitline.Engine;

/// <summary>Plays a frame-by-frame animation, from its first frame whenever the object is shown.</summary>
public sealed class FrameAnimation : Component
{
    double startedAt;

    public required Sprite[] Pictures { get; init; }

    /// <summary>Seconds for which each frame is shown.</summary>
    public required float SecondsPerPicture { get; init; }

    /// <summary>Whether the animation loops; otherwise it stops on its last frame.</summary>
    public bool Loops { get; init; }

    protected internal override void OnShow()
    {
        startedAt = GameTime.Now;
        OnFrame();
    }

    protected internal override void OnFrame()
    {
        if (Get<SpriteView>() is not { } view) return;
        var number = (long)((GameTime.Now - startedAt) / SecondsPerPicture);
        view.Sprite = Pictures[Loops ? number % Pictures.Length : Math.Min(number, Pictures.Length - 1)];
    }

    /// <summary>Returns the current frame of an animation that many objects show in step; it plays once per second.</summary>
    public static Sprite CurrentPicture(Sprite[] pictures) => pictures[(int)(GameTime.Now % 1 * pictures.Length)];

    /// <summary>Adds an animation to a node that plays all frames belonging to a sprite of an atlas.</summary>
    public static void Play(Node node, Sprite first, float seconds, bool loops)
    {
        if (first.Atlas is not { } page) return;
        node.Add(new FrameAnimation { Pictures = page.Frames(first.Name), SecondsPerPicture = seconds, Loops = loops });
    }
}
