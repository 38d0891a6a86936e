using System.Buffers.Binary;
using NVorbis;

namespace Hitline.Engine;

/// <summary>Ogg Vorbis. The last page tells the length, so that opening decodes nothing.</summary>
sealed class OggFile : SoundFile
{
    readonly byte[] data;

    public OggFile(byte[] data)
    {
        this.data = data;
        var header = data.AsSpan().IndexOf("\u0001vorbis"u8);
        if (header < 0 || header + 16 > data.Length) throw new InvalidDataException("it holds no Vorbis sound");
        Channels = data[header + 11];
        Rate = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(header + 12));
        Frames = (int)Math.Min(LengthFromLastPage(), int.MaxValue / 2);
        if (Rate < 1) throw new InvalidDataException("it names no sample rate");
    }

    long LengthFromLastPage()
    {
        const int EndOfStream = 4;
        var page = data.AsSpan(data.AsSpan().LastIndexOf("OggS"u8));
        if (page.Length < 27 || (page[5] & EndOfStream) == 0) throw new InvalidDataException("its end is missing");
        var size = 27 + page[26];
        foreach (var part in page[27..Math.Min(size, page.Length)]) size += part;
        if (size > page.Length) throw new InvalidDataException("its end is missing");
        return BinaryPrimitives.ReadInt64LittleEndian(page[6..]);
    }

    public override void Decode(short[] samples, Action<int> reached)
    {
        using var reader = new VorbisReader(new MemoryStream(data));
        var piece = new float[8192 * Channels];
        for (var done = 0; done < samples.Length;)
        {
            var count = reader.ReadSamples(piece, 0, Math.Min(piece.Length, samples.Length - done));
            if (count == 0) return;
            Convert(piece.AsSpan(0, count), samples.AsSpan(done));
            done += count;
            reached(done / Channels);
        }
    }
}
