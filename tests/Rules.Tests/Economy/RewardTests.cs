using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Economy;

public sealed class RewardTests : FreshGame
{
    public RewardTests()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
        LevelController.ins.Load();
    }

    static List<RewardReceivedItem> Give(params string[] ids) => RewardSystem.ins.HandleReceivedRewards(ids);

    /// <summary>Continues with what is on the disk while the game still runs, as after a crash.</summary>
    void Crash()
    {
        var copy = NewFolder();
        File.Copy(Folder.Data.PathOf("preferences.txt")!, copy.PathOf("preferences.txt")!);
        Prefs.Open(copy);
    }

    [Theory]
    [InlineData("player-klatch", "UnlockCharacterklatch", 1, "portraits/klatch")]
    [InlineData("companion-mosslin", "CO-UnlockCharactermosslin", 1, "portraits/mosslin")]
    [InlineData("opponent-rio", "OP-UnlockCharacterrio", 1, "portraits/rio")]
    [InlineData("notes-signposts", "NOTE-UnlockCharacternotes-arrows", 1, "notes-arrows/head-left")]
    [InlineData("touch-sparks", "toucheffect-UnlockCharactertouch-sparks", 1, "touch-sparks/splash-icon")]
    [InlineData("combo-paper", "combotext-UnlockCharactercombo-paper", 1, "combo-paper/cool")]
    [InlineData("health-bamboo", "healthbar-UnlockCharacterhealth-bamboo", 1, "health-bamboo/health")]
    [InlineData("coins-50", "PlayerCoin", 150, "coin")]
    [InlineData("tickets-5", "gachaItem_ticket", 5, "ticket")]
    public void Rewards_survive_a_crash(string reward, string key, int value, string icon)
    {
        Assert.Equal([icon], Give(reward).Select(item => item.icon));
        Crash();
        Assert.Equal(value, Prefs.GetInt(key));
    }

    [Theory]
    [InlineData(GameConfig.ENABLE_ALL, 1, 1)]
    [InlineData(GameConfig.CUSTOM_MAP_ENABLE, 2, 0)]
    [InlineData(GameConfig.CUSTOM_SONG_ENABLE, 0, 2)]
    [InlineData(GameConfig.DISABLE_ALL, 0, 0)]
    public void Stage_and_music_rewards_replace_each_other_if_one_of_them_is_disabled(int mode, int stages, int songs)
    {
        GameConfig.CUSTOM_MAP_OR_SONG_ENABLE = mode;
        Give("stage", "song");
        Crash();
        var all = LevelController.ins.songData.listSong;
        Assert.Equal(stages, all.Count(song => PlayerDataStore.IsStageUnlocked(song.id)));
        Assert.Equal(songs, all.Count(song => PlayerDataStore.IsMusicUnlocked(song.id)));
    }

    [Fact]
    public void Players_receive_rewards_they_lack_and_coins_once_they_own_everything()
    {
        var stages = LevelController.ins.songData.listSong.FindAll(song => song.isSelectBackground);
        foreach (var _ in stages) Assert.Single(Give("stage"));
        Assert.All(stages, song => Assert.True(PlayerDataStore.IsStageUnlocked(song.id)));
        Assert.Equal(["touch-sparks/splash-icon"], Give("stage", "touch-sparks").Select(item => item.icon));
        Assert.Equal(["x20"], Give("stage", "touch-sparks").Select(item => item.amountText));
        Assert.Empty(Give()); // as for a new mode
        Assert.Equal(["touch-bubbles"],
            SelectedCosmetics.Instance.touchEffects.GetLockedUnlockables().Select(effect => effect.id));
    }

    [Fact]
    public void A_reward_with_a_negative_amount_takes_no_coins()
    {
        RewardSystem.ins.Find("coins-20")!.num = -2000;
        Assert.Equal(["x10"], Give("coins-20", "coins-10").Select(item => item.amountText));
        Assert.Equal(110, PlayerDataStore.GetCoin());
    }

    [Fact]
    public void A_failed_payment_changes_no_coins_and_gives_no_reward()
    {
        Assert.Throws<InvalidOperationException>(() => RewardSystem.ins.HandleReceivedRewards(["coins-10"], () =>
        {
            PlayerDataStore.SubtractCoin(30);
            throw new InvalidOperationException();
        }));
        Crash();
        Assert.Equal(100, PlayerDataStore.GetCoin());
    }

    [Fact]
    public void Announcements_appear_one_by_one_and_after_their_delay()
    {
        var now = 0.0;
        Clock.RealTime = () => now;
        RewardSystem.ins.Announce(Give("coins-10"), delay: 4);
        RewardSystem.ins.Announce(Give("coins-20", "coins-50"));
        Assert.Equal(["x20", "x50", null], Enumerable.Range(0, 3).Select(_ => RewardSystem.ins.TakeNext()?.amountText));
        now = 4;
        Assert.Equal("x10", RewardSystem.ins.TakeNext()!.amountText);
        Assert.False(RewardSystem.ins.HasNews);
    }
}
