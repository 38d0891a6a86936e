using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Leaderboards;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>Songs similar to the one just played. A press plays an unlocked one, or unlocks a locked one.</summary>
static class Recommendations
{
    const float CellWidth = 460, CellHeight = 128, Gap = 18, Margin = 140;
    const float TextLeft = 122, SingerTop = 58;

    /// <summary>Adds the row, unless the mode has none or there is nothing to recommend.</summary>
    /// <param name="play">Plays a recommended song in the same mode.</param>
    public static Node? Build(Node page, Song played, Action<Song> play)
    {
        var level = LevelController.ins;
        if (GameConfig.ENABLE_RECOMMEND_SONG_IN_RESULT < 1 || !level.Choice.Mode.RecommendsSongs) return null;
        var songs = level.GetListSongRecommend(played)
            .Select(song => new SongState(song, level.Choice.Mode.ListMode))
            .Where(state => state.IsUnlocked || state.OpensByCoins || state.OpensByAds)
            .ToList();
        if (songs.Count == 0) return null;

        var group = page.Box("recommendations").Column(gap: 2);
        group.Caption("You might also like", TextSize.Small, Theme.Mist);
        // Extends to the screen's edges
        var view = group.Box("songs").Tall(CellHeight).Box("view").Stretch(left: -Margin, right: -Margin);
        var row = view.ScrollingRow(CellHeight, Gap, padding: new(0, Margin, 0, Margin));
        foreach (var state in songs) AddSong(row, state, () => play(state.Song));
        return group;
    }

    static void AddSong(Node row, SongState state, Action play)
    {
        var song = state.Song;
        var button = row.Button(song.id, "dusk", play);
        button.Node.Sized(CellWidth, CellHeight);
        var portrait = Portrait.Add(button.Content!, 92);
        portrait.Show(song.opCharacterIcon, state.IsUnlocked);
        portrait.Node.Left(14);
        var hasRanks = SongLeaderboardController.IsFor(LevelController.ins.Choice.gameMode, song);
        if (hasRanks) button.Content!.AddRanksButton(song, 92).Right(12);
        var room = CellWidth - TextLeft - (hasRanks ? 116 : 16);
        var name = button.Content!.Box("name").Sized(room, 48).TopLeft(TextLeft, 12);
        Marquee.Add(name, TextSize.Small, Theme.Cream).Text = song.songName;
        var singer = button.Content!.Box("singer").Sized(room, 40).TopLeft(TextLeft, SingerTop);
        Marquee.Add(singer, 28, Theme.Mist).Text = song.singer;
        if (state.IsUnlocked) return;

        var price = button.Content!.Box("price").Sized(room, 46).TopLeft(TextLeft, SingerTop).Row(gap: 10, minHeight: 46);
        price.Icon("lock", 40, Theme.Mist);
        price.Icon(state.OpensByCoins ? "coin" : "advert", 40, state.OpensByCoins ? null : Theme.Cream);
        var amount = state.OpensByCoins ? song.GetUnlockCoinPrice() : state.AdsLeft;
        price.Text("amount", 34, Theme.Cream, font: Theme.Title).Text = amount.ToString(CultureInfo.InvariantCulture);
        singer.Active = false;
        button.Click = () =>
        {
            if (!state.OpensByCoins) GameResultPanel.PlayForAd(song, play);
            else GameResultPanel.Buy(song, () =>
            {
                portrait.Show(song.opCharacterIcon);
                singer.Active = true;
                price.Active = false;
                button.Click = play;
            });
        };
    }
}
