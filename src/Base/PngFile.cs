using System.Buffers.Binary;
using System.IO.Compression;

namespace Hitline.Base;

/// <summary>
/// Checks PNG files from outside before they are decoded. Decoders trust the header, so a few bytes could take up gigabytes
/// of memory or keep a decoder busy forever.
/// </summary>
public static class PngFile
{
    /// <summary>Longest side of any picture, in pixels: more than the game draws, yet not too much for any memory.</summary>
    public const int MaxSide = 4096;

    /// <summary>Offsets of the first chunk and of the size in it, and the bytes that a chunk has besides its data.</summary>
    const int FirstChunk = 8, SizeOffset = 16, Overhead = 12;

    /// <summary>The signature at the start of every PNG file.</summary>
    public static ReadOnlySpan<byte> Magic => [0x89, (byte)'P', (byte)'N', (byte)'G', (byte)'\r', (byte)'\n', 0x1A, (byte)'\n'];

    public static bool IsPng(ReadOnlySpan<byte> file) => file.StartsWith(Magic);

    /// <summary>Returns the size in pixels that the header states. The header must be complete.</summary>
    public static (uint Width, uint Height) SizeOf(ReadOnlySpan<byte> png) => (
        BinaryPrimitives.ReadUInt32BigEndian(png[SizeOffset..]),
        BinaryPrimitives.ReadUInt32BigEndian(png[(SizeOffset + 4)..]));

    /// <summary>Whether the file is complete and unpacks to no more data than its stated size allows.</summary>
    public static bool IsSafeToDecode(byte[] png)
    {
        if (png.Length < SizeOffset + 8 || !IsChunk(FirstChunk, "IHDR"u8)) return false;
        var (width, height) = SizeOf(png);
        if (width > MaxSide || height > MaxSide) return false;

        using var packed = new MemoryStream();
        for (var at = FirstChunk; !IsChunk(at, "IEND"u8);)
        {
            var length = ReadNumber(at);
            if (length > png.Length - at - 2 * Overhead) return false; // decoders would allocate it all, or take it as negative
            if (IsChunk(at, "IDAT"u8)) packed.Write(png, at + 8, (int)length);
            at += Overhead + (int)length;
        }
        packed.Position = 0;
        return Unpacks(packed, max: height * (8L * width + 8)); // at most 8 bytes per pixel, and up to 8 filter bytes per line

        uint ReadNumber(int at) => BinaryPrimitives.ReadUInt32BigEndian(png.AsSpan(at));
        bool IsChunk(int at, ReadOnlySpan<byte> name) => png.AsSpan(at + 4, 4).SequenceEqual(name);
    }

    static bool Unpacks(Stream packed, long max)
    {
        using var pixels = new ZLibStream(packed, CompressionMode.Decompress);
        var buffer = new byte[64 << 10];
        try
        {
            long size = 0;
            int count;
            while ((count = pixels.Read(buffer)) > 0)
            {
                size += count;
                if (size > max) return false;
            }
            return true;
        }
        catch (InvalidDataException)
        {
            return false; // decoders are less strict and would continue
        }
    }
}
