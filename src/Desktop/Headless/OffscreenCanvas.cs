using Hitline.Desktop.Window;
using Hitline.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Hitline.Desktop.Headless;

/// <summary>Draws pictures without a display. A process can have only one.</summary>
sealed class OffscreenCanvas : Microsoft.Xna.Framework.Game
{
    readonly Renderer renderer;

    OffscreenCanvas()
    {
        _ = new GraphicsDeviceManager(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            PreferredBackBufferWidth = 16,
            PreferredBackBufferHeight = 16,
        };
        RunOneFrame();
        renderer = new(GraphicsDevice);
    }

    public static OffscreenCanvas Open()
    {
        Sdl.UseOffscreenDriver();
        return new();
    }

    public RenderTarget2D Draw(DrawList list) => renderer.DrawPicture(list);
}
