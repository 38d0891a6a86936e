using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A sound held in memory. Decoding fills it from the front in the background; whatever plays it meanwhile waits
/// where samples are still missing. <see cref="IsReady"/> and <see cref="Error"/> change only at the start of a frame.
/// </summary>
public sealed class Sound : IShared
{
    SoundFile? file;
    /// <summary>The sample that is as loud as can be.</summary>
    internal const float Loudest = 32768;

    short[] samples = [];
    int decoded;
    string? failure;

    internal Sound(string name) => Name = name;

    /// <summary>From samples at hand, those of the channels in turn.</summary>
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

    /// <summary>Samples of one channel; 0 until the file has been opened.</summary>
    public int Frames { get; private set; }

    /// <summary>The frames that go round while it loops; all of them, unless set.</summary>
    public (int From, int To) LoopRange { get; init; }

    /// <summary>Seconds; 0 until the file has been opened.</summary>
    public double Length => Frames / (double)Rate;

    /// <summary>Every sample is there.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Why the sound will never be ready, or none.</summary>
    public string? Error { get; private set; }

    /// <summary>Those of the channels in turn.</summary>
    public ReadOnlySpan<short> Samples => samples;

    /// <summary>Nothing will ever be heard of it again; whoever plays it is at its end.</summary>
    internal bool IsLost => Volatile.Read(ref failure) != null;

    /// <summary>How many frames, from the front, can be played by now.</summary>
    internal int Decoded => Volatile.Read(ref decoded);

    /// <summary>Some frames of a sound that is ready, as a sound of their own.</summary>
    public Sound Cut(int from, int to, int loopFrom, int loopTo)
    {
        (from, to) = (Math.Clamp(from, 0, Frames), Math.Clamp(to, 0, Frames));
        return new(Name, samples[(from * Channels)..(Math.Max(from, to) * Channels)], Channels, Rate) { LoopRange = (loopFrom - from, loopTo - from) };
    }

    /// <summary>Frees the memory at once, whoever still holds the sound.</summary>
    public void Release()
    {
        Error = failure = "it was released";
        Volatile.Write(ref decoded, 0);
        samples = [];
        IsReady = false;
    }

    /// <summary>Seconds that a file plays, found without decoding it; none when it can't be played.</summary>
    public static double? LengthOf(string path)
    {
        var sound = new Sound(path);
        sound.Open(path);
        return sound.IsLost ? null : sound.Length;
    }

    /// <summary>Reads the file and finds out its length.</summary>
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
        if (IsLost) samples = []; // also when it was released meanwhile
    }

    /// <summary>Tells the game how decoding ended.</summary>
    internal void Settle()
    {
        IsReady = failure == null;
        if (IsReady || Error != null) return;
        Error = failure;
        Log.Error($"The sound '{Name}' can't be played: {Error}");
    }
}
