using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Songs;

/// <summary>A small square with an icon, dark while it is on, with a lock while it can't be used yet.</summary>
sealed class IconSwitch : Component
{
    public const float Width = 88, Height = 96;

    Image ground = null!, icon = null!;
    Node padlock = null!;

    public static IconSwitch Place(Node parent, string icon)
    {
        var node = parent.Plate(icon, "well").Sized(Width, Height);
        var glyph = node.Icon(icon, 48, Look.Ink).Center();
        var padlock = node.Icon("lock", 32, Look.Muted).BottomRight(4, 4);
        return node.Add(new IconSwitch { ground = node.Get<Image>()!, icon = glyph.Get<Image>()!, padlock = padlock });
    }

    public void Show(bool on, bool locked, string? otherIcon = null)
    {
        ground.Sprite = on ? Look.Picture("chosen") : Look.Picture("well");
        icon.Color = on ? Look.Cream : Look.Ink;
        if (otherIcon is not null) icon.Sprite = Look.Picture(otherIcon);
        padlock.Active = locked;
    }
}
