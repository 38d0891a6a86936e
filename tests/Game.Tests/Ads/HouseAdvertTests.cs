using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Play;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class HouseAdvertTests : RunTest
{
    readonly List<string> heard = [];

    static AdvertPage Page => Scenes.Survivors.Find<AdvertPage>(withHidden: true)!;

    void Ask()
    {
        AdsManager.ShowRewardedInterstitialAd(() => heard.Add("earned"), () => heard.Add("failed"), () => heard.Add("skipped"));
        Run();
    }

    [Theory]
    [InlineData(AdvertOutcome.earned, "earned")]
    [InlineData(AdvertOutcome.skipped, "skipped")]
    [InlineData(AdvertOutcome.unavailable, "failed")]
    [InlineData(AdvertOutcome.fails, "failed")]
    public void Settings_decide_how_adverts_end(AdvertOutcome outcome, string answer)
    {
        GameConfig.ADVERT_REWARDED_INTERSTITIAL = outcome;
        AdsManager.Init();
        Run();
        Ask();
        Run(10);
        Assert.Equal((answer, false), (Assert.Single(heard), Page.IsActive));
    }

    [Theory]
    [InlineData(1, "Skip", "skipped")]
    [InlineData(8.1, "Continue", "earned")]
    public void The_player_watches_to_the_end_or_leaves(double seconds, string button, string answer)
    {
        Ask();
        Run(seconds);
        Assert.Empty(heard);
        Tap(Page.Node.Child(button)!);
        Assert.Equal((answer, false), (Assert.Single(heard), Page.IsActive));
    }

    [Fact]
    public void Every_advert_has_its_picture()
    {
        var adverts = Base.ContentFile.Read<HouseAdvertList>(HouseAdvertList.File)!.adverts;
        Assert.NotEmpty(adverts);
        Assert.All(adverts, advert => Assert.True(Atlas.Get("adverts").Has(advert.picture)));
    }

    [Fact]
    public void A_low_hit_line_makes_way_for_the_banner()
    {
        GameConfig.ADVERTS_REMOVED = 0;
        SettingController.TapAreaPositionSetting.Value = 0;
        Play();
        Assert.Equal((-4.5f, 10f), (Game.Layout.LineY, BannerArea.ins!.Node.MakeArea().Height));
        PlayerDataStore.SongPlayCount.Value = GameConfig.NUM_LEVEL_SHOW_BANNER_IN_GAME; // now it stays in runs
        AdsManager.showBannerView();
        Run(0.1);
        Assert.Equal(-3 + 168 / 192f, Game.Layout.LineY, 4);
        Assert.Equal((178f, 168f), (BannerArea.ins!.Node.MakeArea().Height, Scenes.Survivors.Find<AdvertStrip>()!.Node.MakeArea().Height));
    }
}
