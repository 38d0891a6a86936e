using System.Collections;
using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Game.Wardrobe;

// Layout of the screen: the selected item, its description, all items of the same type, and a button for the selected one.
public sealed partial class SelectCharacterViewUI
{
    const int ItemsPerRow = 5;
    const float TabsDown = 160, TabSize = 92, PageTop = WardrobePreview.Height - 30;
    const float ButtonHeight = 146, ButtonsUp = 26, GrowSeconds = 0.2f;
    /// <summary>Minimum heights of the description, in pixels: for three lines of text, and for characters with skills.</summary>
    const float WithText = 319, WithSkill = 388;

    readonly List<TabHeader> tabs = [];
    Node buttons = null!, preview = null!, details = null!, voice = null!, skills = null!, items = null!;
    Label title = null!, name = null!, description = null!, guide = null!, price = null!;
    Image voiceIcon = null!;
    ColorPicker colors = null!;
    Node use = null!, coins = null!, ad = null!, openEvent = null!;
    ScrollView list = null!;

    void AddContent(Node scene)
    {
        var canvas = scene.Canvas("wardrobe", PanelOrders.Wardrobe);
        canvas.Active = false;
        canvas.Add(new FadeTransition(canvas));
        canvas.Add(new BackKey { Press = Hide });
        canvas.Background();
        preview = canvas.Box("show point").TopBar(WardrobePreview.Height);
        preview.Add<ClipMask>();
        title = canvas.Header("", Hide).Text("title", TextSize.Huge, Theme.Cream, font: Theme.Title);
        title.Node.Sized(580, 96).TopLeft(Kit.TitleLeft, 4);
        PlayerInfo.Build(canvas).TopRight(Kit.Margin, 40);
        var tabGap = (Kit.PageWidth - pages.Count * TabSize) / Math.Max(1, pages.Count - 1);
        BuildTabs(canvas.Box("tabs").Sized(Kit.PageWidth, TabSize).Top(TabsDown).Row(gap: tabGap));

        var content = canvas.Page(PageTop, bottom: ButtonsUp + ButtonHeight, gap: 14);
        list = content.Parent!.Get<ScrollView>()!;
        BuildDetails(details = content.PinnedPanel(Kit.PageWidth, 0).Column(gap: 10, padding: new(26, 46, 30, 46)));
        items = content.Box("items").Column(gap: 8, ItemsPerRow, cellGap: 18);
        colors = ColorPicker.Build(content, () => Select(selected));
        BuildButtons(buttons = canvas.Box("buttons").BottomBar(ButtonHeight, up: ButtonsUp, Kit.Margin).Column());
        buttons.Add(new FadeTransition(buttons));
        canvas.Add(this);
    }

    void BuildTabs(Node row)
    {
        foreach (var page in pages)
        {
            var tab = row.Box(page.Caption).Sized(TabSize, TabSize);
            var on = tab.Plate("on", "tab-on").Stretch();
            var off = tab.Plate("off", "tab-off").Stretch();
            on.Icon(page.Icon, 54, Theme.Ink).Center();
            off.Icon(page.Icon, 54, Theme.Cream).Center();
            tabs.Add(tab.Add(new TabHeader { listObjActive = [on], objInActive = off }));
            tab.Add(new Button { Click = () => Open(page) });
            tab.WithTooltip(page.Caption, below: true).Add<ButtonSound>();
        }
    }

    void BuildDetails(Node panel)
    {
        var head = panel.Box("head").Row(gap: 20, minHeight: 104);
        name = head.Text("name", TextSize.Huge, font: Theme.Title);
        name.Node.Flex();
        var button = head.IconButton("sound-on", "sand", 88, OnTogged);
        voiceIcon = button.Content!.Find<Image>()!;
        voice = button.Node.WithTooltip("Tap to hear the voice");
        description = panel.Text("description", TextSize.Medium);
        guide = panel.Text("guide", TextSize.Small, Theme.Muted);
        description.Wraps = guide.Wraps = true;
        skills = panel.Box("skills").Row(gap: 16, padding: new(14, 0, 0, 0));
    }

    void BuildButtons(Node column)
    {
        use = Add("Use", OnPreviewUse);
        coins = Add("Unlock", OnUnlockWithCoin);
        coins.Add<Price>();
        var line = coins.Get<Button>()!.Content!.Find<Row>()!.Node;
        line.Icon("coin", 66);
        price = line.Text("price", TextSize.Huge, font: Theme.Title);
        ad = Add("FREE", OnPreviewUnlockWithAds, "advert");
        openEvent = Add("EVENT", OpenEvent, "event");

        Node Add(string caption, Action click, string icon = "")
        {
            var button = column.Button(caption, "main", TextSize.Huge, click, icon);
            button.Node.Tall(ButtonHeight).Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
            return button.Node;
        }
    }

