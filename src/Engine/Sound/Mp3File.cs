using System.Buffers.Binary;
using NLayer;

namespace Hitline.Engine;

/// <summary>
/// An MP3 file. Encoders add silence at the start; it is removed if a tag gives its length, otherwise kept. Pieces of the
/// file are decoded in parallel.
/// </summary>
sealed class Mp3File : SoundFile
{
    /// <summary>Samples of delay that every decoder adds to the encoder's delay, which the tag gives.</summary>
    const int DecoderDelay = 529;
    const int FramesPerPiece = 300;

    readonly byte[] data;
    readonly List<int> starts = [];
    readonly int samplesPerFrame;
    readonly int encoderDelay;

    public Mp3File(byte[] data)
    {
        this.data = data;
        var frame = new Mp3Frame(data);
        if (!Find(frame, AfterLeadingTag())) throw new InvalidDataException("it isn't a supported sound file");
        (Channels, Rate, samplesPerFrame) = (frame.Channels, frame.SampleRate, frame.SampleCount);

        var tag = ReadTag(frame);
        if (tag != null && !Find(frame, frame.End)) throw new InvalidDataException("its end is missing");
        do
        {
            if (!frame.IsWhole) throw new InvalidDataException("its end is missing");
            starts.Add(frame.Start);
        }
        while (frame.MoveTo(frame.End) || Find(frame, frame.End));

        if (tag?.Frames > starts.Count) throw new InvalidDataException("its end is missing");
        encoderDelay = tag is { Delay: > 0 } ? tag.Value.Delay + DecoderDelay : 0;
        Frames = starts.Count * samplesPerFrame - encoderDelay - Math.Max(0, (tag?.Padding ?? 0) - DecoderDelay);
    }

    int AfterLeadingTag()
    {
        if (!data.AsSpan().StartsWith("ID3"u8) || data.Length < 10) return 0;
        return 10 + ((data[6] << 21) | (data[7] << 14) | (data[8] << 7) | data[9]);
    }

    /// <summary>Finds the next frame that is followed by another of its kind, as a single one may be a coincidence.</summary>
    bool Find(Mp3Frame frame, int from)
    {
        var next = new Mp3Frame(data);
        for (var at = from; at < data.Length - 4; at++)
            if (frame.MoveTo(at) && next.MoveTo(frame.End)
                && next.SampleRate == frame.SampleRate && next.Version == frame.Version)
                return true;
        return false;
    }

    (int Frames, int Delay, int Padding)? ReadTag(Mp3Frame frame)
    {
        var tag = data.AsSpan(frame.TagStart..Math.Min(frame.End, data.Length));
        if (tag.Length < 12 || !(tag.StartsWith("Xing"u8) || tag.StartsWith("Info"u8))) return null;
        var fields = tag[7];
        var at = 8;
        var frames = (fields & 1) == 0 ? 0 : BinaryPrimitives.ReadInt32BigEndian(tag[at..]);
        if ((fields & 1) != 0) at += 4;
        if ((fields & 2) != 0) at += 4;
        if ((fields & 4) != 0) at += 100;
        if ((fields & 8) != 0) at += 4;
        var hasDelay = at + 24 <= tag.Length && (tag[at..].StartsWith("LAME"u8) || tag[at..].StartsWith("Lav"u8));
        if (!hasDelay) return (frames, 0, 0);
        var bits = (tag[at + 21] << 16) | (tag[at + 22] << 8) | tag[at + 23];
        return (frames, bits >> 12, bits & 0xFFF);
    }

    public override void Decode(short[] samples, Action<int> onProgress)
    {
        var pieces = (starts.Count + FramesPerPiece - 1) / FramesPerPiece;
        var threads = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Parallel.For(0, pieces, threads, piece => DecodePiece(piece * FramesPerPiece, samples));
    }

    void DecodePiece(int first, short[] samples)
    {
        var frame = new Mp3Frame(data);
        var decoder = new MpegFrameDecoder();
        var output = new float[samplesPerFrame * 2];
        var end = Math.Min(first + FramesPerPiece, starts.Count);
        for (var i = FindPrerollStart(first); i < end; i++)
        {
            frame.MoveTo(starts[i]);
            if (frame.Channels != Channels) throw new InvalidDataException("it changes between mono and stereo");
            var count = decoder.DecodeFrame(frame, output, 0);
            if (i < first) continue;
            var start = (i * samplesPerFrame - encoderDelay) * Channels;
            var skip = Math.Max(0, -start);
            var length = Math.Min(count, samples.Length - start);
            if (length > skip) Convert(output.AsSpan(skip..length), samples.AsSpan(start + skip));
        }
    }

    /// <summary>Returns the frame at which decoding must start, as a frame needs bytes and sound of some earlier ones.</summary>
    int FindPrerollStart(int first)
    {
        const int Reservoir = 1024;
        var start = Math.Max(0, first - 4);
        while (start > 0 && starts[first] - starts[start] < Reservoir) start--;
        return start;
    }
}
