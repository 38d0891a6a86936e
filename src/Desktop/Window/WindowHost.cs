using Hitline.Base;
using Hitline.Desktop.CommandLine;
using Hitline.Desktop.Sounds;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Rules.Settings;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Color = Microsoft.Xna.Framework.Color;

namespace Hitline.Desktop.Window;

/// <summary>Runs the game in a window: measured frames, real input, and the game drawn as large as fits.</summary>
sealed class WindowHost : Microsoft.Xna.Framework.Game
{
    const int DrawsAtRest = 4;

    /// <summary>
    /// In seconds, but for scenes that are built. After more the machine has slept, on systems whose stopwatch goes on
    /// meanwhile, or something has halted the program.
    /// </summary>
    const double LongestFrame = 3;

    readonly WindowShape shape;
    readonly DrawList list = new();
    readonly Pacer pacer = new();
    readonly FocusClock clock = new();
    readonly Shots shots;
    readonly double? fps, quitAfter;
    readonly Task firstScene;
    Renderer renderer = null!;
    Sides sides = null!;
    double started = -1, lastFrame, redraw;
    double? quitAt; // by the machine's own watch, so also without the focus
    bool isShown, hadFocus, hasFocus, toggleFull, isNewScene = true;

    // The first scene is built while the window opens; until it is done, nothing here may touch the game.
    WindowHost(Switches switches, WindowPlace? lastPlace, Task firstScene)
    {
        this.firstScene = firstScene;
        if (!Sdl.HasDisplay && Environment.GetEnvironmentVariable("SDL_VIDEODRIVER") is null)
            throw new NoDisplayException("no display was found. The game needs one; --headless runs it without.");
        (fps, quitAfter, shots) = (switches.Fps, switches.Quit, new(switches.Shots));
        shape = new(this, lastPlace);
        IsFixedTimeStep = false;
        InactiveSleepTime = TimeSpan.Zero;
        IsMouseVisible = true;
        Window.Title = "Hitline";
        Window.AllowUserResizing = true;
    }

    /// <exception cref="NoDisplayException">There is nowhere to show a window.</exception>
    public static void Run(Switches switches)
    {
        Sdl.IntroduceProgram();
        Memory.ReleaseLargeBlocks();
        using var sound = new SoundDevice(SoundSystem.Main);
        var lastPlace = WindowPlace.Recall();
        var firstScene = Task.Run(Loop.EndFrame);
        try
        {
            using var host = new WindowHost(switches, lastPlace, firstScene);
            host.Run();
        }
        catch (NoSuitableGraphicsDeviceException)
        {
            throw new NoDisplayException("the display has no OpenGL. It comes with the driver of the graphics card; a newer driver mostly helps.");
        }
        catch (Exception error) when (error is DllNotFoundException or TypeInitializationException)
        {
            throw new NoDisplayException(error.GetBaseException().Message);
        }
        finally
        {
            firstScene.Wait();
            Prefs.Reset(); // the sound device may take its time to close, and the next start wants to save
        }
    }

    protected override void Initialize()
    {
        base.Initialize();
        shape.Begin();
        if (PictureTexture.Open("art/icon.png") is { } icon) Sdl.SetIcon(Window.Handle, icon);
        renderer = new(GraphicsDevice);
        sides = new(GraphicsDevice, renderer);
        firstScene.Wait();
        EventWatch.Area = PictureArea.Fit(Window.ClientBounds.Width, Window.ClientBounds.Height);
        EventWatch.GotFocus += () => hadFocus = hasFocus = true;
        EventWatch.LostFocus += () => hasFocus = false;
        EventWatch.LoopIsHeld += Suspend;
        EventWatch.FullScreenAsked += () => toggleFull = true;
        EventWatch.Start();
        LostDisplay.Watch();
        Scenes.Loaded += _ => isNewScene = true;
        Clock.RealTime = () => clock.Seconds;
        lastFrame = clock.Seconds;
    }

    protected override void Update(Microsoft.Xna.Framework.GameTime time)
    {
        if (Loop.QuitAsked || Clock.Watch >= quitAt)
        {
            Exit();
            return;
        }
        ArrangeWindow();
        if (!clock.IsStopped) pacer.WaitForFrame(fps ?? WantedRate());
        if (!clock.IsStopped && clock.Seconds - lastFrame > LongestFrame && !isNewScene) Suspend(lastFrame); // it may have been halted while it waited, too
        else if (hadFocus && !hasFocus) Suspend();
        else Resume();
        if (clock.IsStopped)
        {
            Rest();
            return;
        }
        var now = clock.Seconds;
        Loop.Step(now - lastFrame);
        Sdl.TakeText(Controls.IsTextWanted);
        lastFrame = now;
        if (!isShown) Change(Show);
    }

