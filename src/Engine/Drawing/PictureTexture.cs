using Hitline.Base;
using StbImageSharp;

namespace Hitline.Engine;

/// <summary>
/// A picture file of the shipped content. Its pixels are decoded ahead of need when <see cref="Prepare"/> asks for it,
/// else when the host wants them, and are given up as soon as the host has its copy.
/// </summary>
public sealed class PictureTexture : Texture
{
    /// <summary>Hosts that draw all the time let pictures be decoded as soon as they are opened.</summary>
    public static bool DecodesAhead { get; set; }

    readonly string file;
    Task<byte[]>? decoding;

    PictureTexture(string file, ImageInfo head) => (this.file, Width, Height) = (file, head.Width, head.Height);

    /// <summary>Reads the size alone; none, with a log line, when there is no such picture.</summary>
    public static PictureTexture? Open(string file)
    {
        try
        {
            if (Folder.Content.Find(file) is { } path)
            {
                using var stream = File.OpenRead(path);
                if (ImageInfo.FromStream(stream) is { } head)
                {
                    if (head.Width > PngFile.MostSide || head.Height > PngFile.MostSide)
                    {
                        Log.Error($"{file} has {head.Width} x {head.Height} pixels, and {PngFile.MostSide} are the most along a side.");
                        return null;
                    }
                    var texture = new PictureTexture(file, head);
                    if (DecodesAhead) texture.Prepare();
                    return texture;
                }
                Log.Error($"{file} is no picture that can be read.");
            }
            else Log.Error($"The picture {file} is missing.");
        }
        catch (Exception error)
        {
            Log.Error($"{file} can't be read: {error.Message}");
        }
        return null;
    }

    public override byte[] Pixels => Prepare().GetAwaiter().GetResult();

    public override void Copied() => decoding = null;

    /// <summary>Starts to decode on another thread; the task ends when drawing will not have to wait.</summary>
    public Task<byte[]> Prepare() => decoding ??= NativeVersion == Version ? Task.FromResult<byte[]>([]) : Task.Run(Decode);

    byte[] Decode()
    {
        try
        {
            var picture = ImageResult.FromMemory(Folder.Content.Read(file) ?? [], ColorComponents.RedGreenBlueAlpha);
            if (picture.Width == Width && picture.Height == Height) return PixelTexture.Multiply(picture.Data);
            Log.Error($"{file} has changed its size while the game ran.");
        }
        catch (Exception error)
        {
            Log.Error($"{file} can't be decoded: {error.Message}");
        }
        var plain = new byte[Width * Height * 4];
        Array.Fill(plain, (byte)255);
        return plain;
    }
}
