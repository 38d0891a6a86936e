using System.Globalization;
using System.Text;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Rules.Tests.Settings;

public sealed class SettingTests : FreshGame
{
    readonly CultureInfo culture = CultureInfo.CurrentUICulture;

    public override void Dispose()
    {
        CultureInfo.CurrentUICulture = culture;
        base.Dispose();
    }

    [Theory]
    [InlineData("ja-JP", "ja")]
    [InlineData("zh-CN", "zh-CN")]
    [InlineData("pt-BR", "pt")]
    [InlineData("fi-FI", "en")]
    public void The_first_start_uses_the_language_of_the_system_or_English(string computer, string expected)
    {
        CultureInfo.CurrentUICulture = new CultureInfo(computer);
        SettingController.SettingDefaultLanguage();
        CultureInfo.CurrentUICulture = new CultureInfo("de-DE");
        SettingController.SettingDefaultLanguage();
        Assert.Equal(expected, SettingController.CurrentLanguageCode);
    }

    [Fact]
    public void Only_wireless_outputs_have_a_default_delay_and_a_stored_zero_replaces_it()
    {
        Assert.Equal(0, SettingController.TimeNoteDelay("bluetooth").Value);
        SettingController.IsOutputWireless = true;
        Assert.Equal((0, 400), (SettingController.TimeNoteDelay("").Value, SettingController.TimeNoteDelay("bluetooth").Value));
        SettingController.TimeNoteDelay("bluetooth").Value = 0;
        Assert.Equal(0, SettingController.TimeNoteDelay("bluetooth").Value);
    }

    [Fact]
    public void Wireless_outputs_count_as_headphones_unless_the_player_chooses_otherwise()
    {
        SettingController.IsOutputWireless = true;
        Assert.Equal(SettingController.Headphones, SettingController.CurrentAudioOutputDeviceSelected);
        SettingController.IsOutputWireless = false;
        Assert.Equal("", SettingController.CurrentAudioOutputDeviceSelected);
        SettingController.CurrentAudioOutputDeviceSelected = SettingController.Headphones;
        SettingController.IsOutputWireless = true;
        SettingController.CurrentAudioOutputDeviceSelected = "";
        Assert.Equal("", SettingController.CurrentAudioOutputDeviceSelected);
        SettingController.IsOutputWireless = false;
        Assert.Equal(SettingController.Headphones, SettingController.CurrentAudioOutputDeviceSelected);
    }

    [Fact]
    public void Hiding_the_HUD_keeps_the_settings_of_its_parts()
    {
        SettingController.IsShowHUD.Value = false;
        Assert.True(SettingController.IsShowCombo);
        Assert.False(SettingController.IsShowComboStatus);
    }

    [Fact]
    public void Texts_follow_a_change_of_language_at_once_and_fall_back_to_English()
    {
        var translator = TextTranslator.Instance;
        SettingController.CurrentLanguage.Value = 0;
        Assert.Equal("Lade Songs", translator.GetCurrentLanguageTextByContentDefault("Loading Song Data"));
        SettingController.CurrentLanguage.Value = 99;
        Assert.Equal("Loading songs…", translator.GetCurrentLanguageTextByContentDefault("Loading Song Data"));
        Assert.Equal("no such text", translator.GetCurrentLanguageTextByContentDefault("no such text"));
        SettingController.CurrentLanguage.Value = 0;
        GameConfig.LANGUAGES_CODE = ["xx"]; // a language without texts
        Assert.Equal("Loading songs…", translator.GetCurrentLanguageTextByContentDefault("Loading Song Data"));
        GameConfig.SETTING_LANGUAGE_ENABLE = 0;
        Assert.Equal("Loading Song Data", translator.GetCurrentLanguageTextByContentDefault("Loading Song Data"));
    }

    [Theory]
    [InlineData("{ \"Score\": { \"en\": ")]
    [InlineData("[]")]
    [InlineData("{ \"Score\": 5 }")]
    public void A_broken_translation_file_does_not_affect_the_others(string table)
    {
        Folder.Content = NewFolder();
        Folder.Content.Write("texts/broken.json", Encoding.UTF8.GetBytes(table));
        Folder.Content.Write("texts/whole.json", """{"Play": {"de": "Spielen"}}"""u8);
        SettingController.CurrentLanguage.Value = 0;
        Assert.Equal(("Score", "Spielen"), (TextTranslator.Translate("Score"), TextTranslator.Translate("Play")));
    }
}
