using Hitline.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Texture = Hitline.Engine.Texture;

namespace Hitline.Desktop.Window;

/// <summary>Draws the list of a frame with the graphics card, into a picture of the screen's size.</summary>
sealed class Renderer : IDisposable
{
    const int MostQuadsAtOnce = 16384; // what 16-bit indices reach

    static readonly RasterizerState cutting = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    readonly GraphicsDevice device;
    readonly SpriteEffect effect;
    readonly IndexBuffer indices;
    DynamicVertexBuffer corners;

    public Renderer(GraphicsDevice device)
    {
        this.device = device;
        effect = new(device);
        indices = new(device, IndexElementSize.SixteenBits, MostQuadsAtOnce * 6, BufferUsage.WriteOnly);
        var order = new ushort[MostQuadsAtOnce * 6];
        for (var i = 0; i < order.Length; i++) order[i] = (ushort)(i / 6 * 4 + (i % 6) switch { 0 or 3 => 0, 1 => 1, 2 or 4 => 2, _ => 3 });
        indices.SetData(order);
        corners = new(device, typeof(VertexPositionColorTexture), 8192, BufferUsage.WriteOnly);
        Picture = new(device, Screen.Width, Screen.Height);
    }

    /// <summary>What was drawn last.</summary>
    public RenderTarget2D Picture { get; private set; }

    public void Draw(DrawList list)
    {
        if (Picture.Width != Screen.Width || Picture.Height != Screen.Height)
        {
            Picture.Dispose();
            Picture = new(device, Screen.Width, Screen.Height);
        }
        // Textures first: changing them may disturb what is bound.
        foreach (ref readonly var batch in list.Batches)
            if (batch.Texture.Native is not Texture2D { IsDisposed: false } || batch.Texture.NativeVersion != batch.Texture.Version)
                Upload(batch.Texture);
        device.SetRenderTarget(Picture);
        device.Clear(Color.Black);
        if (list.Quads > 0) DrawQuads(list);
        device.SetRenderTarget(null);
    }

    void DrawQuads(DrawList list)
    {
        if (list.Quads * 4 > corners.VertexCount)
        {
            corners.Dispose();
            corners = new(device, typeof(VertexPositionColorTexture), list.CornerArray.Length, BufferUsage.WriteOnly);
        }
        corners.SetData(list.CornerArray, 0, list.Quads * 4, SetDataOptions.Discard);
        device.SetVertexBuffer(corners);
        device.Indices = indices;
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = cutting;
        device.SamplerStates[0] = SamplerState.LinearClamp;
        effect.TransformMatrix = Matrix.CreateScale(1, -1, 1) * Matrix.CreateTranslation(0, Picture.Height, 0);
        effect.CurrentTechnique.Passes[0].Apply();
        foreach (ref readonly var batch in list.Batches)
        {
            device.Textures[0] = (Texture2D)batch.Texture.Native!;
            device.ScissorRectangle = Scissor(batch.Clip);
            for (var done = 0; done < batch.Quads; done += MostQuadsAtOnce)
            {
                var quads = Math.Min(MostQuadsAtOnce, batch.Quads - done);
                device.DrawIndexedPrimitives(PrimitiveType.TriangleList, (batch.FirstQuad + done) * 4, 0, quads * 2);
            }
        }
    }

    Rectangle Scissor(Clip clip)
    {
        int left = Pixel(clip.Left, Picture.Width), right = Pixel(clip.Right, Picture.Width);
        int bottom = Pixel(clip.Bottom, Picture.Height), top = Pixel(clip.Top, Picture.Height);
        return new(left, Picture.Height - top, Math.Max(0, right - left), Math.Max(0, top - bottom));
    }

    static int Pixel(float place, int most) => (int)MathF.Round(Math.Clamp(place, 0, most));

    void Upload(Texture texture)
    {
        var rows = texture.ChangedRows;
        if (texture.Native is not Texture2D { IsDisposed: false } native)
        {
            texture.NativeVersion = -1;
            texture.Native = native = new(device, texture.Width, texture.Height);
            rows = ..texture.Height;
        }
        var (top, count) = rows.GetOffsetAndLength(texture.Height);
        var rowLength = texture.Width * 4;
        native.SetData(0, new Rectangle(0, top, texture.Width, count), texture.Pixels, top * rowLength, count * rowLength);
        texture.NativeVersion = texture.Version;
        texture.Copied();
    }

    public void Dispose()
    {
        Picture.Dispose();
        corners.Dispose();
        indices.Dispose();
        effect.Dispose();
    }
}
