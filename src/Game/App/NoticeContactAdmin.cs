using Hitline.Engine;
using Hitline.Game.Support;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Net;

namespace Hitline.Game.App;

/// <summary>
/// Invites players in certain countries to write to support. The country is looked up each time the screen opens.
/// </summary>
public sealed class NoticeContactAdmin : Component
{
    Node bg = null!, btnWrite = null!;
    SubmitFeedbackUI form = null!;

    /// <summary>Whether the notice may appear: nothing else covers the screen, and the player hasn't left it.</summary>
    public required Func<bool> CanShow { get; init; }

    /// <summary>True while the notice waits until it may appear.</summary>
    public bool IsDue { get; private set; }

    public static NoticeContactAdmin Build(Node scene, Func<bool> canShow)
    {
        var canvas = scene.Canvas("contact", PanelOrders.Contact);
        var notice = canvas.Add(new NoticeContactAdmin { CanShow = canShow });
        notice.form = SubmitFeedbackUI.Build(scene);
        (notice.bg, var panel) = canvas.PanelOver("container", notice.Close);
        panel.Column(gap: 36, padding: new(60, 60, 44, 60));
        panel.Paragraph("If something does not work in your country, please write to us.", TextSize.Large, align: Align.Center);
        var ways = panel.Box("ways").Row(gap: 24);
        ways.Button("Close", "sand", TextSize.Large, notice.Close).Node.Tall(130).Flex();
        notice.btnWrite = ways.Button("Contact Us", "main", TextSize.Large, notice.Write).Node.Tall(130).Flex();
        return notice;
    }

    public void OnCountryResult(bool isKnown, string countryCode)
    {
        if (!isKnown || !this.Exists()) return;
        if (!GameConfig.COUNTRY_NEED_CONTACT_ADMIN.Split(',').Contains(countryCode)) return;
        btnWrite.Active = ApiRequestRunner.HasServer;
        IsDue = true;
    }

    protected override void OnStart() => GeoCountry.GetCurrentGeoCountry(OnCountryResult);

    protected override void OnFrame()
    {
        if (!IsDue || !CanShow()) return;
        IsDue = false;
        bg.Active = true;
    }

    void Write()
    {
        Close();
        form.Show(null);
    }

    void Close() => bg.Active = false;
}
