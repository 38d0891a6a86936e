/*
 * Turns a bitmap into an indexed PNG, in which each pixel is one byte that selects a palette
 * entry. Write gathers the colours, then emits the signature and the chunks in the order that the
 * format demands. Compress uses the same palette object, so its indices match the colour and alpha
 * lists written before it.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Writes pictures as PNG files with a palette, which SkiaSharp can't do.</summary>
static class Png
{
    /// <summary>
    /// Entry n is the CRC-32 remainder of byte n, which lets Chunk take a byte at a time. Index 128
    /// shifts down to 1 in seven rounds, and the eighth makes it 0xEDB88320.
    /// </summary>
    static readonly uint[] CrcTable = [.. Enumerable.Range(0, 256).Select(index =>
    {
        var value = (uint)index;
        for (var bit = 0; bit < 8; bit++) value = (value & 1) == 0 ? value >> 1 : 0xEDB88320 ^ value >> 1;
        return value;
    })];

    public static void Write(string file, SKBitmap picture)
    {
        var palette = new Palette(picture);
        // PNG stores colours without alpha multiplied in, whereas the palette holds them
        // premultiplied.
        var colours = palette.Colours.Select(SKPMColor.UnPreMultiply).ToArray();
        var head = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(head, picture.Width);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), picture.Height);
        head[8] = 8; // bits per pixel
        head[9] = 3; // indexed colours

        using var stream = File.Create(file);
        stream.Write([0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A]);
        Chunk(stream, "IHDR"u8, head);
        Chunk(stream, "PLTE"u8, [.. colours.SelectMany(colour => new[] { colour.Red, colour.Green, colour.Blue })]);
        Chunk(stream, "tRNS"u8, [.. colours.Select(colour => colour.Alpha)]);
        Chunk(stream, "IDAT"u8, Compress(picture, palette));
        Chunk(stream, "IEND"u8, []);
    }

    static byte[] Compress(SKBitmap picture, Palette palette)
    {
        // Rows are addressed by Width alone, so the bitmap needs four-byte pixels and no padding
        // between rows.
        var pixels = MemoryMarshal.Cast<byte, SKPMColor>(picture.GetPixelSpan());
        var row = new byte[picture.Width + 1]; // The first byte is the row's filter type: 0 for none
        using var packed = new MemoryStream();
        // Closing the compressor writes its last block and checksum, so packed is complete only
        // after this block.
        using (var zip = new ZLibStream(packed, CompressionLevel.SmallestSize))
        {
            for (var y = 0; y < picture.Height; y++)
            {
                for (var x = 0; x < picture.Width; x++) row[x + 1] = palette[pixels[y * picture.Width + x]];
                zip.Write(row);
            }
        }
        return packed.ToArray();
    }

    static void Chunk(Stream stream, ReadOnlySpan<byte> kind, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        stream.Write(number);
        stream.Write(kind);
        stream.Write(data);
        // The checksum covers kind and data but not the length. With empty data, as for IEND, it
        // covers the kind alone.
        var check = uint.MaxValue;
        foreach (var value in kind) check = CrcTable[(byte)(check ^ value)] ^ check >> 8;
        foreach (var value in data) check = CrcTable[(byte)(check ^ value)] ^ check >> 8;
        BinaryPrimitives.WriteUInt32BigEndian(number, ~check);
        stream.Write(number);
    }
}
