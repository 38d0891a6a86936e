namespace Hitline.Engine;

/// <summary>An opened sound file. Its format is detected from its content, never from its name.</summary>
abstract class SoundFile
{
    const long MaxSeconds = 1800;
    const int MinRate = 8000, MaxRate = 192_000;

    public int Channels { get; protected init; }
    public int Rate { get; protected init; }

    /// <summary>Number of samples per channel.</summary>
    public int Frames { get; protected init; }

    /// <summary>Fills all of <paramref name="samples"/>, and reports the frames done to <paramref name="onProgress"/>.</summary>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public abstract void Decode(short[] samples, Action<int> onProgress);

    /// <exception cref="InvalidDataException">The file isn't a supported sound, or is incomplete.</exception>
    public static SoundFile Open(byte[] data)
    {
        SoundFile file =
            data.AsSpan().StartsWith("OggS"u8) ? new OggFile(data) :
            data.AsSpan().StartsWith("RIFF"u8) ? new WavFile(data) :
            new Mp3File(data);
        if (file.Frames == 0) throw new InvalidDataException("it contains no sound");
        if (file.Channels is not (1 or 2)) throw new InvalidDataException($"{file.Channels} channels are not supported");
        if (file.Rate is < MinRate or > MaxRate)
            throw new InvalidDataException($"a sample rate of {file.Rate} Hz is not supported");
        if (file.Frames > file.Rate * MaxSeconds) throw new InvalidDataException("it is longer than half an hour");
        return file;
    }

    protected static void Convert(ReadOnlySpan<float> from, Span<short> to)
    {
        for (var i = 0; i < from.Length; i++)
            to[i] = (short)Math.Clamp(MathF.Round(from[i] * 32767), short.MinValue, short.MaxValue);
    }
}
