using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A sound held in memory. It is decoded in the background, from front to back, and sources that already play it wait for
/// missing samples. <see cref="IsReady"/> and <see cref="Error"/> change only at the start of a frame.
/// </summary>
public sealed class Sound : IShared
{
    SoundFile? file;
    /// <summary>The sample value of full loudness.</summary>
    internal const float FullScale = 32768;

    short[] samples = [];
    int decoded;
    string? failure;

    internal Sound(string name) => Name = name;

    /// <summary>Creates a sound from samples in memory, with those of its channels interleaved.</summary>
    public Sound(string name, short[] samples, int channels = 2, int rate = Mixer.Rate) : this(name)
    {
        this.samples = samples;
        (Channels, Rate, Frames) = (channels, rate, samples.Length / channels);
        decoded = Frames;
        IsReady = true;
    }

    public string Name { get; }
    public int Channels { get; private set; } = 2;
    public int Rate { get; private set; } = Mixer.Rate;

    /// <summary>Number of samples per channel; 0 until the file has been opened.</summary>
    public int Frames { get; private set; }

    /// <summary>The frames that are repeated while the sound loops; all of them unless set.</summary>
    public (int From, int To) LoopRange { get; init; }

    /// <summary>Length in seconds; 0 until the file has been opened.</summary>
    public double Length => Frames / (double)Rate;

    /// <summary>Whether all samples have been decoded.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Why the sound can't be played; null if there is no error.</summary>
    public string? Error { get; private set; }

    /// <summary>The samples, with those of the channels interleaved.</summary>
    public ReadOnlySpan<short> Samples => samples;

    /// <summary>Whether decoding has failed or the sound was released. Voices that play it end at once.</summary>
    internal bool HasFailed => Volatile.Read(ref failure) != null;

    /// <summary>Number of frames, from the front, that can already be played.</summary>
    internal int Decoded => Volatile.Read(ref decoded);

    /// <summary>Returns some frames of a ready sound as a new sound, with its own loop range.</summary>
    public Sound Cut(int from, int to, int loopFrom, int loopTo)
    {
        (from, to) = (Math.Clamp(from, 0, Frames), Math.Clamp(to, 0, Frames));
        var cut = samples[(from * Channels)..(Math.Max(from, to) * Channels)];
        return new(Name, cut, Channels, Rate) { LoopRange = (loopFrom - from, loopTo - from) };
    }

    /// <summary>Frees the memory at once, even if the sound is still in use.</summary>
    public void Release()
    {
        Error = failure = "it was released";
        Volatile.Write(ref decoded, 0);
        samples = [];
        IsReady = false;
    }

    /// <summary>Returns the length of a file in seconds without decoding it; null if it can't be played.</summary>
    public static double? LengthOf(string path)
    {
        var sound = new Sound(path);
        sound.Open(path);
        return sound.HasFailed ? null : sound.Length;
    }

    /// <summary>Reads the file and its length, without decoding it.</summary>
    internal void Open(string path)
    {
        try
        {
            file = SoundFile.Open(File.ReadAllBytes(path));
            (Channels, Rate, Frames) = (file.Channels, file.Rate, file.Frames);
        }
        catch (Exception error)
        {
            failure = error.GetBaseException().Message;
        }
    }

    internal void Decode()
    {
        if (file == null) return;
        try
        {
            samples = new short[Frames * Channels];
            file.Decode(samples, frames => Volatile.Write(ref decoded, frames));
            Volatile.Write(ref decoded, Frames);
        }
        catch (Exception error)
        {
            failure = error.GetBaseException().Message;
        }
        file = null;
        if (HasFailed) samples = []; // also if it was released in the meantime
    }

    /// <summary>Makes the result of decoding visible to the game, and logs an error.</summary>
    internal void FinishLoading()
    {
        IsReady = failure == null;
        if (IsReady || Error != null) return;
        Error = failure;
        Log.Error($"The sound '{Name}' can't be played: {Error}");
    }
}
