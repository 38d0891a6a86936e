using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;

namespace Hitline.Game.Economy;

/// <summary>
/// Shows the rewards that the player has just received, over any screen that is ready for them. Rewards of several awards share
/// one box, which names the awards. A single award is also explained.
/// </summary>
public sealed class RewardReceivedPopup : Component
{
    /// <summary>Seconds after opening in which presses are ignored, because nobody can have seen the popup yet.</summary>
    const double PressGraceSeconds = 0.4;

    /// <summary>Number of awards that fit into one box even with long texts. The others follow in the next box.</summary>
    const int MaxAwards = 6;

    Node cover = null!, panel = null!, single = null!, awards = null!, lines = null!, night = null!;
    Image rewardIcon = null!;
    Label numText = null!, guideText = null!;
    double shownAt;

    public bool IsShown => cover.Active;

    /// <summary>Adds the popup to the game. Called once, as it stays across scenes.</summary>
    public static RewardReceivedPopup Build(Node survivors)
    {
        var popup = new Node("rewards", survivors).Add<RewardReceivedPopup>();
        (popup.cover, popup.panel) = popup.Node.Cover("received", PanelOrders.Received, popup.Close, dim: 0.6f);
        popup.panel.Column(padding: new(36, 44, 30, 30));
        var row = popup.single = popup.panel.Box("row").Row(gap: 26);
        var picture = row.Box("picture").Sized(320, 320);
        picture.Picture("rays", Atlas.Get("gifts")["rays"]).Node.Add(new Spinner { RotationSpeed = 12 });
        popup.night = picture.Picture("night", Atlas.Get("gifts")["night"]).Node;
        popup.rewardIcon = picture.RewardIcon(150);
        popup.rewardIcon.Node.Center();
        var words = row.Box("words").Flex().Column(gap: 10);
        words.Caption("You received", TextSize.Medium, Theme.Muted);
        popup.numText = words.Text("amount", 84, font: Theme.Title);
        popup.guideText = words.Text("guide", TextSize.Large);
        popup.guideText.Wraps = true;
        words.Space(10);
        AddOk(words);
        popup.awards = popup.panel.Box("awards").Column(gap: 18);
        popup.awards.Caption("Awards", TextSize.Huge, font: Theme.Title);
        popup.lines = popup.awards.Box("lines").Column(gap: 14);
        AddOk(popup.awards);
        return popup;

        void AddOk(Node column)
        {
            var button = column.Button("OK", "main", 50, popup.Close).Node.Tall(128);
            button.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
        }
    }

    public void Hide() => cover.Active = false;

    /// <summary>
    /// Closes the popup, unless it has only just opened automatically: such a press was meant for the screen below.
    /// </summary>
    void Close()
    {
        if (GameTime.Now - shownAt > PressGraceSeconds) Hide();
    }

    protected override void OnFrame()
    {
        if (Mode.IsRunScene(Scenes.Active)) Hide(); // the popup opened while the player was leaving for a song
        if (cover.Active || !RewardSystem.ins.HasNews || !SceneController.CanShowNotifications) return;
        if (RewardSystem.ins.TakeNext() is not { } item) return;
        var isAward = item.Award.Length > 0;
        single.Active = !isAward;
        awards.Active = isAward;
        if (!isAward) Show(item);
        else
        {
            lines.DestroyChildren();
            List<RewardReceivedItem> items = [item];
            while (items.Count < MaxAwards && RewardSystem.ins.TakeNext() is { } next) items.Add(next);
            foreach (var one in items) AddLine(one, explains: items.Count == 1);
        }
        // On a result screen an award box covers the figures, which have been read by then, but not the winner and the buttons
        if (isAward) panel.Top(780);
        else panel.Bottom(70);
        cover.Active = true;
        shownAt = GameTime.Now;
        FadeTransition.PopIn(panel);
        AudioManager2.Instance.PlaySFX("confirmMenu");
        PlayerInfoController.Instance.UpdatePlayerCoin();
    }

    void AddLine(RewardReceivedItem item, bool explains)
    {
        var line = lines.Box("line").Row(gap: 12);
        var picture = line.Box("picture").Sized(96, 96);
        if (NeedsDarkBackground(item.icon)) picture.Picture("night", Atlas.Get("gifts")["night"], 0.48f).Node.Center();
        picture.RewardIcon(72, item.icon).Node.Center();
        var words = line.Box("words").Flex().Column();
        if (item.Award.Length > 0) words.TextBlock("award", item.Award, 40, font: Theme.Title);
        if (explains) words.TextBlock("line", item.AwardLine, 34, Theme.Muted);
        var reward = item.description.Length > 0 ? item.description : item.amountText;
        words.TextBlock("reward", reward, 34, explains ? null : Theme.Muted);
    }

    void Show(RewardReceivedItem item)
    {
        rewardIcon.ShowReward(item.icon);
        night.Active = NeedsDarkBackground(item.icon);
        numText.Text = item.amountText;
        guideText.Font = Theme.ForLanguage(Theme.Text);
        guideText.Text = item.description;
    }

    /// <summary>Whether an icon needs a dark background: pictures do, while glyphs are made for the light panel.</summary>
    static bool NeedsDarkBackground(string icon) => icon.Contains('/');
}
