namespace Hitline.Engine;

/// <summary>
/// Fades out groups that have just been hidden, by showing their last picture on top of everything else. The picture takes
/// no touches, and nothing waits for it.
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

    /// <summary>Copies the group's quads from the last frame.</summary>
    internal static void Keep(Group group)
    {
        if (last is null || group.LastSeen < GameTime.Frame - 1) return;
        var picture = new DrawList();
        picture.Add(last, group.Quads.Start.Value, group.Quads.End.Value);
        all.Add(new(group, picture));
    }

    /// <summary>Removes the picture of a group that is shown again.</summary>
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
