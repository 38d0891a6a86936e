using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>Open songs that go well with the one just played. A press plays them.</summary>
static class Recommendations
{
    const float CellWidth = 460, CellHeight = 128, Gap = 18, Margin = 36;

    /// <summary>Adds the row, if the mode has one and there is something to recommend.</summary>
    /// <param name="play">Plays one of them in the same mode.</param>
    public static Node? Build(Node page, Song? played, Action<Song> play)
    {
        var level = LevelController.ins;
        if (played is null || GameConfig.ENABLE_RECOMMEND_SONG_IN_RESULT < 1 || !level.Mode.RecommendsSongs) return null;
        var songs = level.GetListSongRecommend(played).FindAll(song => new SongState(song, level.gameMode).IsUnlocked);
        if (songs.Count == 0) return null;

        var group = page.Box("recommendations").Column(gap: 2);
        group.Words("You might also like", 32, Look.Mist);
        var view = group.Box("songs").Tall(CellHeight).Box("view").Stretch(left: -Margin, right: -Margin); // to the screen's edges
        var row = view.ScrollingRow(CellHeight, Gap, padding: new(0, Margin, 0, Margin));
        foreach (var song in songs) AddSong(row, song, () => play(song));
        return group;
    }

    static void AddSong(Node row, Song song, Action play)
    {
        var button = row.Button(song.id, "dusk", play);
        button.Node.Sized(CellWidth, CellHeight);
        var portrait = Portrait.Add(button.Content!, 92);
        portrait.Show(song.opCharacterIcon);
        portrait.Node.Left(14);
        var room = CellWidth - 122 - 16;
        LongText.Add(button.Content!.Box("name").Sized(room, 48).TopLeft(122, 12), 32, Look.Cream).Text = song.songName;
        LongText.Add(button.Content!.Box("singer").Sized(room, 40).TopLeft(122, 58), 28, Look.Mist).Text = song.singer;
    }
}
