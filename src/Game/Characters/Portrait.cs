using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Characters;

/// <summary>
/// A character's head on its background colour. Characters that the player doesn't know yet are shown as black silhouettes.
/// </summary>
public sealed class Portrait : Component
{
    const float HeadScale = 0.86f;

    static readonly Color unknown = new(0, 0, 0, 0.75f);
    static readonly Dictionary<string, (Sprite Head, Color? Ground)> cache = [];

    Image ground = null!, head = null!;
    Color plain;

    /// <param name="plain">Background for heads that have no colour of their own.</param>
    public static Portrait Add(Node parent, float size, Color? plain = null)
    {
        var node = parent.Plate("portrait", "tile").Sized(size, size);
        var head = node.Box("head").Sized(size * HeadScale, size * HeadScale).Center().Add(new Image { KeepRatio = true });
        return node.Add(new Portrait { plain = plain ?? Theme.Dusk, ground = node.Get<Image>()!, head = head });
    }

    /// <param name="picture">The picture as "PAGE/SPRITE". If it is missing, a note is shown instead.</param>
    public void Show(string picture, bool isKnown = true)
    {
        (head.Sprite, var color) = Find(picture);
        ground.Color = color ?? plain;
        head.Color = isKnown ? Color.White : unknown;
    }

    /// <summary>Clears the cache, as a download may have changed some portraits.</summary>
    public static void Invalidate() => cache.Clear();

    /// <summary>Returns the picture of a head without its background colour.</summary>
    public static Sprite HeadOf(string picture) => Find(picture).Head;

    static Atlas? PageOf(string page, string name)
    {
        if (page == Cast.SharedPortraits) return Cast.Portraits(name);
        return Folder.IsPlainName(page) && Folder.Content.Has($"art/{page}.json") ? Atlas.Get(page) : null;
    }

    static (Sprite Head, Color? Ground) Find(string picture)
    {
        if (cache.TryGetValue(picture, out var found)) return found;
        if (picture.Split('/') is [var page, var name] && PageOf(page, name) is { } atlas && atlas.Has(name))
            return cache[picture] = (atlas[name], Cast.PortraitColorOf(name));
        return (Theme.Picture("icon-song"), null); // not cached, as it may still be downloaded
    }
}
