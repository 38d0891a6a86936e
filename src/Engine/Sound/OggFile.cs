using System.Buffers.Binary;
using NVorbis;

namespace Hitline.Engine;

/// <summary>An Ogg Vorbis file. Its length is read from the last page, so that opening it decodes nothing.</summary>
sealed class OggFile : SoundFile
{
    static readonly uint[] crcTable = BuildCrcTable();

    readonly byte[] data;

    public OggFile(byte[] data)
    {
        this.data = data;
        var header = data.AsSpan().IndexOf("\u0001vorbis"u8);
        if (header < 0 || header + 16 > data.Length) throw new InvalidDataException("it contains no Vorbis sound");
        Channels = data[header + 11];
        Rate = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(header + 12));
        Frames = (int)Math.Min(LengthFromLastPage(), int.MaxValue / 2);
        if (Rate < 1) throw new InvalidDataException("it has no sample rate");
    }

    /// <summary>Reads the length in frames. Checks every page, as the decoder may loop forever on a damaged one.</summary>
    long LengthFromLastPage()
    {
        const int EndOfStream = 4;
        for (var page = data.AsSpan(); page.StartsWith("OggS"u8) && page.Length >= 27;)
        {
            var size = 27 + page[26];
            foreach (var part in page[27..Math.Min(size, page.Length)]) size += part;
            if (size > page.Length) break;
            var checksum = BinaryPrimitives.ReadUInt32LittleEndian(page[22..]);
            if (Checksum(page[..size]) != checksum) throw new InvalidDataException("it is damaged");
            if ((page[5] & EndOfStream) != 0) return BinaryPrimitives.ReadInt64LittleEndian(page[6..]);
            page = page[size..];
        }
        throw new InvalidDataException("its end is missing");
    }

    /// <summary>Returns the checksum of a page, with the bytes of the stored checksum counted as 0.</summary>
    static uint Checksum(ReadOnlySpan<byte> page)
    {
        var sum = 0u;
        for (var i = 0; i < page.Length; i++)
        {
            var value = i is >= 22 and < 26 ? 0u : page[i];
            sum = (sum << 8) ^ crcTable[(sum >> 24) ^ value];
        }
        return sum;
    }

    static uint[] BuildCrcTable()
    {
        var table = new uint[256];
        for (var i = 0u; i < 256; i++)
        {
            table[i] = i << 24;
            for (var bit = 0; bit < 8; bit++) table[i] = (table[i] << 1) ^ ((table[i] >> 31) * 0x04C11DB7);
        }
        return table;
    }

    public override void Decode(short[] samples, Action<int> onProgress)
    {
        using var reader = new VorbisReader(new MemoryStream(data));
        var piece = new float[8192 * Channels];
        for (var done = 0; done < samples.Length;)
        {
            var count = reader.ReadSamples(piece, 0, Math.Min(piece.Length, samples.Length - done));
            if (count == 0) return;
            Convert(piece.AsSpan(0, count), samples.AsSpan(done));
            done += count;
            onProgress(done / Channels);
        }
    }
}
