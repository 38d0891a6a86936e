using Hitline.Engine;
using Hitline.Game.Leaderboards;
using Hitline.Game.UI;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Opens the leaderboard of a song.</summary>
public sealed class SongLeaderboardButton : SongSwitch
{
    SongState? state;

    public static SongLeaderboardButton Place(Node parent)
    {
        var look = IconSwitch.Place(parent, "trophy");
        look.Show(on: false, costsAdvert: false);
        var button = look.Node.Add(new SongLeaderboardButton());
        look.Node.Add(new Button { Click = button.Open });
        look.Node.Named("Ranks");
        return button;
    }

    public override void Init(SongState shown)
    {
        state = shown;
        Node.Active = SongLeaderboardController.IsFor(shown.Mode, shown.Song);
    }
    void Open()
    {
        if (state is { } shown) SongLeaderboardController.Open(shown.Song);
    }
}
