using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Settings;
using Hitline.Rules.Storage;

namespace Hitline.Game.Economy;

/// <summary>The coin counter of a screen. While ads give free coins, a press offers them.</summary>
public sealed class PlayerInfo : Component
{
    public const float Height = 88;
    const float Width = 240, Gap = 14, PlusSize = 50, CountingSeconds = 0.6f;

    int shown, justEarned, withheldCoins;
    NumberRunning coins = null!;
    Node getMoreCoinButton = null!;
    Button offer = null!;

    /// <param name="justEarned">Coins that the screen presents first; the next update adds them to the counter.</param>
    /// <param name="withheldCoins">Coins that a later screen presents; this counter leaves them out.</param>
    public static Node Build(Node parent, int justEarned = 0, int withheldCoins = 0)
    {
        var bar = parent.Plate("coins", "pill").Sized(Width, Height).Row(Gap, padding: new(0, 26, 0, 26), minHeight: Height);
        bar.Icon("coin", 54);
        var text = bar.Text("amount", TextSize.Medium, Theme.Cream, Align.Right, Theme.Title);
        text.Node.Flex();
        var info = new PlayerInfo { justEarned = justEarned, withheldCoins = withheldCoins };
        info.coins = text.Node.Add(new NumberRunning { text = text, isDotFormat = true });
        info.getMoreCoinButton = bar.Icon("plus", PlusSize, Theme.Brass);
        info.offer = bar.Add(new Button { Click = OnAddMoreCoin });
        bar.WithTooltip("Get More Coins", below: true).Add<ButtonSound>();
        bar.Add(info);
        return bar;
    }

    public void UpdateCoinInfo()
    {
        offer.Enabled = getMoreCoinButton.Active = FreeCoins.IsOffered;
        Node.Sized(Width + (FreeCoins.IsOffered ? Gap + PlusSize : 0), Height);
        var balance = PlayerDataStore.GetCoin() - withheldCoins;
        if (balance != shown) coins.startRun(shown, balance, CountingSeconds);
        shown = balance;
    }

    protected override void OnStart()
    {
        PlayerInfoController.Instance.Register(this);
        Node.Active = GameConfig.IS_COIN_SYSTEM_ENABLED >= 1;
        if (!Node.Active) return;
        FreeCoins.ResetDailyFreeCoinCount();
        shown = PlayerDataStore.GetCoin() - withheldCoins;
        UpdateCoinInfo();
        shown -= justEarned;
        coins.setText(TextFormat.FormatScore(shown));
    }

    protected override void OnDestroy() => PlayerInfoController.Instance.Unregister(this);

    static void OnAddMoreCoin()
    {
        if (CommonPopup.ins.OrNull() is not { } popup) return;
        var message = TextTranslator.Translate("Get free {0} coins more by watch an ads. \n Thank you for support us.");
        var offered = string.Format(CultureInfo.InvariantCulture, message, GameConfig.NUM_COIN_GET_MORE_BY_ADS);
        popup.Show("Get More Coins", offered, closeWhenTouchOut: true,
            new("Yes", ShowAd, StartsAd: true),
            new("No", popup.Hide));

        void ShowAd() => AdsManager.ShowRewardedAd(Earn, onFail: () => ToastManager.Show(Reward.NoAd));

        void Earn()
        {
            FreeCoins.Earn();
            PlayerInfoController.Instance.UpdatePlayerCoin();
            popup.Hide();
        }
    }
}
