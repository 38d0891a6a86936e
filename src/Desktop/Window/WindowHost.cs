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

/// <summary>Runs the game in a window, with measured frames and real input, and draws it as large as possible.</summary>
sealed class WindowHost : Microsoft.Xna.Framework.Game
{
    const int SuspendedFps = 4;

    /// <summary>
    /// The longest time for a frame in seconds, except when a scene is built. If a frame takes longer, the machine has
    /// slept (on systems whose stopwatch keeps running) or the program was halted, and the game is suspended.
    /// </summary>
    const double MaxFrameSeconds = 3;

    readonly WindowShape shape;
    readonly DrawList list = new();
    readonly FramePacer pacer = new();
    readonly FocusClock clock = new();
    readonly Screenshots shots;
    readonly double? fps, quitAfter;
    readonly Task firstScene;
    Renderer renderer = null!;
    LetterboxRenderer letterbox = null!;
    double started = -1, lastFrame, nextRedraw;
    double? quitAt; // by Clock.SystemSeconds, which also runs while the game is suspended
    bool isShown, hadFocus, hasFocus, toggleFull, isNewScene = true;

    // The first scene is built while the window opens. Until that is done, nothing here may touch the game.
    WindowHost(Switches switches, WindowBounds? lastBounds, Task firstScene)
    {
        this.firstScene = firstScene;
        if (!Sdl.HasDisplay && Environment.GetEnvironmentVariable("SDL_VIDEODRIVER") is null)
            throw new NoDisplayException("no display was found. Use --headless to run the game without one.");
        (fps, quitAfter, shots) = (switches.Fps, switches.Quit, new(switches.Screenshots));
        shape = new(this, lastBounds);
        IsFixedTimeStep = false;
        InactiveSleepTime = TimeSpan.Zero;
        IsMouseVisible = true;
        Window.Title = "Hitline";
        Window.AllowUserResizing = true;
    }

    /// <exception cref="NoDisplayException">No window can be shown.</exception>
    public static void Run(Switches switches)
    {
        Sdl.IntroduceProgram();
        Memory.ReleaseLargeBlocks();
        using var sound = new SoundDevice(SoundSystem.Main);
        var lastBounds = WindowBounds.Load();
        var firstScene = Task.Run(Loop.EndFrame);
        try
        {
            using var host = new WindowHost(switches, lastBounds, firstScene);
            host.Run();
        }
        catch (NoSuitableGraphicsDeviceException)
        {
            throw new NoDisplayException("OpenGL isn't available. Updating the graphics driver usually helps.");
        }
        catch (Exception error) when (error is DllNotFoundException or TypeInitializationException)
        {
            throw new NoDisplayException(error.GetBaseException().Message);
        }
        finally
        {
            firstScene.Wait();
            Prefs.Reset(); // before the sound device closes, which may take long: a new start must be able to save
        }
    }

    protected override void Initialize()
    {
        base.Initialize();
        shape.Begin();
        if (PictureTexture.Open("art/icon.png") is { } icon) Sdl.SetIcon(Window.Handle, icon);
        renderer = new(GraphicsDevice);
        letterbox = new(GraphicsDevice, renderer);
        firstScene.Wait();
        EventWatch.Area = PictureArea.Fit(Window.ClientBounds.Width, Window.ClientBounds.Height);
        EventWatch.GotFocus += () => hadFocus = hasFocus = true;
        EventWatch.LostFocus += () => hasFocus = false;
        EventWatch.LoopBlocked += Suspend;
        EventWatch.FullScreenRequested += () => toggleFull = true;
        EventWatch.Start();
        LostDisplay.Watch();
        Scenes.Loaded += _ => isNewScene = true;
        Clock.RealTime = () => clock.Seconds;
        lastFrame = clock.Seconds;
    }

    protected override void Update(Microsoft.Xna.Framework.GameTime time)
    {
        if (Loop.IsQuitRequested || Clock.SystemSeconds >= quitAt)
        {
            Exit();
            return;
        }
        ArrangeWindow();
        if (!clock.IsStopped) pacer.WaitForFrame(fps ?? TargetFps());
        // May also have happened while waiting
        var wasHalted = !clock.IsStopped && clock.Seconds - lastFrame > MaxFrameSeconds && !isNewScene;
        if (wasHalted) Suspend(lastFrame);
        else if (hadFocus && !hasFocus) Suspend();
        else Resume();
        if (clock.IsStopped)
        {
            WaitWhileSuspended();
            return;
        }
        var now = clock.Seconds;
        Loop.Step(now - lastFrame);
        Sdl.SetTextInput(Input.IsTextWanted);
        lastFrame = now;
        if (!isShown) Change(Show);
    }

