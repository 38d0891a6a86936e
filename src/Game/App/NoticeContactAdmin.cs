using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Net;

namespace Hitline.Game.App;

/// <summary>Tells players in some countries whom to write to. It asks for the country each time its screen opens.</summary>
public sealed class NoticeContactAdmin : Component
{
    const int Order = 40;

    Node bg = null!;

    public static void Place(Node scene)
    {
        var canvas = scene.Canvas("contact", Order);
        var notice = canvas.Add<NoticeContactAdmin>();
        notice.bg = canvas.Notice("If something does not work in your country, please write to us.", "Close", notice.Close);
        notice.bg.Add(new BackKey { Press = notice.Close });
    }

    public void OnCountryResult(bool isKnown, string countryCode)
    {
        if (isKnown && this.Exists() && GameConfig.COUNTRY_NEED_CONTACT_ADMIN.Split(',').Contains(countryCode)) bg.Active = true;
    }

    protected override void OnStart() => GeoCountry.GetCurrentGeoCountry(OnCountryResult);

    void Close() => bg.Active = false;
}
