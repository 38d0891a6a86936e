using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Settings;

/// <summary>Translates the English texts of the game into the player's language, if there is a translation.</summary>
public sealed class TextTranslator
{
    /// <summary>Folder of the translation tables.</summary>
    const string Texts = "texts";

    static TextTranslator? instance;

    /// <summary>Created on first use.</summary>
    public static TextTranslator Instance => instance ??= new();

    public static void Reset() => instance = null;

    /// <summary>Translations by English text, then by language code.</summary>
    readonly Dictionary<string, Dictionary<string, string>> translations = [];

    TextTranslator()
    {
        foreach (var file in Folder.Content.List(Texts, ".json")) Read(file);
        if (translations.Count == 0) Log.Error($"There are no texts in {Texts}; the game is shown in English");
    }

    /// <summary>Adds the texts of a table, which covers one subject.</summary>
    void Read(string file)
    {
        try
        {
            var data = Folder.Content.Read(file) ?? throw new FormatException("it can't be read");
            foreach (var (text, languages) in Json.Parse(data).Members)
            {
                var byLanguage = languages.Members
                    .DistinctBy(language => language.Name)
                    .ToDictionary(language => language.Name, language => language.Value.Text);
                if (!translations.TryAdd(text, byLanguage))
                    Log.Error($"{file}: '{text}' is defined more than once, here or in another file");
            }
        }
        catch (FormatException error)
        {
            Log.Error($"{file} can't be read, and its texts stay English: {error.Message}");
        }
    }

    public IReadOnlyDictionary<string, Dictionary<string, string>> All => translations;

    /// <summary>Returns a text in the player's language.</summary>
    public static string Translate(string english) => Instance.GetCurrentLanguageTextByContentDefault(english);

    /// <param name="text">The English text, placeholders included, or a symbol like "TRY_WEEK".</param>
    public string GetCurrentLanguageTextByContentDefault(string text)
    {
        if (GameConfig.SETTING_LANGUAGE_ENABLE == 0) return text;
        var code = SettingController.CurrentLanguageCode;
        var languages = translations.GetValueOrDefault(text);
        if (languages?.GetValueOrDefault(code) is { Length: > 0 } translation) return translation;
        Log.DebugOnce($"There is no translation of '{text}' into {code}");
        return languages?.GetValueOrDefault("en") is { Length: > 0 } english ? english : text;
    }
}
