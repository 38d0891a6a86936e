/*
 * Checks playback down to single samples by rendering into memory instead of to a device. A test
 * makes sources through Studio, changes them, lets Run render some time, and then examines the
 * left channel in Left, where Now is the current end of the output. Signals are chosen so that
 * errors show up in numbers: a click of one sample for timing, noise for position, a sine for
 * pitch and smoothness, and a constant level for volume. Changes made between two runs take effect
 * at the sample where the next run begins.
 */
using Hitline.Base;
using Hitline.Tests;

namespace Hitline.Engine.Tests;

public sealed class SoundSourceTests : IDisposable
{
    readonly Studio studio = new();

    /// <summary>
    /// One test replaces Clock.RealTime, which is static and would otherwise affect later tests.
    /// </summary>
    public void Dispose() => Clock.Reset();

    [Fact]
    public void Sounds_start_on_the_exact_sample_at_which_their_frame_begins()
    {
        // Only the first sample is not zero, so the onset marks the exact start of the sound.
        var click = Studio.Make(0.1, i => i == 0 ? 0.25 : 0);
        studio.Run(0.5);
        var began = studio.Now;
        studio.Source(click).Play();
        studio.Source(click).PlayOneShot(click);
        studio.Run();
        studio.Source(click).Play();
        studio.Run(0.2);

        Assert.Equal(began, studio.Onset());
        // Play and PlayOneShot each add 0.25 on the same sample. If one of them came a sample
        // later, this would be 0.25.
        Assert.Equal(0.5, studio.Left[began], 3);
        // The frame rendered in between has 735 samples, 1/60 s at 44100 Hz.
        Assert.Equal(began + 735, studio.Onset(began + 1));
        Assert.Equal(0, studio.Peak(began + 736));
    }

    [Fact]
    public void A_sound_can_be_scheduled_to_an_exact_sample()
    {
        // Real time stands still at 7, so the scheduled start can only be reached through the
        // sound rendered meanwhile.
        Clock.RealTime = () => 7;
        studio.Run();
        var (now, moment) = (studio.Now, Clock.Seconds + 0.5);
        var (source, other) = (studio.Source(Studio.Noise(1)), studio.Source(Studio.Noise(1)));
        source.PlayAt(moment);
        other.PlayAt(moment);
        studio.Run(0.25);
        // A scheduled source already counts as playing while it waits, with its position still at
        // 0.
        Assert.Equal((true, 0.0), (source.IsPlaying, source.Position));
        studio.Run(0.5);
        Assert.Equal(source.Position, other.Position);
        Assert.Equal(now + Mixer.Rate / 2, studio.Onset());
    }

    [Fact]
    public void Two_tracks_stay_in_sync_through_pauses_seeks_and_speed_changes()
    {
        var track = Studio.Noise(5);
        // The inverted copy cancels the original exactly as long as both play the same sample, so
        // any drift between them becomes audible.
        var mirrored = new Sound("mirrored", [.. track.Samples.ToArray().Select(sample => (short)-sample)]);
        SoundSource[] tracks = [studio.Source(track), studio.Source(mirrored)];
        Action<SoundSource>[] steps =
        [
            source => source.Play(), source => source.Pause(), source => source.Play(), source => source.Position = 2.3,
            source => source.Pitch = 1.37f, source => source.Pause(), source => source.Position = 0.7, source => source.Play(),
            source => source.Pitch = 1,
        ];
        foreach (var step in steps)
        {
            foreach (var source in tracks) step(source);
            studio.Run(0.21);
            Assert.Equal(tracks[0].Position, tracks[1].Position);
        }
        Assert.Equal(0, studio.Peak(0), 6);

        // Muting one track must make the other audible, which proves that the silence above came
        // from cancellation and not from missing sound.
        tracks[1].Volume = 0;
        studio.Run(0.1);
        Assert.True(studio.Peak(studio.Now - 1000) > 0.4);
    }

