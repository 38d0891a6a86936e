using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>Shows a fixed caption in the player's language; the English text of the label is the key.</summary>
public class TextTranslatorUI : Component
{
    Font? originFont;

    public Label? textUI;

    /// <summary>For owners and subclasses; the caption does not read it.</summary>
    public string id = "";

    public string originText = "";

    protected bool isInitialized;

    public void SetId(string value) => id = value;

    public string GetId() => id;

    /// <summary>Translates the text anew. Called after a change of language.</summary>
    public virtual void OnUpdateTextLandguage() => Translate();

    protected override void OnCreate()
    {
        if (textUI is null) return;
        originText = textUI.Text;
        Initialize();
        Translate(); // so that no frame shows the English text
    }

    protected override void OnStart() => OnUpdateTextLandguage();

    protected void Initialize()
    {
        originFont = textUI!.Font;
        isInitialized = true;
    }

    void Translate()
    {
        if (!isInitialized || GameConfig.SETTING_LANGUAGE_ENABLE < 1 || textUI is null) return;
        var text = TextTranslator.Translate(originText);
        if (text.Length > 0) textUI.Text = text;
        textUI.Font = Look.ForLanguage(originFont!);
    }
}

/// <summary>For captions that a screen writes itself: the screen tells which text the label now shows.</summary>
public class InScriptTextTranslatorUI : TextTranslatorUI
{
    public void SetOriginText(string text) => originText = text;

    protected override void OnCreate() => Initialize();

    protected override void OnStart() { }
}
