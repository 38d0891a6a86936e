using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Economy;

/// <summary>A bar at the bottom of every screen on which a song is chosen, with boosts and looks for the next run.</summary>
public static class PreparationBar
{
    const float BoostsHeight = 284, LooksHeight = 180, ButtonHeight = 104;

    /// <returns>The height of the bar. If the scene has a wardrobe, the bar also has its shortcuts.</returns>
    public static float Build(Node screen)
    {
        var wardrobe = screen.Root.Find<IWardrobe>(withHidden: true);
        var height = wardrobe is null ? BoostsHeight : BoostsHeight + LooksHeight;
        var bar = screen.Plate("preparation", "", Theme.Deep, blocks: true).BottomBar(height)
            .Column(gap: 14, padding: new(16, Kit.Margin, 34, Kit.Margin));
        if (wardrobe is not null) AddLooks(bar, wardrobe);
        bar.Caption("Boosts for the next song, one ad each", 34, Theme.Mist);
        var boosts = bar.Box("boosts").Row(gap: 16);
        foreach (var boost in Enum.GetValues<BoostType>())
            if (boost != BoostType.None) BoostItem.Build(boosts, boost).Tall(172).Flex();
        return height;
    }

    static void AddLooks(Node bar, IWardrobe wardrobe)
    {
        bar.Caption("How it looks", 34, Theme.Mist);
        var row = bar.Box("looks").Row(gap: 14);
        foreach (var (caption, icon, open) in wardrobe.Shortcuts)
        {
            var button = row.IconButton(icon, "dusk", ButtonHeight, open);
            button.Node.Tall(ButtonHeight).Flex().WithTooltip(caption).Add<ButtonSound>();
        }
    }
}
