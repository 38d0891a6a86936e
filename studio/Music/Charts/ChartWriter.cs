using System.Globalization;
using System.Text;
using System.Text.Json;
using Hitline.Rules.Config;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>Writes charts in the game's two formats.</summary>
public static class ChartWriter
{
    public static string Write(Song song, Level level)
    {
        var taps = ChartMaker.Make(song, level);
        double speed = level.Speed(song.Grade);
        return song.CompactCharts ? WriteTrack(song, taps, speed) : WriteSections(song, taps, speed);
    }

    /// <summary>Sections that belong to one side each, usually a bar long.</summary>
    static string WriteSections(Song song, List<Tap> taps, double speed)
    {
        var text = new StringBuilder();
        text.Append($"{{\"song\":{{\"song\":{Text(song.Title)},\"bpm\":{song.Bars[0].Bpm},\"speed\":{Number(speed)},\"player1\":\"player\",\"player2\":\"opponent\",\"notes\":[");
        bool isPlayers = false;
        int bpm = song.Bars[0].Bpm;
        for (int i = 0; i < song.Bars.Count; i++)
        {
            var bar = song.Bars[i];
            var rows = taps.Where(tap => tap.Bar == i).ToList();
            bool opponent = rows.Any(tap => !tap.IsPlayers), player = rows.Any(tap => tap.IsPlayers);
            if (opponent != player) isPlayers = player;
            int split = opponent && player ? bar.Beats / 2 : 0; // both sing: the bar is split into a section for each
            if (split > 0) AddSection(split, true);
            AddSection(bar.Beats - split, split == 0 && isPlayers);

            void AddSection(int beats, bool side)
            {
                string tempo = bar.Bpm == bpm ? "" : $",\"changeBPM\":true,\"bpm\":{bpm = bar.Bpm}";
                string notes = string.Join(',', rows.Where(tap => tap.IsPlayers == side).Select(Row));
                text.Append($"{(i == 0 && text[^1] == '[' ? "" : ",")}\n{{\"sectionBeats\":{beats},\"mustHitSection\":{SideOf(song, side)}{tempo},\"sectionNotes\":[{notes}]}}");
            }
        }
        return text.Append("\n]}}\n").ToString();
    }

    static string Row(Tap tap) => $"[{Number(tap.Time * 1000)},{tap.Column},{Number(tap.Hold * 1000)},{Text(tap.Tag)},{tap.Key}]";

    /// <summary>One track under short keys: g1 track, o1 notes, e1 count, h1 column, f1 side, b1 start, n1 length, q1 tag.</summary>
    static string WriteTrack(Song song, List<Tap> taps, double speed)
    {
        if (song.Bars.Any(bar => bar.Bpm != song.Bars[0].Bpm)) throw new ScoreError($"{song.Id}: a compact chart keeps one tempo");
        var rows = taps.Select(tap =>
            $"[{{\"h1\":{tap.Column},\"f1\":{SideOf(song, tap.IsPlayers)},\"b1\":{Number(tap.Time)},\"n1\":{Number(tap.Hold)}{(tap.Tag == "" ? "" : $",\"q1\":{Text(tap.Tag)}")},\"midi\":{tap.Key}}}]");
        double offset = (speed - 1) * GameConfig.DEFAULT_BOX_SPEED;
        return $"{{\"bpm\":{song.Bars[0].Bpm},\"speed_offset\":{Number(offset)},\"c1\":0,\"e1\":{taps.Count},\"g1\":[{{\"o1\":[\n{string.Join(",\n", rows)}\n]}}]}}\n";
    }

    static string SideOf(Song song, bool isPlayers) => isPlayers != song.SwapsSides ? "true" : "false";

    static string Text(string value) => $"\"{JsonEncodedText.Encode(value)}\"";

    static string Number(double value) => Math.Round(value, 4).ToString(CultureInfo.InvariantCulture);
}
