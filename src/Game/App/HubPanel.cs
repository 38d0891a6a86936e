using Hitline.Engine;
using Hitline.Game.Achievements;
using Hitline.Game.Economy;
using Hitline.Game.Leaderboards;
using Hitline.Game.Support;
using Hitline.Game.Wardrobe;
using Hitline.Rules.Economy;
using Hitline.Rules.Leaderboards;

namespace Hitline.Game.App;

/// <summary>A panel that is opened from the bar at the bottom of the hub.</summary>
/// <param name="Build">Adds the hidden panel to the scene and returns what opens it; null if the panel has no button.</param>
public sealed record HubPanel(string Caption, string Icon, Func<Node, Action>? Build = null)
{
    /// <summary>Whether the panel has anything to show now. If not, its button is hidden.</summary>
    public Func<bool> IsAvailable { get; init; } = () => true;

    /// <summary>
    /// Whether the panel has something new for the player, which a dot on its button shows; null if it never has.
    /// </summary>
    public Func<bool>? HasNews { get; init; }

    /// <summary>
    /// Text of a tooltip that points to the button for a few seconds, until the player has opened the panel once; empty for none.
    /// </summary>
    public string Hint { get; init; } = "";

    public static readonly HubPanel[] All =
    [
        new("Cast", "wardrobe", SelectCharacterViewUI.Build) { Hint = "Choose who sings!" },
        new("Awards", "medal", scene => AchievementCenterController.Build(scene, ModeSelectController.GetNavigationTo)),
        new("Lucky dip", "gift", scene => GachaController.Build(scene, opensByItself: true))
        {
            IsAvailable = () => RewardSystem.ins.LuckyDips.Current is not null,
            HasNews = () => RewardSystem.ins.LuckyDips.Current?.CanDraw == true,
        },
        new("Daily gift", "calendar", LoginBonusController.Build)
        {
            IsAvailable = () => RewardSystem.ins.DailyGifts.Current is not null,
            HasNews = () => RewardSystem.ins.DailyGifts.Current?.NextToClaim is not null,
        },
        new("Rankings", "trophy", LeaderboardChooser.Build) { IsAvailable = () => LeaderboardClient.IsAvailable },
        new("Support", "support", CustomerSupportController.Build) { IsAvailable = () => CustomerSupportController.IsAvailable },
    ];
}
