using Hitline.Base;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Ads;

public sealed class AdsManagerTests : FreshGame
{
    readonly List<string> heard = [];
    double now = 1000;

    public AdsManagerTests()
    {
        Clock.RealTime = () => now;
        Clock.LocalTime = () => new DateTime(2030, 1, 1).AddSeconds(now);
    }

    [Fact]
    public void Adverts_between_screens_keep_their_distance()
    {
        var adverts = TestAdverts.Start();
        Assert.False(Break(isMain: true)); // the game has just started
        now += 5;
        Assert.False(Break(isMain: false));
        Assert.True(Break(isMain: true));
        Assert.Equal("free free shown", Heard());
        adverts.End(AdvertEnd.Skipped);
        Assert.Equal("closed", Heard());

        now += 4;
        Assert.False(Break(isMain: true));
        now += 1;
        Assert.True(Break(isMain: true));
        adverts.End(AdvertEnd.Failed); // the player can go on all the same
        Assert.Equal("free shown closed", Heard());
        now += 59;
        Assert.False(Break(isMain: false));
        now += 1;
        Assert.True(Break(isMain: false));
    }

    [Theory]
    [InlineData(5, 0, 10, true)]
    [InlineData(4, 0, 10, false)] // a new player
    [InlineData(5, 1, 10, false)] // has paid to remove ads
    [InlineData(5, 0, 9, false)] // too soon after another ad
    [InlineData(5, 0, 4 * 3600, false)] // the ad is too old
    public void Who_comes_back_is_greeted_once_by_an_advert(int launches, int removed, double seconds, bool isGreeted)
    {
        var adverts = TestAdverts.Start();
        PlayerDataStore.GameLaunchCount.Value = launches;
        GameConfig.ADVERTS_REMOVED = removed;
        AdsManager.AppOpen_LoadAds(() => { });
        now += seconds;
        AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: true);
        Assert.Equal(isGreeted ? [AdvertKind.AppOpen] : [], adverts.Shown);
        if (!isGreeted) return;
        adverts.End(AdvertEnd.Skipped);
        AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: false);
        Assert.Single(adverts.Shown);
    }

    [Fact]
    public void An_advert_for_a_reward_leaves_the_player_alone_for_a_while()
    {
        var adverts = TestAdverts.Start();
        now += 100;
        Reward();
        Assert.False(Break(isMain: true)); // only one ad at a time
        adverts.End(AdvertEnd.Skipped);
        Assert.False(Break(isMain: true));
        now += 5;
        Assert.True(Break(isMain: false));
    }

    [Fact]
    public void What_follows_an_advert_waits_also_for_one_that_was_there_already()
    {
        var adverts = TestAdverts.Start();
        Reward();
        AdsManager.GoOnAfterAdvert(isMain: true, () => heard.Add("song"));
        Assert.Equal("", Heard());
        adverts.End(AdvertEnd.Earned);
        Assert.Equal("reward song", Heard());
    }

    [Theory]
    [InlineData(AdvertEnd.Earned, "reward")]
    [InlineData(AdvertEnd.Skipped, "skip")]
    [InlineData(AdvertEnd.Failed, "skip")]
    [InlineData(AdvertEnd.Earned, "reward", AdvertKind.Rewarded)]
    [InlineData(AdvertEnd.Skipped, "skip", AdvertKind.Rewarded)]
    [InlineData(AdvertEnd.Failed, "fail", AdvertKind.Rewarded)]
    // An ordinary interstitial gives the reward once it is closed
    [InlineData(AdvertEnd.Skipped, "reward", AdvertKind.Rewarded, AdvertKind.RewardedInterstitial)]
    [InlineData(AdvertEnd.Failed, "fail", AdvertKind.Rewarded, AdvertKind.RewardedInterstitial)]
    [InlineData(null, "fail", AdvertKind.Rewarded, AdvertKind.RewardedInterstitial, AdvertKind.Interstitial)]
    public void A_reward_is_answered_once_by_whichever_advert_there_is(AdvertEnd? end, string answer, params AdvertKind[] missing)
    {
        var adverts = TestAdverts.Start(missing);
        Reward();
        Assert.Equal(end is null ? answer : "", Heard());
        if (end is null) return;
        adverts.End(end.Value);
        Assert.Equal(answer, Heard());
    }

    [Fact]
    public void A_kind_that_was_missing_once_is_asked_for_again()
    {
        var adverts = TestAdverts.Start(AdvertKind.Rewarded);
        adverts.Missing.Clear();
        for (var i = 0; i < 2; i++)
        {
            Reward();
            adverts.End(AdvertEnd.Earned);
        }
        Assert.Equal([AdvertKind.RewardedInterstitial, AdvertKind.Rewarded], adverts.Shown);
    }

    [Fact]
    public void Who_asks_for_the_next_advert_from_an_answer_hears_of_that_one_too()
    {
        var adverts = TestAdverts.Start();
        AdsManager.ShowRewardedAd(Reward);
        adverts.End(AdvertEnd.Earned);
        adverts.End(AdvertEnd.Earned);
        Assert.Equal("reward", Heard());

        now += 5;
        AdsManager.ShowAdsAndLoading(true, null, () =>
        {
            now += 5;
            Break(isMain: true);
        });
        adverts.End(AdvertEnd.Skipped);
        adverts.End(AdvertEnd.Skipped);
        Assert.Equal("shown closed", Heard());
    }

    [Fact]
    public void Who_has_no_adverts_sees_only_those_that_earn_something()
    {
        var adverts = TestAdverts.Start();
        Assert.True(adverts.HasBanner);
        AdsManager.RemoveAdsSuccess();
        now += 100;
        Assert.False(Break(isMain: true));
        Reward();
        adverts.End(AdvertEnd.Earned);
        Assert.Equal((false, 0), (adverts.HasBanner, AdsManager.BannerHeight));

        now += 3600;
        adverts.Loaded.Clear();
        AdsManager.Resume();
        Assert.Equal([AdvertKind.Rewarded, AdvertKind.RewardedInterstitial], adverts.Loaded);
    }

    [Fact]
    public void Old_adverts_are_not_shown_but_replaced()
    {
        var adverts = TestAdverts.Start();
        now += 3599;
        Assert.True(AdsManager.IsRewardedInterstitialAdReady());
        now += 1;
        Assert.False(AdsManager.IsRewardedInterstitialAdReady());
        Assert.True(AdsManager.IsRewardedInterstitialAdReady());
        Assert.False(Break(isMain: true));
        Assert.True(Break(isMain: true));
    }

    [Theory]
    [InlineData(0, 19, false)]
    [InlineData(0, 20, true)]
    [InlineData(1, 0, true)]
    public void The_banner_stays_in_runs_only_for_some(int inGame, int songsPlayed, bool stays)
    {
        var adverts = TestAdverts.Start();
        (GameConfig.IS_SHOW_BANNER_IN_GAME, GameConfig.NUM_LEVEL_SHOW_BANNER_IN_GAME) = (inGame, 20);
        PlayerDataStore.SongPlayCount.Value = songsPlayed;
        AdsManager.hideBannerView(force: false);
        Assert.Equal((stays, stays ? 168 : 0), (adverts.HasBanner, AdsManager.BannerHeight));
    }

    bool Break(bool isMain)
    {
        var shown = false;
        AdsManager.ShowAdsAndLoading(isMain, isShown =>
        {
            shown = isShown;
            heard.Add(isShown ? "shown" : "free");
        }, () => heard.Add("closed"));
        return shown;
    }

    void Reward() => AdsManager.ShowRewardedAd(() => heard.Add("reward"), () => heard.Add("fail"), () => heard.Add("skip"));

    string Heard()
    {
        var all = string.Join(' ', heard);
        heard.Clear();
        return all;
    }
}
