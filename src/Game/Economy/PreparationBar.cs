using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Economy;

/// <summary>Along the foot of every screen on which a song is chosen: what can be done for the next one.</summary>
public static class PreparationBar
{
    public const float Height = 284;

    public static void Place(Node screen)
    {
        var bar = screen.Plate("preparation", "", Look.Deep, blocks: true).BottomBar(Height).Column(gap: 14, padding: new(16, 36, 34, 36));
        bar.Words("Help for the next song", 34, Look.Mist);
        var boosts = bar.Box("boosts").Row(gap: 16);
        foreach (var boost in Enum.GetValues<BoostType>())
            if (boost != BoostType.None) BoostItem.Build(boosts, boost).Tall(172).Rest();
    }
}
