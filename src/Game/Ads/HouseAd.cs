using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Ads;

/// <summary>An ad for the game itself. Both texts are in English and are translated when they are shown.</summary>
public sealed class HouseAd
{
    /// <summary>Name of the sprite in the atlas "adverts".</summary>
    public string picture = "";
    public string title = "";
    public string text = "";

    public void ShowIn(Image image, Label titleLabel, Label textLabel)
    {
        image.Sprite = Atlas.Get("adverts")[picture];
        titleLabel.ShowTranslated(title, Theme.Title);
        textLabel.ShowTranslated(text);
    }
}

/// <summary>Format of the file that lists the house ads.</summary>
public sealed class HouseAdList
{
    public const string File = "HouseAdverts.json";

    public HouseAd[] adverts = [];
}
