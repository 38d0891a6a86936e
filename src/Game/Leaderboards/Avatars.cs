using Hitline.Game.Characters;
using Hitline.Rules.Songs;

namespace Hitline.Game.Leaderboards;

static class Avatars
{
    /// <summary>
    /// Shows the picture that a player has chosen, or else the first one. The portrait is hidden if the catalogue has no
    /// pictures.
    /// </summary>
    public static void ShowAvatar(this Portrait portrait, string id)
    {
        var icon = LevelController.ins.songData.GetCharacterIcon(id);
        portrait.Node.Active = icon is not null;
        if (icon is not null) portrait.Show(icon);
    }
}
