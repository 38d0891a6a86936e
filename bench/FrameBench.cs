using System.Numerics;
using Hitline.Base;
using Hitline.Desktop.Headless;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Microsoft.Xna.Framework.Graphics;
using XnaColor = Microsoft.Xna.Framework.Color;
using XnaRectangle = Microsoft.Xna.Framework.Rectangle;

namespace Hitline.Bench;

/// <summary>
/// Measures the main thread's time per frame in a song, compared with drawing the same quads through MonoGame's SpriteBatch, and
/// the time it takes to update many objects.
/// </summary>
static class FrameBench
{
    const int MinRounds = 3, MaxRounds = 40, FramesPerRound = 50;
    const double SecondsBefore = 5;
    const double MaxSeconds = 8; // frames are slow without a graphics card

    public static void Run(string[] args)
    {
        using var canvas = OffscreenCanvas.Open();
        var data = SongBench.StartGame();
        var list = new DrawList();
        PlaySong();
        using var batch = new SpriteBatch(canvas.GraphicsDevice);
        using var target = new RenderTarget2D(canvas.GraphicsDevice, Screen.Width, Screen.Height);
        var (ours, bare) = (double.MaxValue, double.MaxValue);
        var allocated = 0L;
        var started = Clock.SystemSeconds;
        for (var round = 0; round <= MinRounds || (round < MaxRounds && Clock.SystemSeconds - started < MaxSeconds); round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var time = Time(() => OurFrame(canvas, list));
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            var bareTime = Time(() => BareFrame(canvas.GraphicsDevice, batch, target, list));
            if (round > 0) (ours, bare) = (Math.Min(ours, time), Math.Min(bare, bareTime)); // the first round is a warm-up
        }
        Console.WriteLine($"{list.QuadCount} quads in {list.Batches.Length} batches");
        Console.WriteLine($"our frame {ours:0.000} ms, SpriteBatch {bare:0.000} ms: {ours / bare:0.00} times");
        Console.WriteLine($"{allocated / FramesPerRound} bytes allocated a frame");

        Scenes.Register("Crowd", BuildCrowd);
        Scenes.Load("Crowd");
        Loop.EndFrame();
        var crowd = double.MaxValue;
        for (var round = 0; round < MaxRounds; round++) crowd = Math.Min(crowd, Time(static () => Loop.Step(1 / 60.0)));
        Console.WriteLine($"2,000 moving objects are updated in {crowd:0.000} ms");
        data.Delete(recursive: true);
    }

    /// <summary>Starts the busiest song and plays it until the screen is full of notes.</summary>
    static void PlaySong()
    {
        SoundSystem.Main.DecodesAtOnce = true;
        LevelController.ins.StartGame(GameMode.FreePlay, "last-lantern", isTryWeek: false);
        Scenes.Load(LevelController.GetSceneGameName());
        while (GameController.THIS is not { CurrentRun.Now: > SecondsBefore })
        {
            Loop.EndFrame();
            Loop.Step(1 / 60.0);
        }
        GameController.THIS.AutoPlay();
    }

    static void BuildCrowd(Node scene)
    {
        new Node("camera", scene).Add(new Camera());
        var sprites = Atlas.Get("run");
        for (var i = 0; i < 2000; i++)
        {
            var node = new Node("note", scene);
            node.Add(new SpriteView { Sprite = sprites[i % 2 == 0 ? "head-left" : "head-up"] });
            node.Add(new Mover { Phase = i });
        }
    }

    public static void OurFrame(OffscreenCanvas canvas, DrawList list)
    {
        Loop.Step(1 / 60.0);
        Loop.Draw(list);
        canvas.Draw(list);
        canvas.GraphicsDevice.Present();
        Loop.EndFrame();
    }

    static void BareFrame(GraphicsDevice device, SpriteBatch batch, RenderTarget2D target, DrawList list)
    {
        device.SetRenderTarget(target);
        device.Clear(XnaColor.Black);
        batch.Begin();
        foreach (ref readonly var part in list.Batches)
        {
            var texture = (Texture2D)part.Texture.Native!;
            for (var quad = part.FirstQuad; quad < part.FirstQuad + part.QuadCount; quad++)
            {
                ref readonly var low = ref list.Vertices[quad * 4];
                ref readonly var high = ref list.Vertices[quad * 4 + 2];
                var source = new XnaRectangle((int)(low.U * texture.Width), (int)(high.V * texture.Height),
                    (int)((high.U - low.U) * texture.Width), (int)((low.V - high.V) * texture.Height));
                var bounds = new XnaRectangle((int)low.X, (int)(Screen.Height - high.Y),
                    (int)(high.X - low.X), (int)(high.Y - low.Y));
                batch.Draw(texture, bounds, source, XnaColor.White);
            }
        }
        batch.End();
        device.SetRenderTarget(null);
        device.Present();
    }

    static double Time(Action frame) => MainThread.Milliseconds(() =>
    {
        for (var i = 0; i < FramesPerRound; i++) frame();
    }) / FramesPerRound;

    sealed class Mover : Component
    {
        public float Phase { get; init; }

        protected override void OnFrame()
        {
            var time = (float)GameTime.Now + Phase;
            Node.LocalPosition = new Vector2(2.5f * MathF.Sin(time), 4.5f * MathF.Cos(time * 0.7f));
        }
    }
}
