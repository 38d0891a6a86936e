using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Economy;

/// <summary>A lucky dip: tickets buy one of several rewards, chosen at random.</summary>
public sealed class GachaMaster : TimeLimited
{
    /// <summary>Id of the tickets that a draw costs.</summary>
    public string itemRequire = "";
    /// <summary>Icon of the tickets; empty if it has the same name as they do.</summary>
    public string icon = "";
    public int numItemPerRound = 5;
    public string description = "";
    /// <summary>In the order in which they are shown around the ring.</summary>
    public List<GachaRewardMaster> listRewards = [];

    public string Icon => icon.Length > 0 ? icon : itemRequire;

    public int Tickets => PlayerDataStore.GachaItemCount(itemRequire);

    public bool CanDraw => Tickets >= numItemPerRound;

    public bool HasRewards => listRewards.Exists(entry => entry.weight > 0);

    /// <summary>
    /// Draws a reward for tickets. Rewards that give nothing new are never drawn, such as a stage when all are unlocked.
    /// </summary>
    /// <returns>The reward, and what the player received; null if tickets or new rewards are lacking.</returns>
    public GachaDraw? Draw()
    {
        if (!CanDraw) return null;
        GachaDraw? draw = null;
        var entries = listRewards.ToList();
        Prefs.RunTransaction(() =>
        {
            while (draw is null && RewardSystem.ins.Dice.Pick(entries, entry => entry.weight) is { } drawn)
            {
                var received = RewardSystem.ins.HandleReceivedRewards([drawn.reward], orCoins: false);
                if (received.Count > 0) draw = new(drawn, received);
                entries.Remove(drawn);
            }
            if (draw is not null) PlayerDataStore.GachaItemCount(itemRequire).Value -= numItemPerRound;
        });
        return draw;
    }
}

public sealed class GachaRewardMaster
{
    /// <summary>Id of the reward.</summary>
    public string reward = "";
    /// <summary>An icon, or a picture "PAGE/SPRITE"; empty for that of the reward.</summary>
    public string icon = "";
    /// <summary>Background of the reward in the ring: a sprite of the user interface, and its colour.</summary>
    public string customBgIcon = "well";
    public Color customColor = Color.White;
    public float weight;
}

public sealed record GachaDraw(GachaRewardMaster Drawn, List<RewardReceivedItem> Received);

/// <summary>All lucky dips.</summary>
public sealed class GachaMasterCollection
{
    public List<GachaMaster> listGachaMaster = [];

    /// <summary>Returns the lucky dips that are open now; none while they are disabled.</summary>
    public List<GachaMaster> GetActiveMasters() =>
        GameConfig.GACHA_SYSTEM_ENABLE < 1 ? [] : listGachaMaster.FindAll(master => master.IsActive);

    /// <summary>The lucky dip that players see: the first open one with rewards to draw; null for none.</summary>
    public GachaMaster? Current
    {
        get
        {
            var open = GetActiveMasters();
            var current = open.Find(master => master.HasRewards);
            foreach (var other in open)
            {
                if (other == current) continue;
                var reason = other.HasRewards ? $"'{current!.id}' is open at the same time" : "it has no reward with a weight";
                Log.WarningOnce($"The lucky dip '{other.id}' isn't shown: {reason}");
            }
            return current;
        }
    }

    /// <summary>Gives the player tickets for a won song if a lucky dip is open, and returns them.</summary>
    public List<GachaItemData> GrantTickets()
    {
        // The tutorial gives no tickets, and neither does a maximum that leaves no number to choose from
        if (LevelController.ins.currentSongId < 1 || GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG < 2) return [];
        if (Current is not { } master) return [];
        var amount = RewardSystem.ins.Dice.Int(1, GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG);
        var tickets = new GachaItemData(master.itemRequire, master.Icon, amount);
        PlayerDataStore.GachaItemCount(tickets.Item).Value += tickets.Num;
        return [tickets];
    }
}
