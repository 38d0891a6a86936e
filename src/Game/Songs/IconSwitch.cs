using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Songs;

/// <summary>A small square with an icon: dark while it is on, and marked with an ad symbol while it costs an ad.</summary>
sealed class IconSwitch : Component
{
    public const float Width = 88, Height = 96;

    Image ground = null!, icon = null!;
    Node price = null!;

    public static IconSwitch Build(Node parent, string icon)
    {
        var node = parent.Plate(icon, "well").Sized(Width, Height);
        var glyph = node.Icon(icon, 48, Theme.Ink).Center();
        var price = node.Mark("advert", 46, Theme.Deep).TopRight(-7, -15);
        return node.Add(new IconSwitch { ground = node.Get<Image>()!, icon = glyph.Get<Image>()!, price = price });
    }

    public void Show(bool on, bool costsAd)
    {
        ground.Sprite = on ? Theme.Picture("chosen") : Theme.Picture("well");
        icon.Color = on ? Theme.Cream : Theme.Ink;
        price.Active = costsAd;
    }
}
