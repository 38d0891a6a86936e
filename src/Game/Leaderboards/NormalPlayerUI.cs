using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Storage;

namespace Hitline.Game.Leaderboards;

/// <summary>The player's picture on a leaderboard. A press opens the choice of all pictures.</summary>
public sealed class NormalPlayerUI : Component
{
    Portrait avatar = null!;

    /// <param name="changed">Called when the player has chosen another picture.</param>
    public static Node Build(Node screen, SelectPlayerAvatarPopup pictures, Action changed)
    {
        var player = new NormalPlayerUI();
        var pill = screen.Plate("Choose your picture", "pill").Sized(200, 88);
        player.avatar = Portrait.Add(pill, 68);
        player.avatar.Node.Left(30);
        pill.Icon("down", 48, Theme.Cream).Right(28);
        pill.Add(player);
        pill.Add(new Button { Click = () => pictures.Open(player.Refresh + changed) });
        pill.Add<ButtonSound>();
        return pill;
    }

    protected override void OnShow() => Refresh();

    void Refresh() => avatar.ShowAvatar(PlayerDataStore.PlayerAvatarId);
}
