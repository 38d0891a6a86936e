using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>Tells the player that the songs of some weeks have a newer version elsewhere, before such a song is played.</summary>
public static class NoticeNewVersionController
{
    /// <summary>Continues at once if the song has no newer version, otherwise when the player declines it.</summary>
    public static void CheckAndShowNewGameVersionPopup(Song? song, string newGameUrl, Action then)
    {
        if (song is null || !HasNewVersionOfWeek(song.weekId) || !Links.IsWebPage(newGameUrl)
            || CommonPopup.ins.OrNull() is not { } popup)
        {
            then();
            return;
        }
        var message = TextTranslator.Translate(GameConfig.NEW_VERSION_GAME_DIALOG_MESSAGE)
            .Replace("{song_name}", Marked(song.songName), StringComparison.Ordinal)
            .Replace("{week_name}", Marked(song.singer), StringComparison.Ordinal);
        popup.Show("New Version", message, closeWhenTouchOut: false,
            new Choice("Yes", () => Links.Open(newGameUrl)),
            new Choice("No", Decline));

        void Decline()
        {
            popup.Hide();
            then();
        }
    }

    static bool HasNewVersionOfWeek(string weekId) =>
        weekId.Length > 0 && GameConfig.WEEK_ID_HAS_NEW_VERSION.Split(',').Contains(weekId);

    static string Marked(string name) => $"<color=#8A5A0B>{name}</color>";
}
