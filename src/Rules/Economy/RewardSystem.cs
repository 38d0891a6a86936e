using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using static Hitline.Rules.Economy.RewardType;

namespace Hitline.Rules.Economy;

/// <summary>
/// Gives players the rewards that they have earned, won or paid for. Rewards are saved at once; their announcements are queued
/// here, even across scenes, until a screen can show them.
/// </summary>
public sealed class RewardSystem
{
    const string File = "goals/rewards.json";

    static readonly RewardData consolation = new() { rewardType = GET_COIN, num = 20, icon = "coin" };

    readonly List<(RewardReceivedItem Item, double From)> receivedRewards = [];

    public static RewardSystem ins { get; private set; } = new();

    /// <summary>The random generator for all rewards.</summary>
    public Dice Dice { get; init; } = new((ulong)Dice.Shared.Int(0, int.MaxValue));

    public IReadOnlyList<RewardData> All => field ??= (ContentFile.Read<RewardCollection>(File) ?? new()).rewards;

    public GachaMasterCollection LuckyDips => field ??= ContentFile.Read<GachaMasterCollection>("goals/lucky-dips.json") ?? new();
    public LoginBonusCollection DailyGifts => field ??= ContentFile.Read<LoginBonusCollection>("goals/daily-gifts.json") ?? new();

    public static void Reset() => ins = new();

    public RewardData? Find(string id)
    {
        var found = All.FirstOrDefault(reward => reward.id == id);
        if (found is null) Log.Error($"{File} has no reward '{id}'");
        return found;
    }

    /// <summary>
    /// Gives rewards and runs <paramref name="price"/> in one transaction: even after a crash, both are saved or neither.
    /// </summary>
    /// <param name="price">Marks the day as claimed or the goal as reached.</param>
    /// <param name="orCoins">Whether a player who already has all of the rewards gets coins instead.</param>
    /// <returns>What the player has received, to be passed to <see cref="Announce"/>.</returns>
    public List<RewardReceivedItem> HandleReceivedRewards(IEnumerable<string> ids, Action? price = null, bool orCoins = true)
    {
        List<RewardReceivedItem> received = [];
        Prefs.RunTransaction(() =>
        {
            price?.Invoke();
            // Nobody pays for being given something
            var rewards = ids.Select(Find).OfType<RewardData>().Where(reward => reward.num >= 0).ToList();
            foreach (var reward in rewards) Grant(reward, received);
            if (orCoins && received.Count == 0 && rewards.Count > 0) Grant(consolation, received);
        });
        return received;
    }

    /// <summary>Queues received rewards to be shown to the player, one after the other.</summary>
    /// <param name="delay">Seconds until the first one may be shown.</param>
    public void Announce(IEnumerable<RewardReceivedItem> received, double delay = 0) =>
        receivedRewards.AddRange(received.Select(item => (item, Clock.Seconds + delay)));

    public bool HasNews => receivedRewards.Count > 0;

    /// <summary>Takes the next reward to be shown from the queue; null if none is due. The caller must show it.</summary>
    public RewardReceivedItem? TakeNext()
    {
        var next = receivedRewards.FindIndex(news => news.From <= Clock.Seconds);
        if (next < 0) return null;
        var item = receivedRewards[next].Item;
        receivedRewards.RemoveAt(next);
        return item;
    }

    /// <summary>The collection that rewards of this type come from; null for coins, tickets and per-song rewards.</summary>
    public static CharacterResourceCollection? CollectionOf(RewardType kind) => kind switch
    {
        UNLOCK_CHARACTER_PLAYER => SelectedCharacterResource.Instance.players,
        UNLOCK_CHARACTER_COMPANION => SelectedCharacterResource.Instance.companions,
        UNLOCK_CHARACTER_OP => SelectedCharacterResource.Instance.opponents,
        UNLOCK_NOTE => SelectedCosmetics.Instance.notes,
        UNLOCK_TOUCH_EFFECT => SelectedCosmetics.Instance.touchEffects,
        UNLOCK_COMBO_TEXT => SelectedCosmetics.Instance.comboTexts,
        UNLOCK_HEALTH_BAR => SelectedCosmetics.Instance.healthBars,
        _ => null,
    };

    void Grant(RewardData reward, List<RewardReceivedItem> received)
    {
        if (CollectionOf(reward.rewardType) is { } kind) Unlock(kind);
        switch (reward.rewardType)
        {
            case UNLOCK_BACKGROUND or UNLOCK_MUSIC_SONG:
                UnlockStageOrMusic(reward, received);
                break;
            case GET_COIN:
                PlayerDataStore.AddCoin(reward.num);
                received.Add(new(GET_COIN, reward.icon, Amount(reward)));
                break;
            case GET_ITEM:
                var item = reward.specialRewardId.Length > 0 ? reward.specialRewardId : reward.id;
                PlayerDataStore.GachaItemCount(item).Value += reward.num;
                received.Add(new(GET_ITEM, reward.icon, Amount(reward), reward.Description));
                break;
        }

        void Unlock(CharacterResourceCollection collection)
        {
            var named = collection.Resources.FirstOrDefault(thing =>
                string.Equals(thing.id, reward.specialRewardId, collection.IdComparison));
            if (named is not null && collection.IsUnlocked(named)) return;
            var things = named is null ? collection.GetLockedUnlockables().TakeRandom(reward.num, Dice) : [named];
            foreach (var thing in things)
            {
                collection.Unlock(thing);
                received.Add(new(reward.rewardType, thing.iconSprite, description: named is null ? "" : reward.Description));
            }
        }
    }

    /// <summary>
    /// Unlocks the stage or the music of a song for all songs. If only one of the two is enabled, it replaces the other.
    /// </summary>
    void UnlockStageOrMusic(RewardData reward, List<RewardReceivedItem> received)
    {
        if (!reward.IsAvailable) return;
        var isStage = reward.IsStage;
        var news = TextTranslator.Translate(isStage
            ? "You are unlocked the background of song: {0}"
            : "You are unlocked the custom music of song: {0}");
        var songs = LevelController.ins.songData.listSong;
        var named = songs.Find(song => song.isSelectBackground && song.id == reward.specialRewardId);
        var locked = songs.FindAll(song => !IsUnlocked(song) && (!isStage || song.isSelectBackground));
        if (named is not null && IsUnlocked(named)) return;
        var chosen = named is null ? locked.TakeRandom(reward.num, Dice) : [named];
        foreach (var song in chosen)
        {
            IsUnlocked(song).Value = true;
            var description = string.Format(CultureInfo.InvariantCulture, news, song.songName);
            received.Add(new(reward.rewardType, reward.icon, description: description));
        }

        Saved<bool> IsUnlocked(Song song) =>
            isStage ? PlayerDataStore.IsStageUnlocked(song.id) : PlayerDataStore.IsMusicUnlocked(song.id);
    }

    static string Amount(RewardData reward) => string.Create(CultureInfo.InvariantCulture, $"x{reward.num}");
}