    void Refresh()
    {
        var (kind, item) = (page.Kind, selected!);
        foreach (var cell in cells)
        {
            var shown = cell.Item;
            cell.UpdateStatus(!kind.IsUnlocked(shown), shown == item, kind.IsInUse(shown), page.HidesLocked);
        }
        var isOpen = kind.IsUnlocked(item);
        var isInUse = kind.IsInUse(item);
        var cost = kind.PriceOf(item);
        var isWon = item.eventId.Length > 0;
        name.ShowTranslated(item.name, Theme.Title);
        description.ShowTranslated(item.text);
        var hint = kind.IsDefault(item) ? "" : page.Hint;
        guide.ShowTranslated(!isOpen && !item.canUnlockByAds ? page.EventOnlyText : hint);
        price.Text = cost.ToString(CultureInfo.InvariantCulture);
        use.Active = isOpen && !isInUse && kind.IsDownloaded(item);
        coins.Active = !isOpen && !isWon && cost > 0;
        ad.Active = !isOpen && !isWon && cost < 1 && item.canUnlockByAds;
        openEvent.Active = !isOpen && isWon && Scenes.Names.Contains(item.eventId);
        ShowButtons(use.Active || coins.Active || ad.Active || openEvent.Active);
        ShowVoice();
        skills.DestroyChildren();
        foreach (var skill in item.Skills) AddSkill(skill);
        colors.Node.Active = page.HasColors && isOpen && !kind.IsDefault(item) && kind.IsDownloaded(item);
        if (colors.Node.Active) colors.OpenCustomNoteColorDetail(item);
    }

    // Without buttons, the list takes up their room, but only after a delay, so that the second half of a double click doesn't
    // press what has moved there.
    void ShowButtons(bool on)
    {
        if (buttons.Active == on) return;
        buttons.Active = on;
        Tweens.Stop(list);
        if (!on)
        {
            Tweens.Number(list, ButtonHeight, 0, GrowSeconds, static (list, foot) => MakeRoom(list, foot))
                .Delay(UIInput.DoubleClickSeconds).InRealTime();
            return;
        }
        MakeRoom(list, ButtonHeight);
        if (cells.Find(cell => cell.Item == selected) is { } cell) list.Reveal(cell.Node);
    }

    static void MakeRoom(ScrollView list, float foot) => list.Node.Stretch(top: PageTop, bottom: ButtonsUp + foot);

    void AddSkill(BaseSkill skill)
    {
        var button = skills.Plate(skill.skillName, "well-dark").Tall(110).Flex();
        var line = button.Box("row").Stretch(14, 0, 14).Row(gap: 18, align: 0.5f);
        line.Icon(skill.icon, 54, skill.icon == "coin" ? null : Theme.Coral);
        line.Caption(skill.skillName, TextSize.Medium, Theme.Cream);
        if (skill is IncreaseCoinSkill coins)
            line.Text("times", TextSize.Medium, Theme.Brass, font: Theme.Title).Text = $"x{coins.xTimes}";
        button.Add(new Button
        {
            Click = () => CommonPopup.ins!.Show(skill.skillName, skill.Information, closeWhenTouchOut: true),
        });
        button.Add<ButtonSound>();
    }

    /// <summary>Switches between the character's own voice for songs and the recorded one.</summary>
    void OnTogged()
    {
        selected!.IsVoiceEnabled = !selected.IsVoiceEnabled;
        ShowVoice();
        if (selected.IsVoiceEnabled) Run(TryVoice(Singer!));
    }

    // Sings one note, in the middle of the character's range
    static IEnumerator TryVoice(Character singer)
    {
        singer.InitSoundFont(new(), force: true);
        while (singer.SoundFontClip is { IsReady: false, Error: null }) yield return null;
        if (!singer.Exists() || singer.SoundFont is not { } voice) yield break;
        singer.Sing(new BoxBaseData { midi = voice.averageKey - voice.offsetKey, length = 0.8f });
        singer.Sing(lane: 2);
    }

    /// <summary>The character that is shown. The previous one may not have been removed yet.</summary>
    Character? Singer => preview.Children[^1].Find<Character>();

    void ShowVoice()
    {
        voice.Active = Singer is { HasVoiceData: true } singer && singer.Id == selected!.Drawing;
        if (voice.Active) voiceIcon.Sprite = Theme.Picture(selected!.IsVoiceEnabled ? "icon-sound-on" : "icon-sound-off");
    }
}
