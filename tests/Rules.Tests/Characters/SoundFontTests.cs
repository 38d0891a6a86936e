using Hitline.Rules.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Tests.Characters;

public class SoundFontTests
{
    const string Keys = """
        [{"key":67},{"key":60,"unknown":1},{"key":64},{"lokey":0,"hikey":127,"pitch_keycenter":50},{"tune":3}]
        """;
    const string Ranges = """[{"lokey":40,"hikey":59,"pitch_keycenter":50},{"lokey":60,"hikey":80,"pitch_keycenter":70}]""";

    [Theory]
    [InlineData(Keys, 64, 64)]
    [InlineData(Keys, 62, 64)]
    [InlineData(Keys, 50, 60)]
    [InlineData(Keys, 80, 67)]
    [InlineData(Ranges, 59, 50)]
    [InlineData(Ranges, 60, 70)]
    [InlineData(Ranges, 99, 70)]
    [InlineData("[]", 60, null)]
    [InlineData("{\"key\":60}", 60, null)]
    [InlineData("[{", 60, null)]
    public void The_nearest_sampled_key_is_used(string text, int key, int? root) =>
        Assert.Equal(root, new SoundFontData("voice", text).FindRegion(key)?.RootKey);

    [Theory]
    [InlineData(60, 1)]
    [InlineData(72, 2)]
    [InlineData(73, 1.0595)]
    [InlineData(48, 0.5)]
    [InlineData(47, 0.9439)]
    public void Samples_are_transposed_by_at_most_one_octave(int key, double pitch) =>
        Assert.Equal(pitch, SoundFontData.PitchOf(new() { key = 60 }, key), 4);

    [Fact]
    public void A_melody_note_is_sung_by_the_side_with_a_chart_note_close_to_it()
    {
        // At 120 bpm, from 0.1 s before a note of the chart to 0.25 s after it
        var chart = Level("""[[10000,0,0]]""", "true", """[[12000,1,0]]""", "false");
        const string sung = """[[9850,0,0,"",60],[9950,0,0,"",62],[10200,0,0,"",65],[10260,0,0,"",70],[12100,0,0,"",50]]""";
        var melody = Level(sung, "true", "[]", "false");
        melody.PrepareVoiceData(chart, 0.2f, 0.5f, swapSides: false);
        Assert.Equal("PPPPO", string.Concat(melody.boxes.Select(box => box.isPlayerVoice ? 'P' : 'O')));
        Assert.Equal((64, 50), (melody.averagePlayerMidi, melody.averageOpMidi));
    }

    [Fact]
    public void In_a_duet_each_side_sings_its_own_melody()
    {
        var chart = Level("""[[10000,0,0]]""", "true", """[[10010,1,0],[12000,1,0]]""", "false");
        var melody = Level(
            """[[10000,0,0,"",72],[12000,0,0,"",74]]""", "true", """[[10000,1,0,"",60],[12000,1,0,"",62]]""", "false");
        melody.PrepareVoiceData(chart, 0.2f, 0.5f, swapSides: false);
        var notes = melody.boxes.OrderBy(box => box.start_time).ThenByDescending(box => box.midi).Select(box =>
            $"{box.midi} {(box.isPlayerVoice ? "P" : "")}{(box.isOpVoice ? "O" : "")}{(box.isDuet ? " duet" : "")}");
        Assert.Equal(["72 P duet", "60 O duet", "74 P", "62 O"], notes);
    }

    static LevelData Level(string first, string firstSide, string second, string secondSide)
    {
        var text = $$$"""
            {"song":{"bpm":120,"speed":1,"notes":[
                {"sectionNotes":{{{first}}},"mustHitSection":{{{firstSide}}},"lengthInSteps":16},
                {"sectionNotes":{{{second}}},"mustHitSection":{{{secondSide}}},"lengthInSteps":16}]}}
            """;
        var level = new LevelData();
        Assert.True(level.Init(SongChart.Read("test", System.Text.Encoding.UTF8.GetBytes(text))));
        return level;
    }
}
