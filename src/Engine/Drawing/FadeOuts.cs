namespace Hitline.Engine;

/// <summary>
/// Fades out groups that have just been hidden, by showing their last picture on top of everything else. The picture takes
/// no touches, and nothing waits for it.
/// </summary>
static class FadeOuts
{
    sealed class FadeOut(Fader fader, DrawList picture)
    {
        public Fader Fader => fader;
        public DrawList Picture => picture;
        public float Left = fader.FadeOutSeconds;
    }

    static readonly List<FadeOut> all = [];
    static DrawList? lastFrame;

    /// <summary>Copies the group's quads from the last frame.</summary>
    internal static void Start(Fader fader)
    {
        if (lastFrame is null || fader.LastSeen < GameTime.Frame - 1) return;
        var picture = new DrawList();
        picture.Add(lastFrame, fader.QuadRange.Start.Value, fader.QuadRange.End.Value);
        all.Add(new(fader, picture));
    }

    /// <summary>Removes the picture of a group that is shown again.</summary>
    internal static void Cancel(Fader fader) => all.RemoveAll(fadeOut => fadeOut.Fader == fader);

    internal static void Paint(DrawList list)
    {
        lastFrame = list;
        for (var i = all.Count - 1; i >= 0; i--)
        {
            all[i].Left -= GameTime.RealDelta;
            if (all[i].Left <= 0) all.RemoveAt(i);
        }
        foreach (var fadeOut in all)
        {
            list.Opacity = fadeOut.Left / fadeOut.Fader.FadeOutSeconds;
            list.Add(fadeOut.Picture, 0, fadeOut.Picture.QuadCount);
        }
        list.Clip = Clip.None;
        list.Opacity = 1;
    }

    internal static void Reset()
    {
        all.Clear();
        lastFrame = null;
    }
}
