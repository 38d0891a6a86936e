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
    public void Interstitial_ads_keep_a_minimum_interval()
    {
        var ads = TestAds.Start();
        Assert.False(Break(isMain: true)); // the game has just started
        now += 5;
        Assert.False(Break(isMain: false));
        Assert.True(Break(isMain: true));
        Assert.Equal("free free shown", Heard());
        ads.End(AdEnd.Skipped);
        Assert.Equal("closed", Heard());

        now += 4;
        Assert.False(Break(isMain: true));
        now += 1;
        Assert.True(Break(isMain: true));
        ads.End(AdEnd.Failed); // the player can go on all the same
        Assert.Equal("free shown closed", Heard());
        now += 59;
        Assert.False(Break(isMain: false));
        now += 1;
        Assert.True(Break(isMain: false));
    }

    [Theory]
    [InlineData(5, 0, 10, true)]
    [InlineData(4, 0, 10, false)] // a newcomer
    [InlineData(5, 1, 10, false)] // one who has paid
    [InlineData(5, 0, 9, false)] // too soon after another ad
    [InlineData(5, 0, 4 * 3600, false)] // too old
    public void Returning_players_see_one_app_open_ad(int launches, int removed, double seconds, bool isGreeted)
    {
        var ads = TestAds.Start();
        PlayerDataStore.GameLaunchCount.Value = launches;
        GameConfig.ADVERTS_REMOVED = removed;
        AdsManager.AppOpen_LoadAds(() => { });
        now += seconds;
        AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: true);
        Assert.Equal(isGreeted ? [AdKind.AppOpen] : [], ads.Shown);
        if (!isGreeted) return;
        ads.End(AdEnd.Skipped);
        AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: false);
        Assert.Single(ads.Shown);
    }

    [Fact]
    public void No_interstitial_ad_is_shown_shortly_after_a_rewarded_ad()
    {
        var ads = TestAds.Start();
        now += 100;
        Reward();
        Assert.False(Break(isMain: true)); // only one ad at a time
        ads.End(AdEnd.Skipped);
        Assert.False(Break(isMain: true));
        now += 5;
        Assert.True(Break(isMain: false));
    }

    [Fact]
    public void Continuing_after_an_ad_also_waits_for_an_ad_that_is_already_open()
    {
        var ads = TestAds.Start();
        Reward();
        AdsManager.ContinueAfterAd(isMain: true, () => heard.Add("song"));
        Assert.Equal("", Heard());
        ads.End(AdEnd.Earned);
        Assert.Equal("reward song", Heard());
    }

    [Theory]
    [InlineData(AdEnd.Earned, "reward")]
    [InlineData(AdEnd.Skipped, "skip")]
    [InlineData(AdEnd.Failed, "skip")]
    [InlineData(AdEnd.Earned, "reward", AdKind.Rewarded)]
    [InlineData(AdEnd.Skipped, "skip", AdKind.Rewarded)]
    [InlineData(AdEnd.Failed, "fail", AdKind.Rewarded)]
    // An ordinary interstitial gives the reward once it is closed
    [InlineData(AdEnd.Skipped, "reward", AdKind.Rewarded, AdKind.RewardedInterstitial)]
    [InlineData(AdEnd.Failed, "fail", AdKind.Rewarded, AdKind.RewardedInterstitial)]
    [InlineData(null, "fail", AdKind.Rewarded, AdKind.RewardedInterstitial, AdKind.Interstitial)]
    public void Each_request_for_a_rewarded_ad_gets_exactly_one_callback(AdEnd? end, string callback, params AdKind[] missing)
    {
        var ads = TestAds.Start(missing);
        Reward();
        Assert.Equal(end is null ? callback : "", Heard());
        if (end is null) return;
        ads.End(end.Value);
        Assert.Equal(callback, Heard());
    }

    [Fact]
    public void A_kind_of_ad_that_was_unavailable_is_requested_again()
    {
        var ads = TestAds.Start(AdKind.Rewarded);
        ads.Missing.Clear();
        for (var i = 0; i < 2; i++)
        {
            Reward();
            ads.End(AdEnd.Earned);
        }
        Assert.Equal([AdKind.RewardedInterstitial, AdKind.Rewarded], ads.Shown);
    }

    [Fact]
    public void An_ad_requested_in_the_callback_of_another_ad_also_reports_its_result()
    {
        var ads = TestAds.Start();
        AdsManager.ShowRewardedAd(Reward);
        ads.End(AdEnd.Earned);
        ads.End(AdEnd.Earned);
        Assert.Equal("reward", Heard());

        now += 5;
        AdsManager.ShowAdsAndLoading(true, null, () =>
        {
            now += 5;
            Break(isMain: true);
        });
        ads.End(AdEnd.Skipped);
        ads.End(AdEnd.Skipped);
        Assert.Equal("shown closed", Heard());
    }

    [Fact]
    public void Players_who_removed_ads_see_only_rewarded_ads()
    {
        var ads = TestAds.Start();
        Assert.True(ads.HasBanner);
        AdsManager.RemoveAdsSuccess();
        now += 100;
        Assert.False(Break(isMain: true));
        Reward();
        ads.End(AdEnd.Earned);
        Assert.Equal((false, 0), (ads.HasBanner, AdsManager.BannerHeight));

        now += 3600;
        ads.Loaded.Clear();
        AdsManager.Resume();
        Assert.Equal([AdKind.Rewarded, AdKind.RewardedInterstitial], ads.Loaded);
    }

    [Fact]
    public void Expired_ads_are_reloaded_instead_of_shown()
    {
        var ads = TestAds.Start();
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
    public void The_banner_stays_during_runs_only_if_enabled_or_after_enough_songs(int inGame, int songsPlayed, bool stays)
    {
        var ads = TestAds.Start();
        (GameConfig.IS_SHOW_BANNER_IN_GAME, GameConfig.NUM_LEVEL_SHOW_BANNER_IN_GAME) = (inGame, 20);
        PlayerDataStore.SongPlayCount.Value = songsPlayed;
        AdsManager.hideBannerView(force: false);
        Assert.Equal((stays, stays ? 168 : 0), (ads.HasBanner, AdsManager.BannerHeight));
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
