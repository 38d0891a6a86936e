/*
 * Tests how sound files are loaded, using sample files and files that the tests write, shorten or
 * damage themselves. Loading goes on in the background: the Load helper keeps stepping the loop
 * until the sound is ready or has an error, and then returns it for inspection. Save puts made-up
 * data into a folder that belongs to one test. The static loop is reset before and after each
 * test, so that no sounds or sources carry over.
 */
namespace Hitline.Engine.Tests;

/// <summary>
/// Test classes in the same xUnit collection do not run in parallel, which matters because Loop and
/// SoundSystem.Main are static.
/// </summary>
[Collection("Static state")]
public sealed class SoundFileTests : IDisposable
{
    static readonly string samples = Path.Combine(AppContext.BaseDirectory, "Sound", "Files");

    /// <summary>
    /// xUnit creates a new instance for each test case, so each gets its own folder, which Dispose
    /// deletes.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;

    public SoundFileTests() => Loop.Reset();

    public void Dispose()
    {
        Loop.Reset();
        Directory.Delete(folder, recursive: true);
    }

    // Each file holds a 2000 Hz burst that starts after exactly 0.25 s.
    [Theory]
    [InlineData("burst.ogg")]
    [InlineData("untagged.mp3")]
    [InlineData("tagged-by-lame.mp3")]
    [InlineData("tagged-by-ffmpeg.mp3")]
    public void Decoding_does_not_shift_the_start_of_a_sound_in_any_format(string name)
    {
        var sound = Load(Path.Combine(samples, name));
        Assert.Null(sound.Error);
        Assert.True(sound.IsReady);
        // The strict tolerance of 0.00002 s is less than one sample at 44100 Hz. The untagged file
        // is allowed 50 ms, as an MP3 without a tag does not tell how much padding to cut off.
        Assert.Equal(0.5, sound.Length, name == "untagged.mp3" ? 0.05 : 0.00002);

        // The burst is a cosine, so it starts where it correlates most strongly with one
        var left = Enumerable.Range(0, sound.Frames).Select(i => (double)sound.Samples[i * 2]).ToArray();
        // Tries the 250 starts from 10900 on, each over 2205 samples, which are 100 periods of the
        // burst. The expected 11025 is 0.25 s at 44100 Hz.
        var best = Enumerable.Range(10900, 250).MaxBy(start => Enumerable.Range(0, 2205)
            .Sum(i => left[start + i] * Math.Cos(2 * Math.PI * 2000 * i / 44100)));
        Assert.Equal(11025, best);
    }

    [Theory]
    [InlineData(1, 8)]
    [InlineData(2, 16)]
    [InlineData(1, 24)]
    [InlineData(2, 32)]
    public void Wave_files_of_every_bit_depth_are_read(int channels, int bits)
    {
        var data = new MemoryStream();
        var writer = new BinaryWriter(data);
        var bytes = bits / 8;
        writer.Write("RIFF\0\0\0\0WAVEfmt "u8);
        // The format block has 16 bytes: format 1 for PCM, channels, sample rate, bytes per
        // second, bytes per frame and bits per sample.
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(22050);
        writer.Write(22050 * channels * bytes);
        writer.Write((short)(channels * bytes));
        writer.Write((short)bits);
        writer.Write("data"u8);
        writer.Write(2205 * channels * bytes);
        // Writes the same level at each depth. Samples of 8 bits are unsigned around 0x80, so 0xC0
        // is 0x40 above the middle and becomes 0x4000 in 16 bits. For 24 bits the value is
        // 0x400000, of which the three low bytes are written.
        for (var i = 0; i < 2205 * channels; i++)
            writer.Write(BitConverter.GetBytes(bits == 8 ? 0xC0 : 0x4000 << (bits - 16)).AsSpan(0, bytes));
        var sound = Load(Save("made.wav", data.ToArray()));

        Assert.Equal((0.1, channels), (sound.Length, sound.Channels));
        Assert.All(sound.Samples.ToArray(), sample => Assert.Equal(0x4000, sample));

        // The sample rate is at byte 24: 12 bytes of RIFF header, 8 of block header, and 2 each
        // for format and channels.
        data.Position = 24;
        writer.Write(500_000_000); // at this sample rate, a few seconds would take gigabytes
        Assert.NotNull(Load(Save("fast.wav", data.ToArray())).Error);
    }

