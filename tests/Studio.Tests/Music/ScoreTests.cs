using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Tests.Music;

public sealed class ScoreTests
{
    /// <summary>
    /// Reads a score in C at 60 beats per minute, with one bar per chord, so that a beat lasts a second and degree 1 is key 72.
    /// </summary>
    static Song Read(params string[] lines) => ScoreReader.Read("song", ["bpm 60", "pattern still", "kick . . . .", .. lines]);

    static string Describe(Song song, Part part) =>
        string.Join(' ', song.NotesOf(part).Select(note => $"{note.Key}@{note.Start:0.##}-{note.End:0.##}"));

    [Theory]
    [InlineData("1 3 5 1'", "72@0-1 76@1-2 79@2-3 84@3-4")]
    [InlineData("12 345 . 7,b", "72@0-0.5 74@0.5-1 76@1-1.33 77@1.33-1.67 79@1.67-2 70@3-4")]
    [InlineData("1 - - .", "72@0-3")]
    [InlineData(". 4# .1 -", "78@1-2 72@2.5-4")]
    public void Symbols_within_a_beat_share_its_time_evenly(string bar, string notes) =>
        Assert.Equal(notes, Describe(Read("= a still 1", "P " + bar), Part.Player));

    [Fact]
    public void Phrases_can_be_transposed_and_hold_notes_across_bar_lines()
    {
        var song = Read("let up = 1 2 3 - | - . . .", "= a still 1 1 1 1", "P up | up+2");
        Assert.Equal("72@0-1 74@1-2 76@2-5 76@8-9 77@9-10 79@10-13", Describe(song, Part.Player));
        Assert.Equal([false, false, true, false, false, true], song.Notes.Select(note => note.EndsPhrase));
    }

    [Fact]
    public void Swing_delays_off_beats_but_not_triplets()
    {
        var song = Read("swing 60", "= a still 1", "P 12 123 1 1");
        Assert.Equal([0, .6, 1, 1.33, 1.67, 2, 3], song.Notes.Select(note => Math.Round(note.Start, 2)));
    }

    [Fact]
    public void Tempo_and_key_changes_apply_to_everything_after_them()
    {
        var song = Read("= a still 1", "bpm 120", "key G minor", "= b still 1", "P 3 . . .");
        Assert.Equal("70@4-4.5", Describe(song, Part.Player)); // B flat above the G below C, as keys above F are an octave lower
    }

    [Fact]
    public void The_example_song_in_the_studio_README_can_be_read()
    {
        var lines = File.ReadAllLines(Repository.Folder("studio/README.md"))
            .SkipWhile(line => line != "title My Song")
            .TakeWhile(line => line != "```");
        Assert.True(ScoreReader.Read("my-song", [.. lines]).IsSung);
    }

    [Theory]
    [InlineData("P 1 2 3", "line 5", "3 beats")]
    [InlineData("P 1 2 3 4 | 1 2 3 4", "line 5", "2 bars")]
    [InlineData("P 1 2 x% 4", "line 5", "x%")]
    [InlineData("P tune", "line 5", "tune")]
    [InlineData("P 1 x 3 4", "line 5", "'x'")]
    [InlineData("kick q . . .", "line 5", "q")]
    [InlineData("bass x . x .", "line 5", "x")]
    [InlineData("tap hurt . . 9 .", "line 5", "9")]
    [InlineData("sing P", "line 5", "syllables")]
    [InlineData("sing P dax", "line 5", "dax")]
    [InlineData("band bass=tuba", "line 5", "tuba")]
    [InlineData("band flute=reed", "line 5", "flute")]
    [InlineData("kik x . . .", "line 5", "kik")]
    [InlineData("bpm fast", "line 5", "fast")]
    public void Score_errors_name_their_line_and_cause(string line, params string[] named)
    {
        var error = Assert.Throws<ScoreError>(() => Read("= a still 1", line));
        Assert.All(named, word => Assert.Contains(word, error.Message));
    }

    [Fact]
    public void A_groove_that_does_not_fill_the_bar_is_reported_where_it_is_played() =>
        Assert.Contains("line 5: 'x .' has 2 beats", Assert.Throws<ScoreError>(() => Read("hat x .", "= a still 1")).Message);
}
