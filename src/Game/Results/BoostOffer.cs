using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Economy;
using Hitline.Game.Hud;
using Hitline.Game.UI;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>Offers a boost to whoever has lost a song and plays it again.</summary>
public sealed class BoostOffer : Component
{
    /// <summary>The boosts that help a loser, and what asks whether one is wanted.</summary>
    static readonly (BoostType Boost, string Question)[] offers =
    [
        (BoostType.Health, "Try again with extra health?"),
        (BoostType.GhostTap, "Try again with ghost taps?"),
        (BoostType.LuckyStar, "Try again with a lucky star?"),
    ];

    BoostType boost;
    Label question = null!, effect = null!;
    Image icon = null!;
    Action goOn = null!;

    /// <summary>Adds the offer, hidden.</summary>
    public static BoostOffer Place(Node scene)
    {
        var offer = new BoostOffer();
        var (cover, panel) = scene.Canvas("boost offer", order: 1).PanelOver("cover");
        panel.Column(gap: 26, padding: new(56, 60, 60, 60));
        offer.question = panel.Line("question", 54, align: Align.Center, font: Look.Title);
        offer.question.Wraps = true;
        offer.icon = panel.Icon("heart", 150, Look.Ink).Get<Image>()!;
        offer.effect = panel.Line("effect", 36, align: Align.Center);
        offer.effect.Wraps = true;
        var line = panel.Line("seconds", 38, Look.Muted, Align.Center);
        var count = line.Node.Add(new TimeCountDown { prefixTxt = "Advert in ", endTxt = " s" });
        CountDownRing.Build(panel.Box("count-down").Tall(168), count).Center();
        var advert = cover.Add(new RewardFullAutoShow { txtCountDown = count, onAutoRun = offer.Take, onSkip = () => offer.goOn() });
        cover.Add(new BackKey { Press = advert.Skip });
        var buttons = panel.Box("buttons").Row(gap: 24);
        buttons.Button("No", "sand", 42, advert.Skip).Node.Tall(160).Rest(2);
        buttons.Button("With an advert", "main", 42, advert.ShowAdsReward, "advert").Node.Tall(160).Rest(3);
        return cover.Add(offer);
    }

    /// <summary>Goes on once the player has answered; at once when there is nothing to offer.</summary>
    public void Show(Action whenAnswered)
    {
        goOn = whenAnswered;
        var open = Array.FindAll(offers, offer => !BoostSpeedState.Active.HasFlag(offer.Boost) && BoostSpeedState.IsAvailable(offer.Boost, LevelController.ins.Choice));
        if (open.Length == 0)
        {
            goOn();
            return;
        }
        (boost, var asked) = Dice.Common.Pick(open);
        question.ShowTranslated(asked, Look.Title);
        var face = BoostItem.FaceOf(boost);
        icon.Sprite = Look.Picture("icon-" + face.Icon);
        effect.ShowTranslated(face.Effect);
        Node.Active = true;
    }

    void Take()
    {
        BoostItem.Activate(boost);
        goOn();
    }
}
