using Hitline.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Hitline.Desktop.Window;

/// <summary>Continues the scene where the window is wider or higher than the screen, darkened except for the sky above.</summary>
sealed class LetterboxRenderer(GraphicsDevice device, Renderer renderer) : IDisposable
{
    static readonly Color dimmed = new(0.4f, 0.4f, 0.4f);

    /// <summary>Mirrors the picture at its sides, but continues its sky and water, as the stage must not appear upside down.</summary>
    static readonly SamplerState endless = new()
    {
        Filter = TextureFilter.Linear, AddressU = TextureAddressMode.Mirror, AddressV = TextureAddressMode.Clamp,
    };

    readonly SpriteBatch batch = new(device);

    public void Draw(in PictureArea area)
    {
        var (right, bottom) = (area.X + area.Width, area.Y + area.Height);
        if (area is { X: <= 0, Y: <= 0 }) return;
        if (LetterboxPicture.Shown is not { Picture: { } picture } around) return;
        batch.Begin(blendState: BlendState.Opaque, samplerState: endless);
        var texture = renderer.GetGpuTexture(picture);
        Fill(area, new(0, 0, area.X, area.WindowHeight), dimmed);
        Fill(area, new(right, 0, area.WindowWidth - right, area.WindowHeight), dimmed);
        Fill(area, new(area.X, 0, area.Width, area.Y), Color.White);
        Fill(area, new(area.X, bottom, area.Width, area.WindowHeight - bottom), dimmed);
        batch.End();

        void Fill(in PictureArea area, Rectangle part, Color color)
        {
            if (part.Width <= 0 || part.Height <= 0) return;
            var perPixel = Screen.Width / (area.Width * around.Scale); // picture pixels per window pixel
            var left = (part.X - area.X) * perPixel - around.Middle.X / around.Scale + picture.Width / 2f;
            var top = (part.Y - area.Y) * perPixel - (Screen.Height - around.Middle.Y) / around.Scale + picture.Height / 2f;
            var source = new Rectangle((int)left, (int)top, (int)(part.Width * perPixel), (int)(part.Height * perPixel));
            batch.Draw(texture, part, source, color);
        }
    }

    public void Dispose() => batch.Dispose();
}
