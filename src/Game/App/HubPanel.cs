using Hitline.Engine;
using Hitline.Game.Characters;

namespace Hitline.Game.App;

/// <summary>A panel over the hub, opened from the bar at its foot.</summary>
/// <param name="Place">Adds the panel to the scene, hidden, and answers what opens it. Without one there is no button.</param>
public sealed record HubPanel(string Caption, string Icon, Func<Node, Action>? Place = null)
{
    public static readonly HubPanel[] All =
    [
        new("Cast", "wardrobe"),
        new("Awards", "medal"),
        new("Lucky dip", "gift"),
        new("Daily gift", "calendar"),
        new("Ranks", "trophy"),
        new("Support", "support"),
    ];
}
