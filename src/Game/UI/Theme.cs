using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>The colours, typefaces and pictures that every screen shares.</summary>
public static class Theme
{
    /// <summary>Text on light backgrounds, pupils.</summary>
    public static readonly Color Ink = Color.Hex("#12182B");
    /// <summary>Hard shadows, dark pills, bottom bars.</summary>
    public static readonly Color Deep = Color.Hex("#06111D");
    /// <summary>Water, backgrounds of screens.</summary>
    public static readonly Color River = Color.Hex("#0C2238");
    /// <summary>Buttons on scenery, locked cells.</summary>
    public static readonly Color Dusk = Color.Hex("#1B3F63");
    /// <summary>Paper edges, panels, text on dark backgrounds.</summary>
    public static readonly Color Cream = Color.Hex("#FFF3DC");
    /// <summary>Wells and buttons on cream.</summary>
    public static readonly Color Sand = Color.Hex("#EBD7AE");
    /// <summary>The main action of a screen, coins, victory.</summary>
    public static readonly Color Brass = Color.Hex("#FFC23D");
    /// <summary>Brass as text on cream.</summary>
    public static readonly Color Amber = Color.Hex("#8A5A0B");
    /// <summary>News, danger.</summary>
    public static readonly Color Coral = Color.Hex("#FF6A45");
    /// <summary>Secondary text on cream.</summary>
    public static readonly Color Muted = Color.Hex("#5B5466");
    /// <summary>Secondary text on dusk.</summary>
    public static readonly Color Mist = Color.Hex("#BCD3E2");
    /// <summary>Things that are done or in use.</summary>
    public static readonly Color Leaf = Color.Hex("#167A4E");

    const string Japanese = "fonts/NotoSansCJK-JP.otf", Chinese = "fonts/NotoSansCJK-TC.otf";

    /// <summary>For titles, scores and main buttons, in sizes of 34 and above.</summary>
    public static Font Title => field ??= new("fonts/DelaGothicOne.ttf", "fonts/Nunito-Black.ttf", Japanese, Chinese);

    /// <summary>For all other text.</summary>
    public static Font Text => field ??= new("fonts/Nunito-ExtraBold.ttf", Japanese, Chinese);

    // Some characters look different in Chinese and Japanese.
    static Font ChineseTitle => field ??= new("fonts/Nunito-Black.ttf", Chinese, Japanese);
    static Font ChineseText => field ??= new("fonts/Nunito-ExtraBold.ttf", Chinese, Japanese);

    /// <summary>Returns the typeface to use instead of this one for the player's language.</summary>
    public static Font ForLanguage(Font font)
    {
        if (SettingController.CurrentLanguageCode != "zh-CN") return font;
        if (font == Title) return ChineseTitle;
        return font == Text ? ChineseText : font;
    }

    /// <summary>Returns a picture of the interface: a stretchable part or an icon.</summary>
    public static Sprite Picture(string name) => Atlas.Get("ui")[name];
}