    /// <summary>With a whole picture. The one before it isn't seen: it brings the textures to the card, whose surface then takes the window's size.</summary>
    void Show()
    {
        isShown = true;
        Draw(new());
        GraphicsDevice.Present();
        Sdl.ShowWindow(Window.Handle);
        shape.Put(); // only now is the size of its frame known
        Draw(new());
        GraphicsDevice.Present();
    }

    protected override void Draw(Microsoft.Xna.Framework.GameTime time)
    {
        if (!clock.IsStopped)
        {
            Loop.Draw(list);
            if (started < 0) (started, quitAt) = (lastFrame, Clock.Watch + quitAfter);
            if (shots.AreDue(lastFrame - started)) shots.Save(lastFrame - started, renderer.DrawPicture(list));
        }
        GraphicsDevice.Clear(Color.Black);
        var area = EventWatch.Area;
        sides.Draw(area);
        renderer.Draw(list, new(area.X, area.Y, area.Width, area.Height));
    }

    protected override void EndDraw()
    {
        pacer.FrameReady();
        base.EndDraw();
        pacer.FrameShown();
        if (isNewScene) TidyUp();
        if (!clock.IsStopped) Loop.EndFrame();
        EventWatch.LoopRuns();
    }

    /// <summary>
    /// The last scene has ended, and the card has its copies of the new one's pictures: now there is most to give back.
    /// For the game no time passes.
    /// </summary>
    void TidyUp()
    {
        isNewScene = false;
        var before = clock.Seconds;
        Memory.Tidy();
        lastFrame += clock.Seconds - before;
    }

    /// <summary>As often as the player wants, but no more often than the display shows it.</summary>
    int WantedRate()
    {
        SettingController.maxFPS = Sdl.RefreshRate(Window.Handle);
        return SettingController.FPS.Value is > 0 and var wanted ? Math.Min(wanted, SettingController.maxFPS) : SettingController.maxFPS;
    }

    void Suspend() => Suspend(clock.Seconds);

    /// <param name="moment">For the game no time has passed since then.</param>
    void Suspend(double moment)
    {
        if (clock.IsStopped) return;
        EventWatch.IsDeaf = true;
        Loop.Suspend();
        clock.Stop(moment);
        Prefs.Save(); // no frame comes to do it
    }

    /// <summary>
    /// The picture stands still, so it is drawn only now and then, in case the window was covered or has changed its size;
    /// and not at all while there is none to be seen.
    /// </summary>
    void Rest()
    {
        Sdl.WaitForEvent(1000 / DrawsAtRest);
        if (Clock.Watch < redraw || Sdl.IsMinimized(Window.Handle)) SuppressDraw();
        else redraw = Clock.Watch + 1.0 / DrawsAtRest;
    }

    void Resume()
    {
        if (!clock.IsStopped) return;
        clock.Start();
        EventWatch.IsDeaf = false;
        Loop.Resume();
    }

    void ArrangeWindow()
    {
        if (toggleFull) Change(shape.ToggleFull);
        toggleFull = false;
        // Lists and results between wide songs stand in the middle of the wide window, where it is high enough
        var wantsWide = Screen.Landscape || (shape is { IsWide: true, HoldsUpright: true } && ModeSelectController.IsInWideMode);
        if (shape.IsWide != wantsWide && !shape.IsFull) Change(Turn);
        EventWatch.Area = PictureArea.Fit(Math.Max(1, Window.ClientBounds.Width), Math.Max(1, Window.ClientBounds.Height));
        shape.Follow();
    }

    /// <summary>The first picture of a scene takes its time. Until then the window would be white where it has grown.</summary>
    void Turn()
    {
        shape.Turn();
        for (var i = 0; i < 2; i++) // the surface takes the new size only after the first
        {
            GraphicsDevice.Clear(Color.Black);
            GraphicsDevice.Present();
        }
    }

    /// <summary>Systems take their time over it; for the game none passes.</summary>
    void Change(Action window)
    {
        var before = clock.Seconds;
        EventWatch.LoopRests();
        window();
        EventWatch.LoopRuns();
        lastFrame += clock.Seconds - before;
        shape.HasChanged();
    }

    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        App.Close();
        shape.Remember();
        base.OnExiting(sender, args);
    }

    protected override void Dispose(bool disposing)
    {
        EventWatch.Stop();
        Clock.Reset();
        base.Dispose(disposing);
    }
}

sealed class NoDisplayException(string reason) : Exception($"No window can be opened: {reason}");
