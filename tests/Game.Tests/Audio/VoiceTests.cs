using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Game.Tests;

/// <summary>Measures in the mixer's output what characters sing.</summary>
public sealed class VoiceTests : GameTest
{
    readonly List<float> heard = [];

    public VoiceTests() => AudioTest.Record(heard);

    Character Singer(string id)
    {
        var singer = Cast.Build(id).Get<Character>()!;
        singer.Node.SetParent(NewNode(id));
        singer.InitSoundFont(new LevelData(), force: true);
        singer.SoundFont!.offsetKey = 0;
        Run();
        return singer;
    }

    static BoxBaseData Note(int key, float length) => new() { midi = key, length = length };

    /// <summary>Returns how strong a tone is in a part of the output, as a fraction of the whole sound.</summary>
    double Strength(double hertz, double from, double seconds = 0.5)
    {
        var (sine, cosine, all) = (0.0, 0.0, 0.0);
        var first = (int)(from * Mixer.Rate);
        for (var i = 0; i < (int)(seconds * Mixer.Rate); i++)
        {
            var (sample, angle) = (heard[first + i], 2 * Math.PI * hertz * i / Mixer.Rate);
            (sine, cosine, all) = (sine + sample * Math.Sin(angle), cosine + sample * Math.Cos(angle), all + sample * sample);
        }
        return (sine * sine + cosine * cosine) * 2 / (all * seconds * Mixer.Rate + 1e-9);
    }

    [Fact]
    public void Two_characters_sing_at_the_same_time_at_their_own_pitches()
    {
        var (rio, klatch) = (Singer("rio"), Singer("klatch"));
        rio.Sing(Note(76, 1));   // 659.3 Hz
        klatch.Sing(Note(60, 1)); // 261.6 Hz
        Run(1);
        Assert.All([659.3, 261.6], hertz =>
        {
            var here = Enumerable.Range(-8, 17).Max(shift => Strength(hertz + shift, 0.2, 0.2));
            Assert.True(here > 5 * Strength(hertz * 1.2, 0.2, 0.2), $"{hertz} Hz: {here}");
        });
    }

    [Fact]
    public void A_sung_note_is_held_for_its_length_without_clicks_and_then_fades_out()
    {
        var rio = Singer("rio");
        rio.Sing(Note(76, 4));
        Run(5);
        Assert.InRange(Loudness(3.9), Loudness(1) * 0.6, Loudness(1) * 1.6);
        Assert.Equal(0, Loudness(4.5));
        var steps = heard.Skip(Mixer.Rate / 2).Zip(heard.Skip(Mixer.Rate / 2 + 1), (a, b) => Math.Abs(a - b)).ToList();
        Assert.True(steps.Max() < 3 * steps.Take(Mixer.Rate / 4).Max(), "the loop clicks");

    }

    double Loudness(double at) => heard.Skip((int)(at * Mixer.Rate)).Take(4410).Average(Math.Abs);

    [Theory]
    [InlineData(0, 0)]
    [InlineData(40000, 40000)]
    [InlineData(40000, 30000)]
    public void A_sound_font_region_without_a_valid_loop_is_played_once(int loopStart, int loopEnd)
    {
        var rio = Singer("rio");
        var last = rio.SoundFont!.Items[^1];
        last.end = 0;
        last.loop_start = loopStart == 0 ? 0 : last.offset + loopStart;
        last.loop_end = loopEnd == 0 ? 0 : last.offset + loopEnd;
        rio.Sing(Note(last.key, 4));
        Run(4);
        Assert.True(Loudness(1) > 0.01);
        Assert.Equal(0, Loudness(2.5));
    }
}
