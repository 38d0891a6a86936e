using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Ads;

/// <summary>What the game advertises itself with. Both texts are English and shown in the player's language.</summary>
public sealed class HouseAdvert
{
    /// <summary>Its name on the page "adverts" of the drawn art.</summary>
    public string picture = "";
    public string title = "";
    public string text = "";

    public void ShowIn(Image image, Label titleLabel, Label textLabel)
    {
        image.Sprite = Atlas.Get("adverts")[picture];
        titleLabel.ShowTranslated(title, Look.Title);
        textLabel.ShowTranslated(text);
    }
}

/// <summary>The file that lists them.</summary>
public sealed class HouseAdvertList
{
    public const string File = "HouseAdverts.json";

    public HouseAdvert[] adverts = [];
}
