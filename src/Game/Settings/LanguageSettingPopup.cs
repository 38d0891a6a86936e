using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Game.Settings;

/// <summary>Lists all languages by their own names. The screen changes to the chosen one when the popup closes.</summary>
public sealed class LanguageSettingPopup : Component
{
    readonly List<TabHeader> languageTabs = [];
    SettingPanel settings = null!;

    public static Node Build(Node canvas, SettingPanel settings)
    {
        var popup = canvas.Box("languages").Stretch();
        var component = popup.Add(new LanguageSettingPopup { settings = settings });
        popup.Add(new BackKey { Press = Close });
        popup.Plate("outside", "", Theme.River.Fade(0.8f)).Stretch().CloseOnTouch(Close);
        var (width, height) = Screen.Landscape ? (1600, 660) : (Kit.PanelWidth, 1100);
        var panel = popup.Plate("panel", "panel", blocks: true).Sized(width, height).Center();
        panel.Caption("Language", TextSize.Huge, font: Theme.Title).Node.Sized(640, 90).TopLeft(52, 44);
        panel.IconButton("close", "sand", 88, Close).Node.TopRight(36, 36);
        var tabs = panel.Box("tabs").TopBar(0, down: 170, margin: 42)
            .Column(gap: 16, cells: Screen.Landscape ? 4 : 2, cellGap: 20);
        tabs.Add<TabController>();
        for (var i = 0; i < GameConfig.LANGUAGES_NAME.Length; i++) component.AddTab(tabs, i);
        popup.Active = false;
        return popup;

        void Close() => popup.Active = false;
    }

    public void OnSelectLanguage(string code) => SettingController.SetLanguage(code);

    protected override void OnShow()
    {
        for (var i = 0; i < languageTabs.Count; i++) languageTabs[i].setActive(i == SettingController.CurrentLanguage);
    }

    protected override void OnHide()
    {
        if (!Scenes.IsUnloading && settings.Exists()) settings.OnUpdateLanguageText();
    }

    void AddTab(Node tabs, int language)
    {
        var code = GameConfig.LANGUAGES_CODE[language];
        var header = tabs.Box(code).Tall(130).MakeTab(
            tab => tab.Text("name", TextSize.Medium, align: Align.Center), () => OnSelectLanguage(code));
        header.text!.Text = GameConfig.LANGUAGES_NAME[language];
        languageTabs.Add(header);
    }
}
