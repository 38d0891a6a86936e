namespace Hitline.Engine;

/// <summary>Shows what is drawn frame by frame, from the first picture on whenever its object comes into sight.</summary>
public sealed class FrameAnimation : Component
{
    double startedAt;

    public required Sprite[] Pictures { get; init; }

    /// <summary>Seconds for which each is seen.</summary>
    public required float Seconds { get; init; }

    /// <summary>Begins anew after the last picture; else that one stays.</summary>
    public bool Loops { get; init; }

    protected internal override void OnShow()
    {
        startedAt = GameTime.Now;
        OnFrame();
    }

    protected internal override void OnFrame()
    {
        var number = (long)((GameTime.Now - startedAt) / Seconds);
        if (Get<SpriteView>() is { } view) view.Sprite = Pictures[Loops ? number % Pictures.Length : Math.Min(number, Pictures.Length - 1)];
    }

    /// <summary>For what many objects show at once: each picture takes its turn within a second.</summary>
    public static Sprite Now(Sprite[] pictures) => pictures[(int)(GameTime.Now % 1 * pictures.Length)];

    /// <summary>Of a page whose pictures go on from that one, if there are frames to play.</summary>
    public static void Play(Node node, Sprite first, float seconds, bool loops)
    {
        if (first.Atlas is { } page) node.Add(new FrameAnimation { Pictures = page.Frames(first.Name), Seconds = seconds, Loops = loops });
    }
}
