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
    public void The_first_start_speaks_the_computers_language(string computer, string expected)
    {
        CultureInfo.CurrentUICulture = new CultureInfo(computer);
        SettingController.SettingDefaultLanguage();
        CultureInfo.CurrentUICulture = new CultureInfo("de-DE");
        SettingController.SettingDefaultLanguage();
        Assert.Equal(expected, SettingController.CurrentLanguageCode);
    }

    [Fact]
    public void Only_wireless_outputs_begin_with_a_delay_and_a_stored_zero_is_one_of_its_own()
    {
        Assert.Equal(0, SettingController.TimeNoteDelay("bluetooth").Value);
        SettingController.IsOutputWireless = true;
        Assert.Equal((0, 400), (SettingController.TimeNoteDelay("").Value, SettingController.TimeNoteDelay("bluetooth").Value));
        SettingController.TimeNoteDelay("bluetooth").Value = 0;
        Assert.Equal(0, SettingController.TimeNoteDelay("bluetooth").Value);
    }

    [Fact]
    public void Outputs_known_to_be_wireless_are_headphones_unless_the_player_says_otherwise()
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
    public void Hiding_everything_hides_each_part_without_forgetting_it()
    {
        SettingController.IsShowHUD.Value = false;
        Assert.True(SettingController.IsShowCombo);
        Assert.False(SettingController.IsShowComboStatus);
    }

    [Fact]
    public void Texts_follow_the_language_at_once_and_fall_back_to_English()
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
    public void A_broken_table_stays_English_and_the_others_hold(string table)
    {
        Folder.Content = NewFolder();
        Folder.Content.Write("texts/broken.json", Encoding.UTF8.GetBytes(table));
        Folder.Content.Write("texts/whole.json", """{"Play": {"de": "Spielen"}}"""u8);
        SettingController.CurrentLanguage.Value = 0;
        Assert.Equal(("Score", "Spielen"), (TextTranslator.Translate("Score"), TextTranslator.Translate("Play")));
    }
}
