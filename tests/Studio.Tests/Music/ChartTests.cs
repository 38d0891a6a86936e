using System.Text;
using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Studio.Music.Charts;
using Hitline.Studio.Music.Check;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Tests.Music;

/// <summary>Checks the charts of every song in the game.</summary>
public sealed class ChartTests
{
    static readonly Song[] Songs = [.. Directory.GetFiles(Repository.Folder("studio/scores"), "*.txt")
        .Where(file => !file.EndsWith("sounds.txt"))
        .Select(ScoreReader.Read)
        .Where(song => song.IsSung)
        .OrderBy(song => song.Grade)];

    public static TheoryData<string> Names => [.. Songs.Select(song => song.Id)];

    static Song Find(string id) => Songs.Single(song => song.Id == id);

    [Theory]
    [MemberData(nameof(Names))]
    public void Shipped_charts_match_their_scores(string id)
    {
        foreach (var level in Level.All)
        {
            var shipped = File.ReadAllText(Repository.Folder($"content/Level/{id}{level.Suffix}.json"));
            Assert.Equal(shipped, ChartWriter.Write(Find(id), level));
        }
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void The_game_plays_the_right_chart_at_every_difficulty(string id) =>
        Assert.All(Enum.GetValues<Difficulty>(),
            difficulty => Assert.True(SongCheck.IsPlayed(Find(id), difficulty), $"{id} on {difficulty}"));

    [Theory]
    [InlineData(90, 147.5, 96)]
    [InlineData(100, 120, 171)]
    public void An_imported_beatmap_keeps_its_tempo_changes(double first, double second, double third)
    {
        const int beats = 37;
        double time = 0;
        var points = string.Concat(new[] { first, second, third }.Select(bpm =>
        {
            var point = FormattableString.Invariant($"{time},{60_000 / bpm},4,1,0,100,1,0\n");
            time += beats * 60_000 / bpm;
            return point;
        }));
        var text = $"osu file format v14\n[TimingPoints]\n{points}[HitObjects]\n64,0,{(int)time},1,0";
        var imported = ImportedChart.Read("tide.osu", Encoding.UTF8.GetBytes(text));
        var read = imported.Chart.Tempo;
        var written = SongChart.Read("tide", ChartWriter.Write(imported, Difficulty.normal)).Tempo;
        Assert.All(Enumerable.Range(0, 3 * beats), beat => Assert.Equal(read.TimeOfBeat(beat), written.TimeOfBeat(beat), 0.001));
    }

    [Theory]
    [InlineData("SongData")]
    [InlineData("SongDataEvent")]
    public void Catalogues_mark_exactly_the_songs_whose_charts_have_swapped_sides(string name)
    {
        var list = Json.Parse(File.ReadAllBytes(Repository.Folder($"content/{name}.json")))["listSong"];
        var catalogue = list.Items.ToDictionary(song => song["id"].Text);
        var turned = catalogue.Where(song => song.Value["isDataSwap"].Bool).Select(song => song.Key);
        var swapped = Songs.Where(song => song.SwapsSides && catalogue.ContainsKey(song.Id)).Select(song => song.Id);
        Assert.Equal(swapped.Order(), turned.Order());
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void The_game_reads_exactly_the_notes_written_to_the_chart(string id)
    {
        var song = Find(id);
        foreach (var level in Level.All)
        {
            var taps = ChartMaker.Make(song, level).Select(tap =>
                (Math.Round(tap.Time, 2), tap.Column, Math.Round(tap.Hold, 2), tap.IsPlayers, tap.Tag, tap.Key));
            var read = SongCheck.ChartOf(song, level).Notes.Select(note =>
                (Math.Round(note.start_time, 2), note.note_id, Math.Round(note.length, 2), note.mustHitSection,
                    note.note_tag, note.midi));
            Assert.Equal(taps.Order(), read.Order());
        }
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void Charts_leave_enough_time_between_notes_and_never_need_three_fingers(string id)
    {
        foreach (var level in Level.All)
        {
            var playersTaps = ChartMaker.Make(Find(id), level).Where(tap => tap.IsPlayers).ToList();
            foreach (var lane in playersTaps.GroupBy(tap => tap.Lane))
                foreach (var (tap, next) in lane.Zip(lane.Skip(1)))
                {
                    var least = tap.Hold > 0 && !level.HasExtras ? .3 : .1;
                    Assert.True(next.Time - tap.Time - tap.Hold >= least,
                        $"{id}{level.Suffix}: two taps on lane {lane.Key} at {tap.Time:F2} and {next.Time:F2} s");
                }
            Assert.True(playersTaps.GroupBy(tap => tap.Time).All(chord => chord.Count() <= 2),
                $"{id}{level.Suffix} needs three fingers");
        }
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void Easy_and_normal_charts_contain_no_notes_that_the_game_would_thin_out(string id)
    {
        foreach (var difficulty in (Difficulty[])[Difficulty.easy, Difficulty.normal])
        {
            var window = (float)(Find(id).Bars[0].BeatLength * GameConfig.NUM_BEAT_COMBINE_NOTE);
            var notes = SongCheck.ChartOf(Find(id), Level.All[(int)difficulty]).Notes.Where(note => note.note_tag == "").ToList();
            Assert.All(notes.Where(note => note.mustHitSection), playersNote =>
                Assert.InRange(notes.Count(note => Math.Abs(note.start_time - playersNote.start_time) <= window), 1, 2));
        }
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void Every_note_can_be_hit(string id) => Assert.All(Enum.GetValues<Difficulty>(), difficulty =>
    {
        var chart = SongCheck.ChartOf(Find(id), Level.All[(int)difficulty]);
        Assert.Equal(new(true, 100), PracticePlayer.PlayFlawlessly(chart, difficulty));
    });

    [Theory]
    [MemberData(nameof(Names))]
    public void Beginners_survive_songs_on_easy_but_not_on_hell(string id)
    {
        const double Beginner = 1.2, LongEnoughToLose = 30;
        var song = Find(id);
        if (song.Grade == 0) return;
        Assert.InRange(SurvivedOf10(song, Difficulty.easy, Beginner), 9, 10);
        if (song.Length >= LongEnoughToLose) Assert.InRange(SurvivedOf10(song, Difficulty.hell, Beginner), 0, 1);
    }

    [Fact]
    public void Later_songs_are_harder()
    {
        foreach (var difficulty in Enum.GetValues<Difficulty>())
        {
            var level = Level.All[(int)difficulty];
            double[] paces = [.. Songs.Select(song => PracticePlayer.PaceFor(SongCheck.ChartOf(song, level), difficulty))];
            Assert.True(paces[1..6].Average() < paces[6..].Average(), $"{difficulty}: {string.Join(' ', paces)}");
            Assert.True(paces[^1] > paces[1] * 1.2, $"{difficulty}: {string.Join(' ', paces)}");
        }
    }

    static int SurvivedOf10(Song song, Difficulty difficulty, double pace)
    {
        var chart = SongCheck.ChartOf(song, Level.All[(int)difficulty]);
        return Enumerable.Range(0, 10).Count(seed => PracticePlayer.Play(chart, difficulty, pace, seed).Survives);
    }
}
