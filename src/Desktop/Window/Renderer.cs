using Hitline.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Texture = Hitline.Engine.Texture;

namespace Hitline.Desktop.Window;

/// <summary>Draws a frame with the graphics card, into the window or into a picture that can be saved.</summary>
sealed class Renderer : IDisposable
{
    const int MaxQuadsAtOnce = 16384; // the most that 16-bit indices allow

    static readonly RasterizerState scissorState = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    /// <summary>Fine textures are drawn from their half-size copy once more than two of their pixels fall on one.</summary>
    static readonly SamplerState smooth = new()
    {
        Filter = TextureFilter.LinearMipPoint, AddressU = TextureAddressMode.Clamp, AddressV = TextureAddressMode.Clamp,
        MaxMipLevel = 1, MipMapLevelOfDetailBias = -0.6f,
    };

    readonly GraphicsDevice device;
    readonly SpriteEffect effect;
    readonly IndexBuffer indices;
    DynamicVertexBuffer vertices;
    RenderTarget2D? picture;

    public Renderer(GraphicsDevice device)
    {
        this.device = device;
        effect = new(device);
        indices = new(device, IndexElementSize.SixteenBits, MaxQuadsAtOnce * 6, BufferUsage.WriteOnly);
        var order = new ushort[MaxQuadsAtOnce * 6];
        for (var i = 0; i < order.Length; i++)
        {
            var corner = (i % 6) switch { 0 or 3 => 0, 1 => 1, 2 or 4 => 2, _ => 3 };
            order[i] = (ushort)(i / 6 * 4 + corner);
        }
        indices.SetData(order);
        vertices = new(device, typeof(VertexPositionColorTexture), 8192, BufferUsage.WriteOnly);
    }

    /// <summary>Draws a picture whose size doesn't depend on the window. It stays unchanged until the next call.</summary>
    public RenderTarget2D DrawPicture(DrawList list)
    {
        if (picture?.Width != Screen.Width || picture.Height != Screen.Height)
        {
            picture?.Dispose();
            picture = new(device, Screen.Width, Screen.Height);
        }
        device.SetRenderTarget(picture);
        device.Clear(Color.Black);
        Draw(list, picture.Bounds);
        device.SetRenderTarget(null);
        return picture;
    }

    /// <summary>Draws the screen into an area of the current render target, and nothing outside of it.</summary>
    public void Draw(DrawList list, Rectangle area)
    {
        if (list.QuadCount == 0) return;
        // Textures first: uploading them may change what is bound to the device.
        foreach (ref readonly var batch in list.Batches)
            GetGpuTexture(batch.Texture);
        if (list.QuadCount * 4 > vertices.VertexCount)
        {
            vertices.Dispose();
            vertices = new(device, typeof(VertexPositionColorTexture), list.VertexArray.Length, BufferUsage.WriteOnly);
        }
        vertices.SetData(list.VertexArray, 0, list.QuadCount * 4, SetDataOptions.Discard);
        device.SetVertexBuffer(vertices);
        device.Indices = indices;
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = scissorState;
        device.SamplerStates[0] = smooth;
        var scale = new Vector2(area.Width / (float)Screen.Width, area.Height / (float)Screen.Height);
        effect.TransformMatrix = Matrix.CreateScale(scale.X, -scale.Y, 1) * Matrix.CreateTranslation(area.X, area.Bottom, 0);
        effect.CurrentTechnique.Passes[0].Apply();
        device.ScissorRectangle = Rectangle.Empty; // an equal one would be ignored, even if the window's height has changed
        foreach (ref readonly var batch in list.Batches)
        {
            device.Textures[0] = (Texture2D)batch.Texture.Native!;
            device.ScissorRectangle = Scissor(batch.Clip, area, scale);
            for (var done = 0; done < batch.QuadCount; done += MaxQuadsAtOnce)
            {
                var quads = Math.Min(MaxQuadsAtOnce, batch.QuadCount - done);
                device.DrawIndexedPrimitives(PrimitiveType.TriangleList, (batch.FirstQuad + done) * 4, 0, quads * 2);
            }
        }
    }

    static Rectangle Scissor(Clip clip, Rectangle area, Vector2 scale)
    {
        int left = Pixel(clip.Left * scale.X, area.Width), right = Pixel(clip.Right * scale.X, area.Width);
        int bottom = Pixel(clip.Bottom * scale.Y, area.Height), top = Pixel(clip.Top * scale.Y, area.Height);
        return new(area.X + left, area.Bottom - top, Math.Max(0, right - left), Math.Max(0, top - bottom));
    }

    static int Pixel(float position, int max) => (int)MathF.Round(Math.Clamp(position, 0, max));

    /// <summary>Returns the graphics card's copy of a texture, updated if the texture has changed.</summary>
    public Texture2D GetGpuTexture(Texture texture)
    {
        if (texture.Native is not Texture2D { IsDisposed: false } || texture.NativeVersion != texture.Version) Upload(texture);
        return (Texture2D)texture.Native!;
    }

    void Upload(Texture texture)
    {
        var rows = texture.ChangedRows;
        if (texture.Native is not Texture2D { IsDisposed: false } native)
        {
            texture.NativeVersion = -1;
            texture.Native = native = new(device, texture.Width, texture.Height, texture.IsHighResolution, SurfaceFormat.Color);
            rows = ..texture.Height;
        }
        var (top, count) = rows.GetOffsetAndLength(texture.Height);
        var rowLength = texture.Width * 4;
        native.SetData(0, new Rectangle(0, top, texture.Width, count), texture.Pixels, top * rowLength, count * rowLength);
        if (texture.IsHighResolution) native.SetData(1, null, texture.Halve(), 0, texture.Width / 2 * (texture.Height / 2) * 4);
        texture.NativeVersion = texture.Version;
        texture.OnUploaded();
    }

    public void Dispose()
    {
        picture?.Dispose();
        vertices.Dispose();
        indices.Dispose();
        effect.Dispose();
    }
}