    /// <summary>
    /// Shows the window as soon as it has a complete picture. The first picture isn't seen: it uploads the textures, and
    /// only then does the surface take the window's size.
    /// </summary>
    void Show()
    {
        isShown = true;
        Draw(new());
        GraphicsDevice.Present();
        Sdl.ShowWindow(Window.Handle);
        shape.Put(); // the size of the window's frame is known only now
        Draw(new());
        GraphicsDevice.Present();
    }

    protected override void Draw(Microsoft.Xna.Framework.GameTime time)
    {
        if (!clock.IsStopped)
        {
            Loop.Draw(list);
            if (started < 0)
            {
                started = lastFrame;
                quitAt = Clock.SystemSeconds + quitAfter;
            }
            if (shots.AreDue(lastFrame - started)) shots.Save(lastFrame - started, renderer.DrawPicture(list));
        }
        GraphicsDevice.Clear(Color.Black);
        var area = EventWatch.Area;
        letterbox.Draw(area);
        renderer.Draw(list, new(area.X, area.Y, area.Width, area.Height));
    }

    protected override void EndDraw()
    {
        pacer.FrameReady();
        base.EndDraw();
        pacer.FrameShown();
        if (isNewScene) TidyUp();
        if (!clock.IsStopped) Loop.EndFrame();
        EventWatch.OnLoopActive();
    }

    /// <summary>
    /// Frees memory when a new scene is shown: the old scene has ended, and the graphics card has copied the new pictures,
    /// so there is most to free. The time that this takes isn't counted as game time.
    /// </summary>
    void TidyUp()
    {
        isNewScene = false;
        var before = clock.Seconds;
        Memory.Tidy();
        lastFrame += clock.Seconds - before;
    }

    /// <summary>Returns the frame rate that the player has set, limited to the refresh rate of the display.</summary>
    int TargetFps()
    {
        SettingController.maxFPS = Sdl.RefreshRate(Window.Handle);
        var wanted = SettingController.FPS.Value;
        return wanted > 0 ? Math.Min(wanted, SettingController.maxFPS) : SettingController.maxFPS;
    }

    void Suspend() => Suspend(clock.Seconds);

    /// <param name="moment">The time at which the game's clock stops. Time that has passed since then isn't counted.</param>
    void Suspend(double moment)
    {
        if (clock.IsStopped) return;
        EventWatch.IgnoresInput = true;
        Loop.Suspend();
        clock.Stop(moment);
        Prefs.Save(); // no frames run that would do it
    }

    /// <summary>
    /// Waits while the game is suspended. The picture doesn't change, so it is redrawn only now and then, in case the
    /// window was covered or resized, and not at all while the window is minimised.
    /// </summary>
    void WaitWhileSuspended()
    {
        Sdl.WaitForEvent(1000 / SuspendedFps);
        if (Clock.SystemSeconds < nextRedraw || Sdl.IsMinimized(Window.Handle)) SuppressDraw();
        else nextRedraw = Clock.SystemSeconds + 1.0 / SuspendedFps;
    }

    void Resume()
    {
        if (!clock.IsStopped) return;
        clock.Start();
        EventWatch.IgnoresInput = false;
        Loop.Resume();
    }

    void ArrangeWindow()
    {
        if (toggleFull) Change(shape.ToggleFull);
        toggleFull = false;
        // Between wide songs, lists and results are shown in the middle of the wide window, if that is high enough
        var wantsWide = Screen.Landscape || (shape.IsWide && shape.FitsPortrait && ModeSelectController.IsInWideMode);
        if (shape.IsWide != wantsWide && !shape.IsFull) Change(SwitchOrientation);
        EventWatch.Area = PictureArea.Fit(Math.Max(1, Window.ClientBounds.Width), Math.Max(1, Window.ClientBounds.Height));
        shape.TrackWindow();
    }

    /// <summary>
    /// Switches the window between upright and wide. As the first picture of a scene takes a while, the window is painted
    /// black first; its new parts would be white otherwise.
    /// </summary>
    void SwitchOrientation()
    {
        shape.SwitchOrientation();
        for (var i = 0; i < 2; i++) // twice, as the surface takes the new size only after the first time
        {
            GraphicsDevice.Clear(Color.Black);
            GraphicsDevice.Present();
        }
    }

    /// <summary>Runs a change of the window. Systems may take long for it, so this time isn't counted as game time.</summary>
    void Change(Action window)
    {
        var before = clock.Seconds;
        EventWatch.OnLoopBusy();
        window();
        EventWatch.OnLoopActive();
        lastFrame += clock.Seconds - before;
        shape.OnChanged();
    }

    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        App.Close();
        shape.Save();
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