    [Fact]
    public void A_paused_clip_resumes_at_the_next_sample()
    {
        var noise = Studio.Noise(2);
        var source = studio.Source(noise);
        source.Play();
        studio.Run(0.5);
        source.Pause();
        var paused = studio.Now;
        studio.Run(0.5);
        var position = source.Position;
        source.Play();
        var resumed = studio.Now;
        studio.Run(0.5);

        Assert.Equal(paused, position * Mixer.Rate, 6);
        // The first 1500 samples after the pause, about 34 ms, are left out because the sound may
        // fade there instead of breaking off.
        Assert.Equal(0, studio.Peak(paused + 1500, resumed));
        // Skips the same stretch after resuming. The clip's samples alternate between left and
        // right, so the left one of frame n is at n * 2.
        for (var i = 1500; i < 3000; i++)
            Assert.Equal(noise.Samples[(paused + i) * 2] / 32768f, studio.Left[resumed + i], 4);
    }

    [Fact]
    public void Pitch_sets_the_playback_speed()
    {
        var source = studio.Source(Studio.Sine(440, 4));
        source.Pitch = 2;
        source.Play();
        studio.Run(1);

        Assert.Equal(2, source.Position, 6);
        Assert.Equal(880, Crossings(0), 1.0);

        source.Pitch = 0.5f;
        studio.Run(1);
        // One second at double speed covers 2 s of the clip, and another at half speed adds 0.5 s.
        Assert.Equal(2.5, source.Position, 6);
        Assert.Equal(220, Crossings(Mixer.Rate), 1.0);

        // A sine rises through zero once per period, so the count over one second is its frequency
        // in Hz.
        int Crossings(int from) => Enumerable.Range(from + 1, studio.Now - from - 1)
            .Count(i => studio.Left[i - 1] < 0 && studio.Left[i] >= 0);
    }

    [Fact]
    public void A_finished_clip_is_silent_and_keeps_its_position_until_it_is_played_again()
    {
        var source = studio.Source(Studio.Noise(0.5));
        // A position set before playing is where Play begins. The remaining 0.25 s are 11025
        // samples, after which the output must be silent.
        source.Position = 0.25;
        Assert.Equal(0.25, source.Position);
        source.Play();
        Assert.True(source.IsPlaying);
        studio.Run(0.2);
        Assert.True(source.IsPlaying);
        studio.Run(0.2);

        Assert.False(source.IsPlaying);
        Assert.Equal(0.5, source.Position);
        Assert.Equal(0, studio.Peak(11025 + 1));

        // At the end of the clip, Play starts over from 0 instead of stopping again at once.
        source.Play();
        Assert.Equal(0, source.Position);
        studio.Run(0.1);
        Assert.Equal(0.1, source.Position, 6);

        source.Stop();
        Assert.Equal((false, 0.0), (source.IsPlaying, source.Position));
    }

    [Theory]
    [InlineData(-3, 0)]
    [InlineData(99, 2)]
    [InlineData(double.NaN, 0)]
    public void Seek_positions_are_clamped_to_the_clip(double sought, double expected)
    {
        var source = studio.Source(Studio.Noise(2));
        source.Position = sought;
        Assert.Equal(expected, source.Position);
        source.Play();
        studio.Run(0.1);
        // A source placed at the very end has nothing left to play and stays at 2. The others
        // begin at 0 and advance by 0.1 s.
        Assert.Equal(expected == 2 ? 2 : 0.1, source.Position, 6);
    }

    [Fact]
    public void A_looping_clip_repeats_without_a_gap_or_click()
    {
        // The clip holds 220.5 periods, so it ends as well as begins at a zero crossing and the
        // wave makes no jump where it repeats.
        var source = studio.Source(Studio.Sine(441, 0.5));
        source.Loop = true;
        source.Play();
        studio.Run(1.75);

        Assert.True(source.IsPlaying);
        // 1.75 s are three and a half rounds of 0.5 s. The next check compares a sample with the
        // one three rounds, or 3 * 22050 samples, later.
        Assert.Equal(0.25, source.Position, 6);
        Assert.Equal(studio.Left[1234], studio.Left[1234 + 3 * 22050], 5);
        Assert.True(studio.Steepest() < 0.033f);
    }

