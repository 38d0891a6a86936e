using Hitline.Base;
using StbImageSharp;

namespace Hitline.Engine;

/// <summary>
/// A texture from a picture file of the game's content. The pixels are decoded in advance by <see cref="Prepare"/>,
/// otherwise when the host reads them, and are released as soon as the host has copied them.
/// </summary>
public sealed class PictureTexture : Texture
{
    /// <summary>Whether pictures are decoded as soon as they are opened, for hosts that draw continuously.</summary>
    public static bool DecodesAhead { get; set; }

    readonly string file;
    Task<byte[]>? decoding;

    PictureTexture(string file, ImageInfo head) => (this.file, Width, Height) = (file, head.Width, head.Height);

    /// <summary>Reads a picture's size. Returns null and logs an error if the file is missing or isn't a picture.</summary>
    public static PictureTexture? Open(string file)
    {
        try
        {
            if (Folder.Content.Find(file) is not { } path)
            {
                Log.Error($"The picture {file} is missing.");
                return null;
            }
            using var stream = File.OpenRead(path);
            if (ImageInfo.FromStream(stream) is not { } head)
            {
                Log.Error($"{file} can't be read as a picture.");
                return null;
            }
            if (head.Width > PngFile.MaxSide || head.Height > PngFile.MaxSide)
            {
                Log.Error($"{file} has {head.Width} x {head.Height} pixels; the maximum is {PngFile.MaxSide} per side.");
                return null;
            }
            var texture = new PictureTexture(file, head);
            if (DecodesAhead) texture.Prepare();
            return texture;
        }
        catch (Exception error)
        {
            Log.Error($"{file} can't be read: {error.Message}");
            return null;
        }
    }

    public override byte[] Pixels => Prepare().GetAwaiter().GetResult();

    public override void OnUploaded() => decoding = null;

    /// <summary>Starts decoding on another thread. Once the task has ended, drawing needn't wait for the pixels.</summary>
    public Task<byte[]> Prepare() =>
        decoding ??= NativeVersion == Version ? Task.FromResult<byte[]>([]) : Task.Run(Decode);

    byte[] Decode()
    {
        try
        {
            var picture = ImageResult.FromMemory(Folder.Content.Read(file) ?? [], ColorComponents.RedGreenBlueAlpha);
            if (picture.Width == Width && picture.Height == Height) return PixelTexture.PremultiplyAlpha(picture.Data);
            Log.Error($"{file} has changed its size while the game was running.");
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
