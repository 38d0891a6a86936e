using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>Shows a text in the player's language, also after a change of language. The key is the English text.</summary>
public class TextTranslatorUI : Component
{
    string originText = "";
    Font? originFont;
    Func<string, string>? finish;

    public Label? textUI;

    /// <summary>Makes a label show another text from now on.</summary>
    /// <param name="finish">Completes the translation, for example by inserting numbers.</param>
    public static void Show(Label label, string english, Font font, Func<string, string>? finish)
    {
        var caption = label.Get<TextTranslatorUI>() ?? label.Node.Add(new TextTranslatorUI { textUI = label });
        caption.originText = english;
        caption.originFont = font;
        caption.finish = finish;
        label.Text = caption.Translation;
        label.Font = Theme.ForLanguage(font);
    }

    string Translation
    {
        get
        {
            var text = TextTranslator.Translate(originText);
            return finish is null ? text : finish(text);
        }
    }

    /// <summary>Translates the text again. Called after a change of language.</summary>
    public virtual void OnUpdateTextLandguage() => Translate();

    protected override void OnCreate()
    {
        if (textUI is null || originFont is not null) return;
        (originText, originFont) = (textUI.Text, textUI.Font);
        Translate(); // so that no frame shows the English text
    }

    protected override void OnStart() => OnUpdateTextLandguage();

    void Translate()
    {
        if (originFont is null || GameConfig.SETTING_LANGUAGE_ENABLE < 1 || textUI is null) return;
        var text = Translation;
        if (text.Length > 0) textUI.Text = text;
        textUI.Font = Theme.ForLanguage(originFont);
    }
}
