using System.Buffers.Binary;
using System.IO.Compression;

namespace Hitline.Base;

/// <summary>
/// A look into a picture from outside before anybody decodes it. Decoders trust what it says of itself, so that a few
/// bytes can become gigabytes, or keep them busy for ever.
/// </summary>
public static class PngFile
{
    /// <summary>Pixels along a side of any picture: more than any display shows, and no more memory than every machine has.</summary>
    public const int MostSide = 4096;

    /// <summary>Where the first part begins, which tells the sides. Each has its length and name before it, and a sum behind it.</summary>
    const int Head = 8, Sides = 16, Frame = 12;

    /// <summary>With this each begins.</summary>
    public static ReadOnlySpan<byte> Mark => [0x89, (byte)'P', (byte)'N', (byte)'G', (byte)'\r', (byte)'\n', 0x1A, (byte)'\n'];

    public static bool Is(ReadOnlySpan<byte> file) => file.StartsWith(Mark);

    /// <summary>The pixels that it speaks of. It has its whole head.</summary>
    public static (uint Width, uint Height) SizeOf(ReadOnlySpan<byte> png) =>
        (BinaryPrimitives.ReadUInt32BigEndian(png[Sides..]), BinaryPrimitives.ReadUInt32BigEndian(png[(Sides + 4)..]));

    /// <summary>It is whole, and unpacks to no more than the pixels that it speaks of.</summary>
    public static bool FitsItsSize(byte[] png)
    {
        if (png.Length < Sides + 8 || !IsPart(Head, "IHDR"u8)) return false;
        var (width, height) = SizeOf(png);
        if (width > MostSide || height > MostSide) return false;

        using var packed = new MemoryStream();
        for (var at = Head; !IsPart(at, "IEND"u8);)
        {
            var length = Number(at);
            if (length > png.Length - at - 2 * Frame) return false; // decoders make room for all of it, or are led back to where they were
            if (IsPart(at, "IDAT"u8)) packed.Write(png, at + 8, (int)length);
            at += Frame + (int)length;
        }
        packed.Position = 0;
        return Unpacks(packed, most: height * (8L * width + 8)); // a pixel has 8 bytes at most; lines, which may be parted, have some more

        uint Number(int at) => BinaryPrimitives.ReadUInt32BigEndian(png.AsSpan(at));
        bool IsPart(int at, ReadOnlySpan<byte> name) => png.AsSpan(at + 4, 4).SequenceEqual(name);
    }

    static bool Unpacks(Stream packed, long most)
    {
        using var pixels = new ZLibStream(packed, CompressionMode.Decompress);
        var buffer = new byte[64 << 10];
        try
        {
            for (long size = 0; pixels.Read(buffer) is var count and > 0;)
                if ((size += count) > most) return false;
            return true;
        }
        catch (InvalidDataException)
        {
            return false; // decoders are less strict, and would go on
        }
    }
}
