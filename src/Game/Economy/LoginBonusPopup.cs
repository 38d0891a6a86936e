using System.Collections;
using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Economy;
using Hitline.Rules.Settings;

namespace Hitline.Game.Economy;

/// <summary>The gifts of all days, and a button that claims them one by one.</summary>
public sealed class LoginBonusPopup : Component
{
    const int Columns = 3, MaxRows = 4;
    const float Gap = 24;

    /// <summary>Number of visible rows. The row that is only partly visible shows that the list scrolls.</summary>
    const float VisibleRows = 3.6f;

    readonly List<LoginBonusItem> items = [];
    ScrollView? scroll;
    LoginBonusMaster master = null!;
    Label loginDayTxt = null!;
    Node btnClaim = null!;

    public static LoginBonusPopup Build(Node scene, LoginBonusMaster master)
    {
        var popup = new LoginBonusPopup { master = master };
        var (cover, panel) = scene.Cover("daily gift", PanelOrders.DailyGift, popup.Hide, Kit.WidePanelWidth);
        panel.Top(270).Column(Gap, padding: new(24, 48, 44, 48)).Title("Daily gift", popup.Hide);
        popup.loginDayTxt = panel.Text("days", 38, Theme.Muted);
        var needsScrolling = master.days.Count > Columns * MaxRows;
        var days = needsScrolling ? panel.ScrollingPart(VisibleRows * (LoginBonusItem.Height + Gap), Gap) : panel;
        popup.scroll = days.FindAbove<ScrollView>();
        var rows = days.Box("days").Column(Gap, Columns, cellGap: 18);
        // If the last day would be alone in its row, it takes the whole width
        var isLastWide = master.days.Count % Columns == 1;
        foreach (var (index, day) in master.days.Index())
        {
            var isWide = isLastWide && index == master.days.Count - 1;
            popup.items.Add(LoginBonusItem.Build(isWide ? days : rows, master, day, isWide));
        }
        popup.btnClaim = panel.Button("Claim", "main", TextSize.Huge, popup.Claim).Node.Tall(160);
        popup.btnClaim.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
        cover.Add(popup);
        return popup;
    }

    public void Show()
    {
        Node.Active = true;
        Refresh();
    }

    public void Hide() => Node.Active = false;

    /// <summary>Claims the gift of one day.</summary>
    public void Claim()
    {
        master.Claim();
        Refresh();
    }

    void Refresh()
    {
        loginDayTxt.ShowTranslated("Login Day: {0}",
            finish: text => string.Format(CultureInfo.InvariantCulture, text, master.DayCount));
        foreach (var item in items) item.Refresh();
        btnClaim.Active = master.NextToClaim is not null;
        if (scroll is not null) Run(ShowNext(scroll));
    }

    /// <summary>Scrolls to the first gift that hasn't been claimed.</summary>
    IEnumerator ShowNext(ScrollView days)
    {
        yield return null; // the layout is done by the next frame
        if (items.Find(item => !item.IsClaimed) is { } next) days.Reveal(next.Frame);
    }
}

/// <summary>
/// The gift of one day. The colour of its lantern shows whether it can be claimed, is still to come, or has been claimed.
/// </summary>
public sealed class LoginBonusItem : Component
{
    public const float Height = 250;

    static readonly Color claimed = Color.Hex("#A39A8C"), claimable = Color.Hex("#FFE98F"), upcoming = Theme.Coral;

    LoginBonusMaster master = null!;
    LoginBonusDayMaster day = null!;
    Label txtDay = null!;
    Image iconDay = null!;
    Node iconRewardClaimed = null!;
    Fader gift = null!;

    /// <summary>The outermost edge of the gift, which is only visible while the gift can be claimed.</summary>
    public Node Frame { get; private set; } = null!;

    public bool IsClaimed => master.StateOf(day) == LoginDayState.Claimed;

    public static LoginBonusItem Build(Node parent, LoginBonusMaster master, LoginBonusDayMaster day, bool isWide)
    {
        var node = parent.Plate("day", "well").Tall(Height);
        var item = new LoginBonusItem { master = master, day = day };
        item.Frame = node.Plate("frame", "frame").Stretch(-12, -12, -12, -12);
        item.iconDay = node.Picture("lantern", Atlas.Get("gifts")["day-lantern"], 0.72f);
        item.iconDay.Node.TopLeft(16, 14);
        item.txtDay = node.Text("name", TextSize.Medium, font: Theme.Title);
        item.txtDay.Node.Stretch(left: 84, right: 12, top: 18, bottom: 180);
        var content = node.Box("gift").Stretch(left: 14, right: 14, top: 92, bottom: 10);
        item.gift = content.Add<Fader>();
        Describe(content, day, isWide);
        item.iconRewardClaimed = node.Mark("check", 72, Theme.Leaf).BottomRight(-10, -10);
        return node.Add(item);
    }

    public void Refresh()
    {
        var state = master.StateOf(day);
        txtDay.Text = day.dayText.Length > 0 ? day.dayText : $"{TextTranslator.Translate("DAY")} {day.day}";
        txtDay.Font = Theme.ForLanguage(Theme.Title);
        iconDay.Color = state switch
        {
            LoginDayState.Claimed => claimed,
            LoginDayState.Claimable => claimable,
            _ => upcoming,
        };
        iconRewardClaimed.Active = state == LoginDayState.Claimed;
        Frame.Active = state == LoginDayState.Claimable;
        gift.Color = Color.White.Fade(state == LoginDayState.Claimed ? 0.35f : 1);
    }

    static void Describe(Node content, LoginBonusDayMaster day, bool isWide)
    {
        if (RewardSystem.ins.Find(day.rewards.FirstOrDefault() ?? "") is not { } reward) return;
        var icon = day.iconReward.Length > 0 ? day.iconReward : reward.icon;
        content.Row(gap: 14, align: 0.5f).RewardIcon(isWide ? 148 : 84, icon);
        content.RewardText(reward, isWide ? 44 : 30, Align.Left);
    }
}