    [Fact]
    public void One_shots_overlap_and_they_follow_the_volume_and_stop_with_their_source()
    {
        var flat = Studio.Make(1, _ => 0.25);
        var source = studio.Source();
        source.Volume = 0.5f;
        source.PlayOneShot(flat);
        studio.Run(0.25);
        Assert.Equal(0.125, studio.Left[^1], 3);
        source.PlayOneShot(flat, 0.5f);
        studio.Run(0.25);
        // The second shot adds 0.25 * 0.5 * 0.5 = 0.0625 to the 0.125 of the first. With the
        // source at full volume the sum doubles to 0.375, so a change of volume also reaches shots
        // that are already playing.
        Assert.Equal(0.1875, studio.Left[^1], 3);
        source.Volume = 1;
        studio.Run(0.25);
        Assert.Equal(0.375, studio.Left[^1], 3);
        // After 1.05 s the first shot is over. The second started 0.25 s later and still adds 0.25
        // * 0.5 = 0.125.
        studio.Run(0.3);
        Assert.Equal(0.125, studio.Left[^1], 3);
        Assert.True(source.IsPlaying);

        source.Stop();
        studio.Run(0.1);
        Assert.Equal(0, studio.Left[^1]);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Pausing_seeking_stopping_and_changing_the_volume_cause_no_clicks()
    {
        var source = studio.Source(Studio.Sine(200, 5));
        // Each step is followed by a short run, so its effect is heard before the next one. A
        // sudden cut of the sine at a high point would exceed the limit below, while a short fade
        // stays under it.
        Action[] steps =
        [
            source.Play, source.Pause, () => source.Play(), () => source.Position = 1.2345, () => source.Volume = 0.1f,
            () => source.Volume = 1, studio.Sounds.Suspend, studio.Sounds.Resume, source.Stop,
        ];
        foreach (var step in steps)
        {
            step();
            studio.Run(0.0613);
        }
        // the sine itself changes by up to 0.0143 per sample
        Assert.True(studio.Steepest() < 0.025f, $"{studio.Steepest()}");
    }

    [Fact]
    public void A_mix_that_is_too_loud_is_turned_down_instead_of_clipped()
    {
        // Three equal sines that start together add up to a peak of 1.8, well above the limit of
        // 1.
        var sources = Enumerable.Range(0, 3).Select(_ => studio.Source(Studio.Sine(200, 2, level: 0.6))).ToArray();
        foreach (var source in sources) source.Play();
        studio.Run(0.5);
        var wave = studio.Left.TakeLast(Mixer.Rate / 10).Select(Math.Abs).Order().ToList();
        Assert.InRange(wave[^1], 0.95f, 1);
        // Half of the samples of a sine lie below sin 45°, or 0.707 of its peak. Clipping would
        // flatten the top and push this ratio up.
        Assert.Equal(Math.Sqrt(0.5), wave[wave.Count / 2] / wave[^1], 0.02); // still a sine
        sources[0].Stop();
        sources[1].Stop();
        // Gives the mixer a second to return to full level, at which the remaining sine peaks at
        // 0.6 again.
        studio.Run(1);
        Assert.Equal(0.6, studio.Peak(studio.Now - Mixer.Rate / 10), 2);
    }

    [Fact]
    public void Suspended_sound_resumes_at_the_same_position()
    {
        var source = studio.Source(Studio.Noise(2));
        source.Play();
        studio.Run(0.5);
        studio.Sounds.Suspend();
        // Time passes while suspended, but the position stays put and the source still counts as
        // playing.
        studio.Run(3);
        Assert.Equal(0.5, source.Position, 6);
        Assert.True(source.IsPlaying);
        studio.Sounds.Resume();
        studio.Run(0.5);
        Assert.Equal(1, source.Position, 6);
    }

    [Fact]
    public void The_audio_thread_allocates_nothing()
    {
        var sources = Enumerable.Range(0, 8).Select(_ => studio.Source(Studio.Noise(5))).ToArray();
        var buffer = new float[1024];
        // Covers one-shots alone at normal speed, then clips together with one-shots at double and
        // triple speed.
        for (var kind = 0; kind < 3; kind++)
        {
            var least = long.MaxValue;
            for (var round = 0; round < 60; round++)
            {
                foreach (var source in sources)
                {
                    source.Pitch = 1 + kind;
                    source.PlayOneShot(sources[0].Clip!);
                    if (kind == 0) source.Stop();
                    else source.Play();
                }
                studio.Sounds.Submit();
                // Only Fill is measured, with Submit and Update kept outside. The least of 60
                // rounds counts, so an occasional allocation from elsewhere does not fail the
                // test, but one that Fill makes in each round does.
                least = Math.Min(least, Allocations.Least(() => studio.Sounds.Mixer.Fill(buffer), rounds: 1));
                studio.Sounds.Update(0);
            }
            Assert.Equal(0, least);
        }
    }
}
