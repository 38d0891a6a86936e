using Hitline.Game.Characters;
using Hitline.Rules.Songs;

namespace Hitline.Game.Leaderboards;

static class Avatars
{
    /// <summary>Shows the picture that a player has chosen, else the first of all; nothing in a catalogue without pictures.</summary>
    public static void ShowAvatar(this Portrait portrait, string id)
    {
        var icon = LevelController.ins.songData.GetCharacterIcon(id);
        portrait.Node.Active = icon is not null;
        if (icon is not null) portrait.Show(icon);
    }
}
