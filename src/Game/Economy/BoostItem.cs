using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Economy;

/// <summary>A button that activates a boost for the next song, in return for watching an ad to the end.</summary>
public sealed class BoostItem : Component
{
    Button button = null!;
    Node gInUse = null!, price = null!;
    Image icon = null!;
    Label txtInfo = null!, name = null!;

    public required BoostType boostType { get; init; }

    /// <summary>Returns the name, icon and description of a boost.</summary>
    public static (string English, string Icon, string Effect) DescriptionOf(BoostType boost) => boost switch
    {
        BoostType.Health => ("Extra health", "boost-health", "More health for one song"),
        BoostType.SpeedDown => ("Slower notes", "boost-slower", "Notes come slower and bring fewer points"),
        BoostType.SpeedUp => ("Faster notes", "boost-faster", "Notes come faster and bring more points"),
        BoostType.GhostTap => ("Ghost taps", "boost-ghost-tap", "Wrong presses cost no health"),
        _ => ("Lucky star", "boost-lucky-star", "Press it when it gets hard: for a while nothing hurts"),
    };

    public static Node Build(Node parent, BoostType boost)
    {
        var item = new BoostItem { boostType = boost };
        var (name, icon, effect) = DescriptionOf(boost);
        item.button = parent.Button(name, "dusk", item.OnBtnClick);
        var face = item.button.Content!.Box("face").Stretch(left: 8, right: 8, top: 14).Column(gap: 2);
        var first = face.Box("icon").Row(gap: 6, align: 0.5f, minHeight: 78);
        item.icon = first.Icon(icon, 72).Get<Image>()!;
        item.txtInfo = first.Text("rate", TextSize.Medium, font: Theme.Title);
        item.name = face.Caption(name, 28, align: Align.Center);
        item.gInUse = item.button.Node.Mark("check", 60, Theme.Leaf).TopRight(-14, -14);
        item.price = item.button.Node.Mark("advert", 60, Theme.Deep).TopRight(-14, -14);
        return item.button.Node.WithTooltip(effect).Add(item).Node;
    }

    /// <summary>Activates a boost for the next song.</summary>
    public static void Activate(BoostType boost)
    {
        BoostSpeedState.Active |= boost;
        AnalyticsEvents.OnDesignEvent($"BoostItem:{boost}:{LevelController.ins.GetCurrentSong()?.id}");
    }

    public void OnBtnClick()
    {
        if (!BoostSpeedState.Active.HasFlag(boostType)) AdsManager.ShowRewardedAd(OnActive, OnAdFailed, OnAdFailed);
    }

    protected override void OnShow()
    {
        Node.Active = BoostSpeedState.IsAvailable(boostType, new(new(), LevelController.ins.gameMode));
        Refresh();
    }

    void OnActive()
    {
        Activate(boostType);
        Refresh();
    }

    static void OnAdFailed() => ToastManager.Show(Reward.NoAd);

    void Refresh()
    {
        var isOn = BoostSpeedState.Active.HasFlag(boostType);
        gInUse.Active = isOn;
        price.Active = !isOn;
        // Uses the number format of the player's language, like the speed in the HUD
        if (BoostSpeedState.RateOf(boostType) is { } rate) txtInfo.Text = $"x{rate}";
        button.SetStyle(isOn ? "main" : "dusk");
        button.SkipsKeyboardFocus = isOn; // otherwise Return would have two main buttons to choose from
        icon.Color = txtInfo.Color = name.Color = isOn ? Theme.Ink : Theme.Cream;
    }
}
