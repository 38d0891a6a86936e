using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Events;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;

namespace Hitline.Game.Economy;

/// <summary>
/// Shows the coins that the player has just earned. An ad can multiply them once, by the value at which a needle that sweeps
/// over a scale is stopped.
/// </summary>
public sealed class CoinRewardInfo : Component
{
    /// <summary>Width of the coins and of the buttons beside them, and the height of these buttons.</summary>
    public const float CellWidth = 196, ButtonHeight = 96;

    const float SweepSeconds = 1.5f;
    const string NeedleId = "needle";
    const int MaxNeedleSounds = 4;

    static readonly Color defaultColor = Color.Hex("#DB8F1E");

    int coinAmount;
    float needleAt;
    Tween sweep;
    Label coinText = null!, boostCoinText = null!;
    Node? scale;
    Node needle = null!, boostCoinButton = null!;

    /// <summary>The row with the coins and the button, to which callers can add more.</summary>
    public Node Row { get; private set; } = null!;

    /// <param name="coins">Coins earned; they are already in the player's balance.</param>
    public static CoinRewardInfo Build(Node parent, int coins)
    {
        var node = parent.Box("coin reward").Column(gap: 14);
        var info = new CoinRewardInfo { coinAmount = coins };
        if (GameConfig.GET_MORE_COIN_BY_ADS_ENABLE >= 1) info.BuildScale(node);
        info.Row = node.Box("won").Row(gap: 14, minHeight: ButtonHeight);
        var won = info.Row.Plate("coins", "well").Sized(CellWidth, PlayerInfo.Height)
            .Row(gap: 12, align: 0.5f, minHeight: PlayerInfo.Height);
        won.Icon("coin", 54);
        info.coinText = won.Text("count", TextSize.Large, font: Theme.Title);
        info.ShowCoins(coins);
        if (info.scale is not null) info.BuildButton();
        return node.Add(info);
    }

    public void OnBoostCoin()
    {
        sweep.Stop();
        boostCoinButton.Get<Button>()!.Enabled = false; // until the outcome of the ad is known
        var times = FreeCoins.MultiplierAt(needleAt);
        AdsManager.ShowRewardedAd(() => Multiply(times), onSkip: StartBoostSlider, onFail: () =>
        {
            ToastManager.Show(Reward.NoAd);
            StartBoostSlider();
        });
    }

    protected override void OnShow()
    {
        if (scale is { Active: true }) StartBoostSlider();
    }

    void Multiply(float times)
    {
        var all = FreeCoins.Multiply(coinAmount, times);
        if (IsDestroyed) return;
        scale!.Active = boostCoinButton.Active = false;
        ShowCoins(all);
        PlayerInfoController.Instance.UpdatePlayerCoin();
    }

    void StartBoostSlider()
    {
        if (IsDestroyed) return;
        boostCoinButton.Get<Button>()!.Enabled = true;
        sweep.Stop();
        sweep = Tweens.Number(this, 0, 1, SweepSeconds, static (info, at) => info.MoveNeedle(at))
            .With(Ease.InOutSine).Loop(backAndForth: true);
    }

    void MoveNeedle(float at)
    {
        needleAt = at;
        var area = needle.MakeArea();
        area.AnchorMin = area.AnchorMax = new(at, 1);
        boostCoinText.Text = TimesText(FreeCoins.MultiplierAt(at));
    }

    void ShowCoins(int coins) => coinText.Text = string.Create(CultureInfo.InvariantCulture, $"+{coins}");

    // Neighbouring rates that are equal share one field.
    void BuildScale(Node node)
    {
        const float fieldHeight = 58, needleRoom = 14;
        scale = node.Box("scale").Tall(needleRoom + fieldHeight);
        var fields = scale.Box("fields").Stretch(top: needleRoom).Row(gap: 6);
        var rates = GameConfig.LIST_COIN_BOOST_RATE_BY_ADS;
        for (int from = 0, to; from < rates.Length; from = to)
        {
            to = from + 1;
            while (to < rates.Length && rates[to] == rates[from]) to++;
            var isBest = rates[from] == rates.Max();
            var field = fields.Plate("field", "tile", isBest ? Theme.Leaf : defaultColor).Tall(fieldHeight).Flex(to - from);
            var text = field.Text("times", TextSize.Medium, isBest ? Theme.Cream : Theme.Ink, Align.Center, Theme.Title);
            text.Text = TimesText(rates[from]);
            text.Node.Stretch();
            if (isBest) AddNeedleSound(field);
        }
        needle = scale.Picture("needle", Atlas.Get("gifts")["needle"]).Node.Top(-14);
        needle.Box("point").Sized(2, 60).Add(new UIColliderDetector { myID = NeedleId });
    }

    // Plays a sound when the needle enters the best field. The first passes are enough to learn the timing.
    static void AddNeedleSound(Node field)
    {
        var sound = field.Add(new PlaySoundTrigger
        {
            listAudioClip = [Resources.Find<Sound>("Audio/needle")],
            TimesLeft = MaxNeedleSounds,
        });
        field.Add(new UIColliderDetector { otherIDs = [NeedleId], triggers = [sound] });
    }

    void BuildButton()
    {
        var button = Row.Button("boost", "sand", OnBoostCoin);
        boostCoinButton = button.Node.Sized(CellWidth, ButtonHeight).WithTooltip("Multiply your coins", below: true);
        boostCoinButton.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
        var content = button.Content!.Box("row").Stretch().Row(gap: 10, align: 0.5f);
        content.Icon("advert", 50, Theme.Ink);
        boostCoinText = content.Text("times", TextSize.Large, font: Theme.Title);
    }

    static string TimesText(float times) => $"x{times}";
}
