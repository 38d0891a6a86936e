using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Songs;

/// <summary>Announces the latest unlocked song for a few seconds, unless this has been done before.</summary>
public sealed class SongAnnouncement : Component
{
    const float VisibleSeconds = 5, Height = 150;

    Label songNameTxt = null!, singerTxt = null!;

    /// <summary>Adds the announcement to the bottom of a list, hidden at first.</summary>
    public static SongAnnouncement Build(Node list)
    {
        var cell = list.Plate("announcement", "panel-dark", blocks: true)
            .BottomBar(Height, up: 18, margin: Kit.Margin).Row(gap: 26, padding: new(0, 36, 8, 30));
        cell.Icon("song", 96, Theme.Brass).Add(new Spinner { RotationSpeed = 60 });
        var words = cell.Box("words").Flex().Column();
        var announcement = new SongAnnouncement
        {
            songNameTxt = Marquee.Add(words.Box("title").Tall(62), 44, Theme.Cream, Theme.Title),
            singerTxt = Marquee.Add(words.Box("singer").Tall(46), TextSize.Small, Theme.Mist),
        };
        cell.Plate("mark", "news").Sized(220, 76).Caption("New", TextSize.Medium, align: Align.Center).Node.Stretch(12, 0, 12);
        cell.Active = false;
        return cell.Add(announcement);
    }

    /// <summary>Called when the song list of a mode has opened.</summary>
    public void OnListOpened(GameMode mode)
    {
        Node.Active = false;
        var last = PlayerDataStore.LastSongsUnlocked.Value.Split(',')[^1];
        if (last == PlayerDataStore.LastSongAnnounced) return;
        if (LevelController.ins.GetSong(last) is not { } song) return;
        if (!PlayerDataStore.WasSongOpened(mode, song.StorageId(mode))) return;
        PlayerDataStore.LastSongAnnounced.Value = last;
        (songNameTxt.Text, singerTxt.Text) = (song.songName, song.singer);
        FadeTransition.PopIn(Node);
        Tweens.After(this, VisibleSeconds, () => Node.Active = false).InRealTime();
    }
}
