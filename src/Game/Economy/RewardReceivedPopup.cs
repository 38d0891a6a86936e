using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;

namespace Hitline.Game.Economy;

/// <summary>Shows what the player has just been given, one thing after the other, over every screen. Only a run is left in peace.</summary>
public sealed class RewardReceivedPopup : Component
{
    const int Order = 60;

    Node cover = null!, panel = null!, night = null!;
    Image rewardIcon = null!;
    Label numText = null!, guideText = null!;

    /// <summary>Once for the whole game.</summary>
    public static void Place(Node survivors)
    {
        var popup = new Node("rewards", survivors).Add<RewardReceivedPopup>();
        (popup.cover, popup.panel) = popup.Node.Cover("received", Order, popup.Hide, dim: 0.6f);
        var row = popup.panel.Bottom(70).Column(padding: new(36, 44, 30, 30)).Box("row").Row(gap: 26);
        var picture = row.Box("picture").Sized(320, 320);
        picture.Picture("rays", Atlas.Get("gifts")["rays"]).Node.Add(new Spinner { RotationSpeed = 12 });
        popup.night = picture.Picture("night", Atlas.Get("gifts")["night"]).Node;
        popup.rewardIcon = picture.RewardIcon(150);
        popup.rewardIcon.Node.Center();
        var words = row.Box("words").Rest().Column(gap: 10);
        words.Words("You received", 36, Look.Muted);
        popup.numText = words.Line("amount", 84, font: Look.Title);
        popup.guideText = words.Line("guide", 42);
        popup.guideText.Wraps = true;
        words.Space(10);
        words.Button("OK", "main", 50, popup.Hide).Node.Tall(128).Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
    }

    public void Hide() => cover.Active = false;

    protected override void OnFrame()
    {
        if (cover.Active || !RewardSystem.ins.HasNews || Mode.IsRunScene(Scenes.Active)) return;
        if (RewardSystem.ins.TakeNext() is { } item) Show(item);
    }

    void Show(RewardReceivedItem item)
    {
        rewardIcon.ShowReward(item.icon);
        night.Active = item.icon.Contains('/'); // pictures are made for dark water, glyphs for cream
        numText.Text = item.amountText;
        (guideText.Font, guideText.Text) = (Look.ForLanguage(Look.Text), item.description);
        cover.Active = true;
        Arrival.Pop(panel);
        AudioManager2.Instance.PlaySFX("confirmMenu");
        PlayerInfoController.Instance.UpdatePlayerCoin();
    }
}
