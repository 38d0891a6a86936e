using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Net;

namespace Hitline.Game.Support;

/// <summary>Ways to contact the developers: two forms, and links to the pages in the settings.</summary>
public sealed class CustomerSupportController : Component
{
    const float ButtonHeight = 116, FadeSeconds = 0.5f;

    /// <summary>Seconds for which the forms wait for an address that the server may know, before they open without it.</summary>
    const double MaxWaitSeconds = 1;

    SubmitFeedbackUI submitFeedbackUI = null!;
    SubmitEmailUI submitEmailUI = null!;
    GetUserInformationResponse? userInformation;
    bool userInformationLoaded, isOpening;

    static (string Caption, string Page)[] Pages =>
    [
        ("Community chat", GameConfig.DISCORD_URL), ("Community page", GameConfig.FACEBOOK_URL),
        ("Short videos", GameConfig.TIKTOK_URL), ("Video channel", GameConfig.YOUTUBE_URL),
        ("Rate the game", GameConfig.GAME_URL), ("Privacy policy", GameConfig.PRIVACY_POLICY_URL),
    ];

    /// <summary>Whether there is a server for the forms, or a page to link to.</summary>
    public static bool IsAvailable => ApiRequestRunner.HasServer || Array.Exists(Pages, page => Links.IsWebPage(page.Page));

    /// <summary>Adds the panel to a scene, hidden at first.</summary>
    /// <returns>The action that opens the panel.</returns>
    public static Action Build(Node scene)
    {
        var support = new CustomerSupportController();
        var (cover, panel) = scene.Cover("support", PanelOrders.Support, support.Hide);
        panel.Center(0, 60).Column(gap: 28, padding: new(24, 48, 48, 48)).Title("Support", support.Hide);
        if (ApiRequestRunner.HasServer)
        {
            panel.Button("Feedback", "main", TextSize.ExtraLarge, support.ShowFeedbackScreen, "edit")
                .Node.Tall(Kit.MainButtonHeight).Add<ButtonSound>();
            panel.Button("Stay in touch", "sand", TextSize.Large, support.ShowSubmitEmailScreen)
                .Node.Tall(ButtonHeight).Add<ButtonSound>();
        }
        var pages = panel.Box("pages").Column(gap: 20, cells: 2, cellGap: 20);
        foreach (var (caption, page) in Pages)
        {
            if (!Links.IsWebPage(page)) continue;
            pages.Button(caption, "sand", TextSize.Medium, () => Links.Open(page)).Node.Tall(ButtonHeight).Add<ButtonSound>();
        }
        pages.Active = pages.Children.Count > 0;
        BannerView.BuildBar(panel, BannerAds.Support);
        support.submitFeedbackUI = SubmitFeedbackUI.Build(scene);
        support.submitEmailUI = SubmitEmailUI.Build(scene);
        cover.Add(support);
        return support.Show;
    }

    public void ShowFeedbackScreen() => Open(submitFeedbackUI);

    public void ShowSubmitEmailScreen() => Open(submitEmailUI);

    void Show() => Node.Active = true;

    void Hide() => Node.Active = false;

    // Requested once per scene, as the data on the server doesn't change by itself
    protected override void OnStart() => SupporterClient.GetUserInformation(
        response =>
        {
            userInformation = response;
            userInformationLoaded = true;
        },
        () => userInformationLoaded = true);

    void Open(SupportForm form)
    {
        if (!isOpening) Run(OpenAfterResponse(form));
    }

    IEnumerator OpenAfterResponse(SupportForm form)
    {
        isOpening = true;
        if (!userInformationLoaded && ApiRequestRunner.HasServer)
        {
            AlphaLoading.Instance.StartLoading(FadeSeconds);
            var until = Clock.Seconds + MaxWaitSeconds;
            while (!userInformationLoaded && Clock.Seconds < until) yield return null;
            AlphaLoading.EndLoading(FadeSeconds);
        }
        isOpening = false;
        form.Show(userInformation);
    }
}
