using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>Shows a fixed caption in the player's language; the English text of the label is the key.</summary>
public class TextTranslatorUI : Component
{
    string originText = "";
    Font? originFont;

    public Label? textUI;

    /// <summary>Translates the text anew. Called after a change of language.</summary>
    public virtual void OnUpdateTextLandguage() => Translate();

    protected override void OnCreate()
    {
        if (textUI is null) return;
        (originText, originFont) = (textUI.Text, textUI.Font);
        Translate(); // so that no frame shows the English text
    }

    protected override void OnStart() => OnUpdateTextLandguage();

    void Translate()
    {
        if (originFont is null || GameConfig.SETTING_LANGUAGE_ENABLE < 1 || textUI is null) return;
        var text = TextTranslator.Translate(originText);
        if (text.Length > 0) textUI.Text = text;
        textUI.Font = Look.ForLanguage(originFont);
    }
}
