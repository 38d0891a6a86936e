using Hitline.Engine;
using Hitline.Game.Achievements;
using Hitline.Game.Economy;
using Hitline.Game.Leaderboards;
using Hitline.Game.Support;
using Hitline.Game.Wardrobe;
using Hitline.Rules.Economy;
using Hitline.Rules.Leaderboards;

namespace Hitline.Game.App;

/// <summary>A panel over the hub, opened from the bar at its foot.</summary>
/// <param name="Place">Adds the panel to the scene, hidden, and answers what opens it. Without one there is no button.</param>
public sealed record HubPanel(string Caption, string Icon, Func<Node, Action>? Place = null)
{
    /// <summary>It has something to show now; else there is no button, either.</summary>
    public Func<bool> IsThere { get; init; } = () => true;

    /// <summary>Something waits there for the player, which a dot on the button tells.</summary>
    public Func<bool>? HasNews { get; init; }

    /// <summary>What players find there, told for a while until they have been there once.</summary>
    public string Hint { get; init; } = "";

    public static readonly HubPanel[] All =
    [
        new("Cast", "wardrobe", SelectCharacterViewUI.Place) { Hint = "Choose who sings!" },
        new("Awards", "medal", scene => AchievementCenterController.Place(scene, ModeSelectController.WayTo)),
        new("Lucky dip", "gift", scene => GachaController.Place(scene, opensByItself: true))
        {
            IsThere = () => RewardSystem.ins.Dips.Current is not null, HasNews = () => RewardSystem.ins.Dips.Current?.CanDraw == true,
        },
        new("Daily gift", "calendar", LoginBonusController.Place)
        {
            IsThere = () => RewardSystem.ins.Gifts.Current is not null, HasNews = () => RewardSystem.ins.Gifts.Current?.NextToClaim is not null,
        },
        new("Ranks", "trophy", LeaderboardChooser.Place) { IsThere = () => LeaderboardClient.IsThere },
        new("Support", "support", CustomerSupportController.Place) { IsThere = () => CustomerSupportController.IsThere },
    ];
}
