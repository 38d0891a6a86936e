using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Storage;

namespace Hitline.Game.Leaderboards;

/// <summary>Shows the player's picture and name, and opens a popup for changing them when they are pressed.</summary>
public sealed class PlayerNameButtonController : Component
{
    const float Height = 88;

    Portrait playerAvatarImg = null!;
    Label playerName = null!;

    /// <summary>Adds the bar to <paramref name="parent"/>, and its popups to the scene.</summary>
    public static Node Build(Node parent, Node scene)
    {
        var panel = new PlayerNameButtonController();
        var names = PlayerNamePopup.Build(scene);
        var pictures = SelectPlayerAvatarPopup.Build(scene);
        var bar = parent.Plate("player", "pill").Sized(360, Height);
        panel.playerAvatarImg = Portrait.Add(bar, 68);
        panel.playerAvatarImg.Node.Left(22).Add(new Button { Click = () => pictures.Open(panel.Refresh) });
        panel.playerAvatarImg.Node.Add<ButtonSound>();
        var name = bar.Box("Your name").Stretch(left: 106, right: 24);
        panel.playerName = Marquee.Add(name, TextSize.Medium, Theme.Cream);
        name.Add(new Button { Click = () => names.Open(panel.Refresh) });
        name.Add<ButtonSound>();
        bar.Add(panel);
        return bar;
    }

    protected override void OnShow() => Refresh();

    void Refresh()
    {
        playerAvatarImg.ShowAvatar(PlayerDataStore.PlayerAvatarId);
        playerName.Text = TextFormat.SanitizeName(PlayerDataStore.PlayerName);
    }
}
