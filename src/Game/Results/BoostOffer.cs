using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Economy;
using Hitline.Game.Hud;
using Hitline.Game.UI;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>Offers to play a lost song again with a boost, in return for watching an ad.</summary>
public sealed class BoostOffer : Component
{
    /// <summary>The boosts that help after a loss, and the caption of the button for each.</summary>
    static readonly (BoostType Boost, string Caption)[] offers =
    [
        (BoostType.Health, "With extra health"),
        (BoostType.GhostTap, "With ghost taps"),
        (BoostType.LuckyStar, "With a lucky star"),
    ];

    /// <summary>Caption of the button that opens the offer.</summary>
    public required string Caption { get; init; }

    /// <summary>Adds the panel of the offer, hidden at first. Returns null if no boost would help.</summary>
    public static BoostOffer? Build(Node scene, Action playAgain)
    {
        var choice = LevelController.ins.Choice;
        var open = Array.FindAll(offers, offer =>
            !BoostSpeedState.Active.HasFlag(offer.Boost) && BoostSpeedState.IsAvailable(offer.Boost, choice));
        if (open.Length == 0 || choice.Mode.IsPractice) return null;
        var (boost, caption) = Dice.Shared.Pick(open);
        var (_, icon, effect) = BoostItem.DescriptionOf(boost);
        var (cover, panel) = scene.Canvas("boost offer", PanelOrders.BoostOffer).PanelOver("cover");
        panel.Column(gap: 26, padding: new(56, 60, 60, 60));
        panel.Caption(caption, TextSize.ExtraLarge, align: Align.Center, font: Theme.Title);
        panel.Icon(icon, 150, Theme.Ink);
        panel.Paragraph(effect, TextSize.Medium, align: Align.Center);
        var line = panel.Text("seconds", 38, Theme.Muted, Align.Center);
        var count = line.Node.Add(new TimeCountDown { prefixTxt = "Ad in ", endTxt = " s" });
        CountDownRing.Build(panel.Box("count-down").Tall(168), count).Center();
        var ad = cover.Add(new RewardFullAutoShow { txtCountDown = count, onAutoRun = Take });
        cover.Add(new BackKey { Press = ad.Skip });
        var buttons = panel.Box("buttons").Row(gap: 24);
        buttons.Button("No", "sand", TextSize.Large, ad.Skip).Node.Tall(160).Flex(2);
        buttons.Button("Watch an ad", "main", TextSize.Large, ad.ShowAdsReward, "advert").Node.Tall(160).Flex(3);
        return cover.Add(new BoostOffer { Caption = caption });

        void Take()
        {
            BoostItem.Activate(boost);
            playAgain();
        }
    }

    public void Open() => Node.Active = true;
}
