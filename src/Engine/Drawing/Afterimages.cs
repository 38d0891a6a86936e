namespace Hitline.Engine;

/// <summary>
/// What has just been hidden fades as it was last seen, above everything else. It takes no touches, and nobody waits for it.
/// </summary>
static class Afterimages
{
    sealed class Fading(Group group, DrawList picture)
    {
        public Group Group => group;
        public DrawList Picture => picture;
        public float Left = group.Lingers;
    }

    static readonly List<Fading> all = [];
    static DrawList? last;

    /// <summary>Takes the group's quads out of the last frame.</summary>
    internal static void Keep(Group group)
    {
        if (last is null || group.LastSeen < GameTime.Frame - 1) return;
        var picture = new DrawList();
        picture.Add(last, group.Quads.Start.Value, group.Quads.End.Value);
        all.Add(new(group, picture));
    }

    /// <summary>It is there again.</summary>
    internal static void Drop(Group group) => all.RemoveAll(fading => fading.Group == group);

    internal static void Paint(DrawList list)
    {
        last = list;
        for (var i = all.Count - 1; i >= 0; i--)
        {
            all[i].Left -= GameTime.RealDelta;
            if (all[i].Left <= 0) all.RemoveAt(i);
        }
        foreach (var fading in all)
        {
            list.Opacity = fading.Left / fading.Group.Lingers;
            list.Add(fading.Picture, 0, fading.Picture.Quads);
        }
        (list.Clip, list.Opacity) = (Clip.None, 1);
    }

    internal static void Reset()
    {
        all.Clear();
        last = null;
    }
}
