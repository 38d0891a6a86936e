using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>Builds the rows of an event: each week with its songs, and the rewards for it below.</summary>
static class WeekEventItem
{
    const int GiftsInRow = 3;
    const float SideWidth = 250, PictureSize = 210, MarkSize = 84;

    static LevelController Level => LevelController.ins;

    /// <summary>Adds a week. A lantern marks the next week to play, a tick those before it.</summary>
    public static void AddWeek(this Node page, EventWeekSetting week, bool isNext)
    {
        var row = page.Section(week.weekName, padding: new(28, 36, 44, 36)).Box("row").Row(gap: 20);
        var words = row.Box("words").Flex().Column(gap: 6, minHeight: 170);
        Marquee.Add(words.Box("name").Tall(70), 52, font: Theme.Title).ShowInCapitals(week.weekName);
        var songs = Level.GetWeekSong(week.index);
        var color = week.index < Level.currentWeek ? Theme.Muted : Theme.Ink;
        for (var i = 0; i < songs.Count; i++)
        {
            var song = Marquee.Add(words.Box("song").Tall(51), 38, color);
            song.Text = string.Create(CultureInfo.InvariantCulture, $"{i + 1}  {songs[i].songName}");
        }

        var side = row.Box("side").Sized(SideWidth, 0).Column(gap: 22);
        var difficulty = side.Plate("difficulty", "chosen").Tall(66).Text("name", 34, Theme.Cream, Align.Center);
        difficulty.Node.Stretch(left: 12, right: 12);
        difficulty.ShowInCapitals(TextUtils.DifficultyName(week.hardMode));
        var state = side.Box("state").Row(align: 0.5f, minHeight: MarkSize);
        if (week.index < Level.currentWeek) state.Mark("check", MarkSize, Theme.Leaf);
        if (isNext) state.Mark("event", MarkSize, Theme.Ink, Theme.Brass);
    }

    /// <summary>Adds the rewards of a week, which react to a press if they can be claimed.</summary>
    public static void AddRewards(this Node page, IReadOnlyList<EventReward> rewards, bool canReceive, Action receive)
    {
        var row = page.Box("gifts").Column(padding: new(0, 52, 0, 52))
            .Plate("gifts", canReceive ? "panel" : "cell-locked").Column(padding: new(30, 36, 34, 36));
        if (canReceive)
        {
            row.Plate("glow", "frame").Stretch(left: -8, right: -8, top: -8).Floating();
            row.Add(new Button { Click = receive });
        }
        var state = rewards[0].IsReceived(Level.eventId) ? "check" : "lock";
        row.AddGifts(rewards, canReceive ? Theme.Ink : Theme.Cream, mark: canReceive ? null : state);
    }

    /// <summary>Adds an arrow from one row to the next.</summary>
    public static void AddArrow(this Node page, bool isOpen)
    {
        var tip = page.Box("arrow").Row(align: 0.5f).Picture("tip", Theme.Picture("tooltip-tip"));
        tip.Color = isOpen ? Theme.Brass : Theme.Mist.Fade(0.4f);
    }

    /// <param name="mark">Icon in the middle of the first row; null for none.</param>
    public static void AddGifts(this Node panel, IReadOnlyList<EventReward> rewards, Base.Color color, string? mark = null)
    {
        var rows = panel.Box("rows").Column(gap: 24);
        foreach (var group in rewards.Chunk(GiftsInRow))
        {
            var row = rows.Box("row").Row();
            for (var i = 0; i < group.Length; i++)
            {
                if (i == group.Length / 2 && mark is not null)
                    row.Mark(mark, MarkSize, mark == "check" ? Theme.Leaf : Theme.Deep);
                var gift = row.Box(group[i].rewardId).Flex().Column(gap: 10);
                Portrait.Add(gift.Box("picture").Row(align: 0.5f), PictureSize, Theme.River).Show(group[i].rewardIcon);
                gift.Caption(KindOf(group[i].rewardType), TextSize.Medium, color, Align.Center);
            }
            mark = null;
        }
    }

    static string KindOf(EventRewardType type) => type switch
    {
        EventRewardType.Companion => "COMPANION",
        EventRewardType.OpponentCharacter => "OPPONENT",
        EventRewardType.ArrowTheme => "ARROW",
        _ => "PLAYER",
    };
}
