/*
 * Turns taps into JSON text. For a song, ChartMaker supplies the taps, and the song decides
 * between a compact track and sections; an imported chart is cut into sections directly. Both
 * kinds of sections end up in the same writer, which follows the tempo from one to the next.
 * Sections hold times in milliseconds, the compact track in seconds.
 */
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
        var beat = 0;
        var written = 0;
        // Runs until the last note is written, so silent stretches before it still get their
        // sections, and a chart without notes gets none. The notes must be in order of time, as
        // each round skips those already written and stops at the first one past its end.
        while (written < chart.Notes.Count)
        {
            var change = tempo.Spans.Find(span => span.curBeatAtStartTime > beat);
            // A section ends early at a tempo change, since it can hold only one tempo: from beat
            // 8 with a change at beat 10, it is 2 beats long. The spans must be in order, because
            // Find takes the first later one.
            var beats = change is null ? 4 : Math.Min(4, change.curBeatAtStartTime - beat);
            var end = tempo.TimeOfBeat(beat + beats);
            var notes = chart.Notes.Skip(written).TakeWhile(note => note.start_time < end).ToList();
            var bpm = tempo.BpmAt(tempo.TimeOfBeat(beat + 0.5)); // rounding could give the previous tempo at its start
            var rows = notes.Select(note =>
                Row(Math.Round(note.start_time, 4), note.note_id, Math.Round(note.length, 4), note.note_tag, note.midi));
            sections.Add(new(beats, "true", bpm, rows));
            beat += beats;
            written += notes.Count;
        }
        // The reverse of the offset in WriteTrack: an offset of zero is speed 1.
        var speed = chart.OffsetSpeed / GameConfig.DEFAULT_BOX_SPEED + 1;
        return Encoding.UTF8.GetBytes(WriteSections(imported.Title, chart.Bpm, speed, sections));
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
            // A bar with no taps, or with taps of both sides, leaves this unchanged, so silent
            // bars stay with the side that sang last.
            if (opponent != player) isPlayers = player;
            var split = opponent && player ? bar.Beats / 2 : 0; // both sing, so the bar is split into one section for each
            // The player's section comes first: a bar of 3 beats gives the player 1 and the
            // opponent 2. Either section takes all taps of its side in the bar, with their own
            // times, even those outside its beats.
            if (split > 0) AddSection(split, true);
            AddSection(bar.Beats - split, split == 0 && isPlayers);

            void AddSection(int beats, bool side)
            {
                var sideTaps = rows.Where(tap => tap.IsPlayers == side);
                var written = sideTaps.Select(tap => Row(tap.Time, tap.Column, tap.Hold, tap.Tag, tap.Key));
                sections.Add(new(beats, SideOf(song, side), bar.Bpm, written));
            }
        }
        return WriteSections(song.Title, song.Bars[0].Bpm, speed, sections);
    }

    /// <summary>
    /// Side is the finished JSON word true or false, and Rows are finished JSON arrays, so they are
    /// written without escaping.
    /// </summary>
    readonly record struct Section(int Beats, string Side, int Bpm, IEnumerable<string> Rows);

    static string WriteSections(string title, int bpm, double speed, IEnumerable<Section> sections)
    {
        var name = Text(title);
        // Has to be built before the sections are joined, because Describe changes bpm and the
        // head needs the opening tempo.
        var head = $$"""
            {"song":{"song":{{name}},"bpm":{{bpm}},"speed":{{Number(speed)}},"player1":"player","player2":"opponent","notes":[

            """;
        return head + string.Join(",\n", sections.Select(Describe)) + "\n]}}\n";

        string Describe(Section section)
        {
            var tempo = "";
            // The parameter bpm serves as the tempo reached so far, so sections must be described
            // once and in order. After an opening tempo of 120, sections at 120, 140, 140 and 120
            // write a change in the second and the fourth.
            if (section.Bpm != bpm)
            {
                bpm = section.Bpm;
                tempo = $",\"changeBPM\":true,\"bpm\":{bpm}";
            }
            var rows = string.Join(',', section.Rows);
            return $$"""
                {"sectionBeats":{{section.Beats}},"mustHitSection":{{section.Side}}{{tempo}},"sectionNotes":[{{rows}}]}
                """;
        }
    }

    static string Row(double time, int column, double hold, string tag, int key) =>
        $"[{Number(time * 1000)},{column},{Number(hold * 1000)},{Text(tag)},{key}]";

    /// <summary>
    /// Writes a compact chart with a single track. Its keys: g1 track, o1 notes, e1 count, h1 column, f1 side, b1 start, n1
    /// length, q1 tag.
    /// </summary>
    static string WriteTrack(Song song, List<Tap> taps, double speed)
    {
        // This format has room for one tempo only, so a song with several is refused rather than
        // written out of time.
        if (song.Bars.Any(bar => bar.Bpm != song.Bars[0].Bpm))
            throw new ScoreError($"{song.Id}: a compact chart can't change its tempo");
        var offset = (speed - 1) * GameConfig.DEFAULT_BOX_SPEED;
        return $$"""
            {"bpm":{{song.Bars[0].Bpm}},"speed_offset":{{Number(offset)}},"c1":0,"e1":{{taps.Count}},"g1":[{"o1":[
            {{string.Join(",\n", taps.Select(Describe))}}
            ]}]}

            """;

        string Describe(Tap tap)
        {
            var side = SideOf(song, tap.IsPlayers);
            // An empty tag is left out here, whereas Row writes it as an empty string to keep the
            // places in its array.
            var tag = tap.Tag == "" ? "" : $",\"q1\":{Text(tap.Tag)}";
            var (start, length) = (Number(tap.Time), Number(tap.Hold));
            return $$"""[{"h1":{{tap.Column}},"f1":{{side}},"b1":{{start}},"n1":{{length}}{{tag}},"midi":{{tap.Key}}}]""";
        }
    }

    /// <summary>
    /// The comparison flips the side when the song swaps them: a player's tap gives true normally
    /// and false when swapped.
    /// </summary>
    static string SideOf(Song song, bool isPlayers) => isPlayers != song.SwapsSides ? "true" : "false";

    /// <summary>
    /// The encoder escapes quotes and control characters but adds no surrounding quotes, so they
    /// are put around it here.
    /// </summary>
    static string Text(string value) => $"\"{JsonEncodedText.Encode(value)}\"";

    /// <summary>
    /// The invariant culture keeps the decimal point; a system set to decimal commas would
    /// otherwise break the JSON.
    /// </summary>
    static string Number(double value) => Math.Round(value, 4).ToString(CultureInfo.InvariantCulture);
}
