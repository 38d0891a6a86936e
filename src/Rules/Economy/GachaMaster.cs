using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Economy;

/// <summary>A lucky dip: tickets buy one reward out of several, which chance picks.</summary>
public sealed class GachaMaster : TimeLimited
{
    /// <summary>The kind of tickets.</summary>
    public string itemRequire = "";
    /// <summary>Their glyph; usually the one with the same name.</summary>
    public string icon = "";
    public int numItemPerRound = 5;
    public string description = "";
    /// <summary>In the order in which they lie in the ring.</summary>
    public List<GachaRewardMaster> listRewards = [];

    public string Icon => icon.Length > 0 ? icon : itemRequire;

    public int Tickets => PlayerDataStore.GachaItemCount(itemRequire);

    public bool CanDraw => Tickets >= numItemPerRound;

    public bool HasRewards => listRewards.Exists(entry => entry.weight > 0);

    /// <summary>Pays for a draw with tickets. What gives nothing new, such as one more stage when all are open, isn't drawn.</summary>
    /// <returns>What was drawn, and what the player has now because of it. None without enough tickets.</returns>
    public GachaDraw? Draw()
    {
        if (!CanDraw) return null;
        GachaDraw? draw = null;
        var entries = listRewards.ToList();
        Prefs.Together(() =>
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
    /// <summary>Its id among the rewards.</summary>
    public string reward = "";
    /// <summary>A glyph or a picture "PAGE/SPRITE"; that of the reward, unless set.</summary>
    public string icon = "";
    /// <summary>Behind it in the ring: a part of the interface, and its colour.</summary>
    public string customBgIcon = "well";
    public Color customColor = Color.White;
    public float weight;
}

public sealed record GachaDraw(GachaRewardMaster Drawn, List<RewardReceivedItem> Received);

/// <summary>All lucky dips.</summary>
public sealed class GachaMasterCollection
{
    public List<GachaMaster> listGachaMaster = [];

    /// <summary>Those that are open now; none while they are switched off.</summary>
    public List<GachaMaster> GetActiveMasters() => GameConfig.GACHA_SYSTEM_ENABLE < 1 ? [] : listGachaMaster.FindAll(master => master.IsActive);

    /// <summary>The one that players see: the first that is open and has something to draw.</summary>
    public GachaMaster? Current
    {
        get
        {
            var open = GetActiveMasters();
            var current = open.Find(master => master.HasRewards);
            foreach (var other in open)
                if (other != current) Log.WarningOnce($"The lucky dip '{other.id}' isn't shown: {(other.HasRewards ? $"'{current!.id}' is open, too" : "it has no reward with a weight")}");
            return current;
        }
    }

    /// <summary>Adds the tickets that a won song brings to the player's, if a dip is open.</summary>
    public List<GachaItemData> GrantTickets()
    {
        // Neither the lesson brings any, nor a setting that leaves nothing to draw from
        if (LevelController.ins.currentSongId < 1 || GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG < 2 || Current is not { } master) return [];
        var tickets = new GachaItemData(master.itemRequire, master.Icon, RewardSystem.ins.Dice.Int(1, GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG));
        PlayerDataStore.GachaItemCount(tickets.Item).Value += tickets.Num;
        return [tickets];
    }
}
