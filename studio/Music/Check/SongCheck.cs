using System.Text;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Studio.Music.Charts;
using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;

namespace Hitline.Studio.Music.Check;

/// <summary>Measures a song and its charts, and reports the results to the composer in a few lines.</summary>
public static class SongCheck
{
    public static string Of(Song song)
    {
        var text = new StringBuilder($"{song.Title}\n");
        foreach (var level in Level.All) text.Append(Describe(song, level));
        text.Append(Describe(song, Recording.Of(song)));
        return text.ToString();
    }

    /// <summary>Returns a song's chart as the game reads it, with each note on the side that plays it.</summary>
    public static SongChart ChartOf(Song song, Level level)
    {
        var chart = SongChart.Read(song.Id + level.Suffix, Encoding.UTF8.GetBytes(ChartWriter.Write(song, level)));
        foreach (var note in chart.Notes) note.mustHitSection ^= song.SwapsSides;
        return chart;
    }

    /// <summary>Whether the game plays the song's own chart at a difficulty, on the stage that the song has there.</summary>
    public static bool IsPlayed(Song song, Difficulty difficulty)
    {
        var stage = StageRecord.Load(song.Id, TextUtils.ContentSuffix(difficulty));
        var setup = new RunSetup(new(new() { id = song.Id }, gameDifficultMode: difficulty), stage);
        var played = setup.LoadLevel().boxesOriginal;
        var made = ChartOf(song, Level.All[(int)difficulty]).Notes;
        return played.Select(note => note.start_time).SequenceEqual(made.Select(note => note.start_time));
    }

    static string Describe(Song song, Level level)
    {
        var difficulty = (Difficulty)Array.IndexOf(Level.All, level);
        var chart = ChartOf(song, level);
        var playersNotes = chart.Notes.Where(note => note.mustHitSection && note.note_tag == "").ToList();
        var sungBars = song.Bars.Where((_, i) => song.Notes.Any(note => note.Part == Part.Player && note.Bar == i));
        var singing = sungBars.Sum(bar => bar.End - bar.Start);
        var pace = PracticePlayer.PaceFor(chart, difficulty);
        var held = playersNotes.Count(note => note.length > 0);
        var numbers = $"  {difficulty,-6} {playersNotes.Count,3} notes, {held,2} held, {playersNotes.Count / singing:F1} a second"
            + $"; needs a pace of {pace:F2}";
        if (IsPlayed(song, difficulty)) return numbers + "\n";
        return $"{numbers}; the game plays another chart:"
            + $" to use this one, add it to noteDatas in content/maps/{song.Id}.json\n";
    }

    static string Describe(Song song, Recording recording)
    {
        var check = new SoundCheck(song, recording);
        var loudness = Loudness.Of(recording.Band, recording.Voices);
        var peak = Loudness.TruePeak(recording.Band, recording.Voices);
        double[] late = [.. check.Lateness().Select(Math.Abs).Order()];
        double[] clear = [.. check.Clearness().Order()];
        return $"  {loudness:F1} LUFS, peak {peak:F1} dB;"
            + $" notes start within {late[late.Length * 9 / 10]:F1} ms of their time, at worst {late[^1]:F1} ms;"
            + $" voices {clear[clear.Length / 2]:F1} dB above the band,"
            + $" a tenth of their notes below {clear[clear.Length / 10]:F1} dB\n"
            + $"  the player is {check.Side(Part.Player):F1} dB louder on the left,"
            + $" the opponent {-check.Side(Part.Opponent):F1} dB on the right;"
            + $" the volume of their notes varies by {check.Accents(Part.Player):F1} and {check.Accents(Part.Opponent):F1} dB;"
            + $" the last chorus is {check.Rise():F1} dB louder than the first call\n";
    }
}
