using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;

namespace Hitline.Base.Tests;

public sealed class PngFileTests
{
    const int Width = 4, Height = 2, Bytes = Height * (Width * 4 + 1);

    static readonly byte[] head = Part("IHDR", [.. Number(Width), .. Number(Height), 8, 6, 0, 0, 0]), end = Part("IEND", []);

    public static TheoryData<string, bool, byte[]> Files => new()
    {
        { "valid", true, [.. head, .. Part("tEXt", new byte[9]), .. Part("IDAT", Pack(Bytes)), .. end] },
        { "two data chunks", true, [.. head, .. Part("IDAT", Pack(Bytes)[..5]), .. Part("IDAT", Pack(Bytes)[5..]), .. end] },
        { "data after the end chunk", true, [.. head, .. Part("IDAT", Pack(Bytes)), .. end, .. Number(-1), .. new byte[99]] },
        { "truncated", false, [.. head, .. Part("IDAT", Pack(Bytes))[..^9]] },
        { "truncated before a chunk of 1 GB", false, [.. head, .. Part("IDAT", Pack(Bytes)), .. Number(1 << 30), .. "IDAT"u8] },
        { "more pixels than declared", false, [.. head, .. Part("IDAT", Pack(100 * Bytes)), .. end] },
        {
            "large, with more pixels than declared", false,
            [.. Part("IHDR", [.. Number(PngFile.MaxSide), .. Number(9), 8, 6, 0, 0, 0]), .. Part("IDAT", Pack(1 << 20)), .. end]
        },
        { "far more pixels than declared", false, [.. head, .. Part("IDAT", Pack(1 << 24)), .. end] },
        {
            "CgBI variant, which only some decoders read", false,
            [.. Part("CgBI", new byte[8]), .. head, .. Part("IDAT", Pack(1 << 24)[2..]), .. end]
        },
        { "pixel data without a zlib header", false, [.. head, .. Part("IDAT", Pack(1 << 24)[2..]), .. end] },
        { "chunk whose negative length leads back to it", false, [.. head, .. Number(-12), .. "tEXt"u8, .. new byte[4], .. end] },
        { "too wide", false, [.. Part("IHDR", [.. Number(PngFile.MaxSide + 1), .. Number(1), 8, 6, 0, 0, 0]), .. end] },
        { "no chunks", false, [] },
    };

    [Theory]
    [MemberData(nameof(Files))]
    public void Only_PNG_files_that_are_safe_to_decode_are_accepted(string what, bool expected, byte[] parts) =>
        Assert.Equal((what, expected), (what, PngFile.IsSafeToDecode([0x89, .. "PNG\r\n\x1A\n"u8, .. parts])));

    static byte[] Part(string name, byte[] data) =>
        [.. Number(data.Length), .. Encoding.ASCII.GetBytes(name), .. data, .. new byte[4]];

    static byte[] Number(int value)
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteInt32BigEndian(bytes, value);
        return bytes;
    }

    static byte[] Pack(int count)
    {
        var packed = new MemoryStream();
        using (var stream = new ZLibStream(packed, CompressionLevel.Fastest)) stream.Write(new byte[count]);
        return packed.ToArray();
    }
}
