namespace Hitline.Engine.Tests;

public sealed class PixelTextureTests
{
    /// <summary>A JPG of one pixel: quantisation table, size, Huffman tables and pixel data.</summary>
    static readonly byte[] head =
    [
        0xFF, 0xD8,
        .. Convert.FromHexString("FFDB004300"), .. Enumerable.Repeat((byte)1, 64),
        .. Convert.FromHexString("FFC0000B080001000101011100"),
        .. Convert.FromHexString("FFC400140001"), .. new byte[15], 7,
        .. Convert.FromHexString("FFC400141001"), .. new byte[16],
    ], pixels = Convert.FromHexString("FFDA0008010100003F00407F"), end = [0xFF, 0xD9];

    public static TheoryData<string, bool, byte[]> Pictures => new()
    {
        { "valid", true, [.. head, .. pixels, .. end] },
        { "truncated in its EXIF data", false, [0xFF, 0xD8, 0xFF, 0xE1, 0x40, 0] },
        {
            "the same pixels in 1000 scans", false,
            [.. head, .. Enumerable.Repeat(pixels, 1000).SelectMany(bytes => bytes), .. end]
        },
    };

    [Theory]
    [MemberData(nameof(Pictures))]
    public void JPG_files_that_would_take_too_long_to_decode_are_rejected(string what, bool isShown, byte[] file) =>
        Assert.Equal((what, isShown), (what, Record.Exception(() => PixelTexture.Decode(file)) is not FormatException));
}
