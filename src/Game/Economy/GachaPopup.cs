using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Economy;
using Hitline.Rules.Net;

namespace Hitline.Game.Economy;

/// <summary>
/// The lucky dip: rewards in a ring around a pot, and a light that runs around the ring and stops at the reward that was drawn.
/// By then the draw is already paid and the reward granted.
/// </summary>
public sealed class GachaPopup : Component
{
    const int Rounds = 5;
    const float StepSeconds = 1 / 30f, PauseSeconds = 0.2f;

    /// <summary>Cells of the 3 by 3 grid that form the ring, clockwise from the top left. The pot is in the middle.</summary>
    static readonly int[] ring = [0, 1, 2, 5, 8, 7, 6, 3];

    readonly GachaRewardItemUI[] cells = new GachaRewardItemUI[ring.Length];
    GachaMaster master = null!;
    Label numPlayerItemText = null!;
    Node pot = null!;
    Button draw = null!;
    List<RewardReceivedItem>? received;
    int current, stepsLeft, shownTickets = -1;
    float sinceStep;

    public static GachaPopup Build(Node scene, GachaMaster master)
    {
        var popup = new GachaPopup { master = master };
        var (cover, panel) = scene.Cover("lucky dip", PanelOrders.LuckyDip, popup.Close, Kit.WidePanelWidth);
        panel.Center(0, 60).Column(gap: 20, padding: new(24, 48, 44, 48)).Title("Lucky dip", popup.Close);
        panel.Paragraph(master.description, TextSize.Medium, Theme.Muted);
        var field = panel.Box("ring").Column(gap: 20, cells: 3, cellGap: 18);
        for (var i = 0; i < 9; i++)
        {
            var at = Array.IndexOf(ring, i);
            if (at >= 0)
            {
                var reward = master.listRewards[at % master.listRewards.Count];
                popup.cells[at] = GachaRewardItemUI.Build(field, reward);
            }
            else
            {
                var box = field.Box("pot").Tall(GachaRewardItemUI.Height);
                popup.pot = box.Picture("pot", Atlas.Get("gifts")["dip-pot"], 0.92f).Node.Center();
            }
        }
        panel.Space();
        popup.BuildFoot(panel.Box("foot").Row(gap: 20));
        cover.Add(popup);
        return popup;
    }

    public void Open() => Node.Active = true;

    public void Close() => Node.Active = false;

    /// <summary>Pays for a draw and starts the light.</summary>
    public void DrawGacha()
    {
        if (received is not null) return;
        if (master.Draw() is not { } result)
        {
            ToastManager.Show(master.CanDraw ? "There is nothing left to win here!" : "Not enough item!!!");
            return;
        }
        ShowTickets(shownTickets - master.numItemPerRound); // tickets that were won are added when the reward is shown
        received = result.Received;
        var targets = Array.FindAll(cells, cell => cell.Entry.reward == result.Drawn.reward);
        var cell = Base.Dice.Shared.Pick(targets.Length > 0 ? targets : cells);
        cell.Show(result.Drawn); // the ring may not have room for all rewards
        var target = Array.IndexOf(cells, cell);
        stepsLeft = Rounds * cells.Length - current + target;
        AudioManager2.Instance.PlaySFX("gacha-spin");
        AnalyticsEvents.OnDesignEvent($"Gacha:{master.id}:Draw", 1);
    }

    protected override void OnFrame()
    {
        if (received is null && shownTickets != master.Tickets) ShowTickets(master.Tickets);
        if (stepsLeft == 0) return;
        sinceStep += GameTime.RealDelta;
        while (sinceStep >= StepSeconds && stepsLeft > 0)
        {
            Step();
            sinceStep -= StepSeconds;
        }
        if (stepsLeft > 0) return;
        FadeTransition.PopIn(pot);
        Tweens.After(this, PauseSeconds, ShowReward).InRealTime();
    }

    void Step()
    {
        current = (current + 1) % cells.Length;
        stepsLeft--;
        // The light has a trail, which goes out at the end
        for (var back = 0; back < cells.Length; back++)
        {
            var trail = stepsLeft == 0 ? 0 : Math.Max(0, 1 - back / 5f);
            var cell = cells[(current - back + cells.Length) % cells.Length];
            cell.Light(back == 0 ? 1 : trail, isHead: back == 0);
        }
    }

    // If the player closes the panel before the light stops, the reward is shown at once.
    protected override void OnHide()
    {
        while (stepsLeft > 0) Step();
        ShowReward();
    }

    void ShowReward()
    {
        if (received is null) return;
        RewardSystem.ins.Announce(received);
        received = null;
    }

    void ShowTickets(int count)
    {
        shownTickets = count;
        numPlayerItemText.Text = count.ToString(CultureInfo.InvariantCulture);
        draw.Color = Base.Color.White.Fade(count >= master.numItemPerRound ? 1 : 0.6f);
    }

    void BuildFoot(Node row)
    {
        var ticketCount = row.Plate("tickets", "pill").Sized(250, 108).Row(gap: 14, align: 0.5f, minHeight: 108);
        ticketCount.Icon(master.Icon, 60, Theme.Brass);
        numPlayerItemText = ticketCount.Text("count", 48, Theme.Cream, font: Theme.Title);
        draw = row.Button("Draw", "main", DrawGacha);
        draw.Node.Tall(148).Flex().Add<Price>();
        var content = draw.Content!.Box("row").Stretch(left: 24, right: 24).Row(gap: 16, align: 0.5f);
        var caption = content.Text("price", 56, font: Theme.Title);
        caption.ShowTranslated("Draw for {0}", Theme.Title,
            text => string.Format(CultureInfo.InvariantCulture, text, master.numItemPerRound));
        content.Icon(master.Icon, 64, Theme.Ink);
    }
}

/// <summary>A reward in the ring.</summary>
public sealed class GachaRewardItemUI : Component
{
    public const float Height = 250;

    Image selected = null!;
    Node frame = null!, content = null!;

    public GachaRewardMaster Entry { get; private set; } = null!;

    public static GachaRewardItemUI Build(Node field, GachaRewardMaster entry)
    {
        var node = field.Plate("reward", "well").Tall(Height);
        var cell = node.Add(new GachaRewardItemUI());
        cell.selected = node.Plate("light", "tile", Theme.Brass.Fade(0)).Stretch().Get<Image>()!;
        cell.frame = node.Plate("frame", "frame").Stretch(-12, -12, -12, -12);
        cell.frame.Active = false;
        cell.content = node.Box("content").Stretch(left: 12, right: 12, top: 26).Column(gap: 8);
        cell.Show(entry);
        return cell;
    }

    public void Show(GachaRewardMaster entry)
    {
        if (Entry == entry) return;
        Entry = entry;
        var ground = Node.Get<Image>()!;
        ground.Sprite = Theme.Picture(entry.customBgIcon);
        ground.Color = entry.customColor;
        content.DestroyChildren();
        if (RewardSystem.ins.Find(entry.reward) is not { } reward) return;
        var icon = entry.icon.Length > 0 ? entry.icon : reward.icon;
        content.Box("picture").Tall(112).RewardIcon(112, icon).Node.Center();
        content.RewardText(reward, 30);
    }

    public void Light(float strength, bool isHead)
    {
        selected.Color = Theme.Brass.Fade(strength);
        frame.Active = isHead;
    }
}
