using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>The card of a story week: its opponent on the stage of the first song, a summary, and the songs.</summary>
public sealed class WeekSelectItem : Component
{
    public const float Width = 816, Height = 760;

    const int TracksBelowEachOther = 3;
    const float PictureHeight = 418, TaleHeight = 100, Inset = 18, PixelsPerUnit = 150, FloorHeight = 44, FloorLevel = 0.83f;

    /// <summary>The opponent, who moves on the beat.</summary>
    public Character? character;

    /// <summary>Builds the card for the songs of a week.</summary>
    public static Node Build(Node parent, IReadOnlyList<Song> songs)
    {
        var card = parent.Plate("card", "panel", blocks: true).Sized(Width, Height).Center();
        var item = card.Add<WeekSelectItem>();
        var picture = card.Box("picture").TopBar(PictureHeight, down: Inset, margin: Inset);
        picture.Add<ClipMask>();
        item.character = AddStage(picture, StageRecord.Load(songs[0].id, ""), songs[0]);
        var tale = LevelController.ins.songData.weekTales.GetValueOrDefault(songs[0].weekId, "");
        card.Caption(tale, 34, Theme.Muted, Align.Center)
            .Node.TopBar(TaleHeight, down: PictureHeight + 1.5f * Inset, margin: 30);
        var columns = songs.Count > TracksBelowEachOther ? 2 : 1;
        for (var i = 0; i < Math.Min(songs.Count, columns * TracksBelowEachOther); i++) AddTrack(card, i, columns, songs[i]);
        return card;
    }

    static Character? AddStage(Node picture, StageRecord song, Song first)
    {
        // Until the stage has been downloaded, the portrait shows who the opponent is
        var known = SongData.IconName(first.opCharacterIcon);
        var opponent = !first.IsOnDevice && Folder.Content.Has(CastRecord.FileOf(known)) ? known : song.opPlayer.character;
        var stage = StageBuilder.Build(new()
        {
            backdrop = song.backdrop, opPlayer = new() { character = opponent, at = new(0, FloorLevel) },
            myPlayer = new(), companionPlayer = new(),
        });
        stage.Node.LocalScale = new(PixelsPerUnit);
        stage.Node.LocalPosition = new Vector2(0, -PictureHeight + FloorHeight - FloorLevel * PixelsPerUnit);
        stage.Node.SetParent(picture, keepWorldTransform: false);
        return stage.opPlayer;
    }

    // A tick marks songs that have been won at least once.
    static void AddTrack(Node card, int number, int columns, Song song)
    {
        const float margin = 44;
        var (column, line) = Math.DivRem(number, TracksBelowEachOther);
        var width = (Width - 2 * margin) / columns;
        var top = PictureHeight + TaleHeight + 2 * Inset + line * 64;
        var row = card.Box($"track {number + 1}").Sized(width, 68).TopLeft(margin + column * width, top);
        var index = row.Text("number", TextSize.Large, Theme.Amber, font: Theme.Title);
        index.Text = $"{number + 1}";
        index.Node.Sized(60, 60).Left(0);
        Marquee.Add(row.Box("name").Stretch(left: 62, right: 70), TextSize.Large).Text = song.songName;
        row.Icon("check", 52, Theme.Leaf).Right(0).Active = LevelController.ins.IsWon(song);
    }
}
