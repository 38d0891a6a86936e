using System.Globalization;
using System.Text;
using System.Text.Json;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>Writes charts in the game's two formats.</summary>
public static class ChartWriter
{
    public static string Write(Song song, Level level)
    {
        var taps = ChartMaker.Make(song, level);
        var speed = level.Speed(song.Grade);
        return song.CompactCharts ? WriteTrack(song, taps, speed) : WriteSections(song, taps, speed);
    }

    /// <summary>Writes an imported chart. All of its notes are the player's.</summary>
    public static byte[] Write(ImportedChart imported, Difficulty difficulty)
    {
        var chart = imported.For(difficulty);
        var tempo = chart.Tempo;
        var sections = new List<Section>();
        for (int beat = 0, written = 0; written < chart.Notes.Count;)
        {
            var beats = Math.Min(4, tempo.Spans.Find(span => span.curBeatAtStartTime > beat)?.curBeatAtStartTime - beat ?? 4);
            var end = tempo.TimeOfBeat(beat + beats);
            var notes = chart.Notes.Skip(written).TakeWhile(note => note.start_time < end).ToList();
            var bpm = tempo.BpmAt(tempo.TimeOfBeat(beat + 0.5)); // rounding could give the previous tempo at its start
            sections.Add(new(beats, "true", bpm, notes.Select(note => Row(Math.Round(note.start_time, 4), note.note_id, Math.Round(note.length, 4), note.note_tag, note.midi))));
            (beat, written) = (beat + beats, written + notes.Count);
        }
        return Encoding.UTF8.GetBytes(WriteSections(imported.Title, chart.Bpm, chart.OffsetSpeed / GameConfig.DEFAULT_BOX_SPEED + 1, sections));
    }

    /// <summary>Writes a chart in sections, usually one bar long, each of which belongs to one side.</summary>
    static string WriteSections(Song song, List<Tap> taps, double speed)
    {
        var sections = new List<Section>();
        var isPlayers = false;
        for (var i = 0; i < song.Bars.Count; i++)
        {
            var bar = song.Bars[i];
            var rows = taps.Where(tap => tap.Bar == i).ToList();
            bool opponent = rows.Any(tap => !tap.IsPlayers), player = rows.Any(tap => tap.IsPlayers);
            if (opponent != player) isPlayers = player;
            var split = opponent && player ? bar.Beats / 2 : 0; // both sing, so the bar is split into one section for each
            if (split > 0) AddSection(split, true);
            AddSection(bar.Beats - split, split == 0 && isPlayers);

            void AddSection(int beats, bool side) => sections.Add(new(beats, SideOf(song, side), bar.Bpm,
                rows.Where(tap => tap.IsPlayers == side).Select(tap => Row(tap.Time, tap.Column, tap.Hold, tap.Tag, tap.Key))));
        }
        return WriteSections(song.Title, song.Bars[0].Bpm, speed, sections);
    }

    readonly record struct Section(int Beats, string Side, int Bpm, IEnumerable<string> Rows);

    static string WriteSections(string title, int bpm, double speed, IEnumerable<Section> sections)
    {
        var head = $"{{\"song\":{{\"song\":{Text(title)},\"bpm\":{bpm},\"speed\":{Number(speed)},\"player1\":\"player\",\"player2\":\"opponent\",\"notes\":[\n";
        return head + string.Join(",\n", sections.Select(section =>
        {
            var tempo = section.Bpm == bpm ? "" : $",\"changeBPM\":true,\"bpm\":{bpm = section.Bpm}";
            return $"{{\"sectionBeats\":{section.Beats},\"mustHitSection\":{section.Side}{tempo},\"sectionNotes\":[{string.Join(',', section.Rows)}]}}";
        })) + "\n]}}\n";
    }

    static string Row(double time, int column, double hold, string tag, int key) => $"[{Number(time * 1000)},{column},{Number(hold * 1000)},{Text(tag)},{key}]";

    /// <summary>
    /// Writes a compact chart with a single track. Its keys: g1 track, o1 notes, e1 count, h1 column, f1 side, b1 start, n1
    /// length, q1 tag.
    /// </summary>
    static string WriteTrack(Song song, List<Tap> taps, double speed)
    {
        if (song.Bars.Any(bar => bar.Bpm != song.Bars[0].Bpm)) throw new ScoreError($"{song.Id}: a compact chart can't change its tempo");
        var rows = taps.Select(tap =>
            $"[{{\"h1\":{tap.Column},\"f1\":{SideOf(song, tap.IsPlayers)},\"b1\":{Number(tap.Time)},\"n1\":{Number(tap.Hold)}{(tap.Tag == "" ? "" : $",\"q1\":{Text(tap.Tag)}")},\"midi\":{tap.Key}}}]");
        var offset = (speed - 1) * GameConfig.DEFAULT_BOX_SPEED;
        return $"{{\"bpm\":{song.Bars[0].Bpm},\"speed_offset\":{Number(offset)},\"c1\":0,\"e1\":{taps.Count},\"g1\":[{{\"o1\":[\n{string.Join(",\n", rows)}\n]}}]}}\n";
    }

    static string SideOf(Song song, bool isPlayers) => isPlayers != song.SwapsSides ? "true" : "false";

    static string Text(string value) => $"\"{JsonEncodedText.Encode(value)}\"";

    static string Number(double value) => Math.Round(value, 4).ToString(CultureInfo.InvariantCulture);
}