    [Theory]
    [InlineData("burst.ogg", 0.9)]
    [InlineData("burst.ogg", 0.02)]
    [InlineData("untagged.mp3", 0.33)]
    [InlineData("tagged-by-lame.mp3", 0.5)]
    [InlineData("tagged-by-lame.mp3", 0.01)]
    public void Truncated_sound_files_are_reported_as_errors(string name, double fraction)
    {
        var whole = File.ReadAllBytes(Path.Combine(samples, name));
        var sound = Load(Save(name, whole[..(int)(whole.Length * fraction)]));
        Assert.NotNull(sound.Error);
        Assert.False(sound.IsReady);
    }

    [Fact]
    public void A_damaged_ogg_file_is_detected_before_it_is_decoded()
    {
        var whole = File.ReadAllBytes(Path.Combine(samples, "burst.ogg"));
        for (var at = 0; at < whole.Length; at += whole.Length / 50)
        {
            // Flips a single bit and restores it after the check, so each of the roughly 50 files
            // has exactly one error.
            whole[at] ^= 4;
            Assert.Null(Sound.LengthOf(Save("damaged.ogg", whole)));
            whole[at] ^= 4;
        }
    }

    [Fact]
    public void Missing_or_empty_or_mislabelled_files_are_errors_and_their_sources_stop_playing()
    {
        Assert.NotNull(Load(Path.Combine(folder, "none.mp3")).Error);
        Assert.NotNull(Load(Save("empty.mp3", [])).Error);
        var rest = Enumerable.Range(0, 9999).Select(i => (byte)(i * i >> 3));
        // Starts like a PNG image and goes on with filler, so the file is neither empty nor a
        // sound despite its extension.
        var picture = Load(Save("picture.mp3", [0x89, .. "PNG\r\n"u8, .. rest]));
        Assert.NotNull(picture.Error);

        var source = new SoundSource { Clip = picture };
        // Playing a clip that failed to load is allowed, and the source stops by itself within the
        // next steps.
        source.Play();
        for (var i = 0; i < 3; i++) Step();
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void The_format_of_a_sound_file_is_detected_by_its_content_not_its_extension()
    {
        var sound = Load(Save("song.mp3", File.ReadAllBytes(Path.Combine(samples, "burst.ogg"))));
        Assert.Null(sound.Error);
        Assert.Equal(0.5, sound.Length);
    }

    [Fact]
    public void An_opened_sound_knows_its_length_and_can_be_played_before_it_is_decoded()
    {
        // With opened set, the length is known as soon as Load returns, although the samples are
        // not decoded yet.
        var sound = SoundSystem.Main.Load(Path.Combine(samples, "burst.ogg"), opened: true);
        Assert.Equal(0.5, sound.Length);
        Assert.False(sound.IsReady);
        var source = new SoundSource { Clip = sound };
        source.Play();
        while (!sound.IsReady) Step();
        // Runs on past the end of the half-second clip, where the source stops and keeps the end
        // as its position.
        for (var i = 0; i < 40; i++) Step();
        Assert.Equal((false, 0.5), (source.IsPlaying, source.Position));
    }

    [Fact]
    public void Releasing_a_sound_stops_it_and_frees_its_samples()
    {
        var sound = Studio.Noise(1);
        var source = new SoundSource { Clip = sound };
        source.Play();
        Step();
        sound.Release();
        // The samples are checked only after further steps, which give the source time to let go
        // of them.
        Step();
        Step();
        Assert.False(source.IsPlaying);
        Assert.Equal(0, sound.Samples.Length);
    }

    Sound Load(string path)
    {
        var sound = SoundSystem.Main.Load(path);
        Assert.False(sound.IsReady);
        // The loop must be stepped while waiting, as that is what brings the result in. The test
        // fails if neither a result nor an error appears within 20 seconds.
        Assert.True(SpinWait.SpinUntil(() => { Step(); return sound.IsReady || sound.Error != null; }, 20_000));
        return sound;
    }

    static void Step() => Loop.Step(Studio.Frame);

    /// <summary>
    /// An existing file of the same name is overwritten, which the test with damaged files relies
    /// on.
    /// </summary>
    string Save(string name, byte[] data)
    {
        var path = Path.Combine(folder, name);
        File.WriteAllBytes(path, data);
        return path;
    }
}
