using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using static Hitline.Rules.Economy.RewardType;

namespace Hitline.Rules.Economy;

/// <summary>
/// Gives players what they have earned, won or paid for. It is theirs at once; the news of it waits here, whatever
/// scene comes next, until a screen can show it.
/// </summary>
public sealed class RewardSystem
{
    const string File = "goals/rewards.json";

    static readonly RewardData consolation = new() { rewardType = GET_COIN, num = 20, icon = "coin" };

    readonly List<(RewardReceivedItem Item, double From)> receivedRewards = [];

    public static RewardSystem ins { get; private set; } = new();

    /// <summary>Decides what is left to chance.</summary>
    public Dice Dice { get; init; } = new((ulong)Dice.Common.Int(0, int.MaxValue));

    public IReadOnlyList<RewardData> All => field ??= (ContentFile.Read<RewardCollection>(File) ?? new()).rewards;

    /// <summary>Lucky dips and daily gifts.</summary>
    public GachaMasterCollection Dips => field ??= ContentFile.Read<GachaMasterCollection>("goals/lucky-dips.json") ?? new();
    public LoginBonusCollection Gifts => field ??= ContentFile.Read<LoginBonusCollection>("goals/daily-gifts.json") ?? new();

    public static void Reset() => ins = new();

    public RewardData? Find(string id)
    {
        var found = All.FirstOrDefault(reward => reward.id == id);
        if (found is null) Log.Error($"{File} has no '{id}'");
        return found;
    }

    /// <summary>Gives rewards and takes what they are for, both or neither, however suddenly the program ends.</summary>
    /// <param name="price">Marks the day as claimed or the goal as reached.</param>
    /// <param name="orCoins">Who has all of it already gets coins.</param>
    /// <returns>What the player has now, to be handed to <see cref="Announce"/>.</returns>
    public List<RewardReceivedItem> HandleReceivedRewards(IEnumerable<string> ids, Action? price = null, bool orCoins = true)
    {
        List<RewardReceivedItem> received = [];
        Prefs.Together(() =>
        {
            price?.Invoke();
            var rewards = ids.Select(Find).OfType<RewardData>().Where(reward => reward.num >= 0).ToList(); // nobody pays for being given something
            foreach (var reward in rewards) Grant(reward, received);
            if (orCoins && received.Count == 0 && rewards.Count > 0) Grant(consolation, received);
        });
        return received;
    }

    /// <summary>Lets the player know, one thing after the other.</summary>
    /// <param name="delay">Seconds until then.</param>
    public void Announce(IEnumerable<RewardReceivedItem> received, double delay = 0) =>
        receivedRewards.AddRange(received.Select(item => (item, Clock.Seconds + delay)));

    public bool HasNews => receivedRewards.Count > 0;

    /// <summary>The next thing to be shown, if its time has come. Whoever takes it shows it.</summary>
    public RewardReceivedItem? TakeNext()
    {
        var next = receivedRewards.FindIndex(news => news.From <= Clock.Seconds);
        if (next < 0) return null;
        var item = receivedRewards[next].Item;
        receivedRewards.RemoveAt(next);
        return item;
    }

    /// <summary>The things of which a reward of this kind is one; none for coins, tickets and what songs have.</summary>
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
            case UNLOCK_BACKGROUND or UNLOCK_MUSIC_SONG: UnlockOfSongs(reward, received); break;
            case GET_COIN:
                PlayerDataStore.AddCoin(reward.num);
                received.Add(new(GET_COIN, reward.icon, Amount(reward)));
                break;
            case GET_ITEM:
                PlayerDataStore.GachaItemCount(reward.specialRewardId.Length > 0 ? reward.specialRewardId : reward.id).Value += reward.num;
                received.Add(new(GET_ITEM, reward.icon, Amount(reward), reward.Description));
                break;
        }

        void Unlock(CharacterResourceCollection collection)
        {
            var named = collection.Resources.FirstOrDefault(thing => string.Equals(thing.id, reward.specialRewardId, collection.Ids));
            if (named is not null && collection.IsUnlocked(named)) return;
            foreach (var thing in named is null ? collection.GetLockedUnlockables().TakeRandom(reward.num, Dice) : [named])
            {
                collection.Unlock(thing);
                received.Add(new(reward.rewardType, thing.iconSprite, description: named is null ? "" : reward.Description));
            }
        }
    }

    /// <summary>The stage or the music of a song, to be used for any other. Where only one of both is there, it stands in for the other.</summary>
    void UnlockOfSongs(RewardData reward, List<RewardReceivedItem> received)
    {
        if (!reward.IsGiven) return;
        var isStage = reward.IsStage;
        var news = TextTranslator.Translate(isStage
            ? "You are unlocked the background of song: {0}"
            : "You are unlocked the custom music of song: {0}");
        var songs = LevelController.ins.songData.listSong;
        var named = songs.Find(song => song.isSelectBackground && song.id == reward.specialRewardId);
        var locked = songs.FindAll(song => !Mark(song) && (!isStage || song.isSelectBackground));
        if (named is not null && Mark(named)) return;
        foreach (var song in named is null ? locked.TakeRandom(reward.num, Dice) : [named])
        {
            Mark(song).Value = true;
            received.Add(new(reward.rewardType, reward.icon, description: string.Format(CultureInfo.InvariantCulture, news, song.songName)));
        }

        Saved<bool> Mark(Song song) => isStage ? PlayerDataStore.IsStageUnlocked(song.id) : PlayerDataStore.IsMusicUnlocked(song.id);
    }

    static string Amount(RewardData reward) => string.Create(CultureInfo.InvariantCulture, $"x{reward.num}");
}
