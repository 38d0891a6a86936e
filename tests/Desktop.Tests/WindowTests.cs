using System.Diagnostics;
using Hitline.Base;
using Hitline.Desktop.Window;
using Hitline.Engine;
using Hitline.Rules.Settings;

namespace Hitline.Desktop.Tests;

[Collection("Window")]
public unsafe class WindowTests(LiveWindow window)
{
    const uint FingerDown = 0x700, FingerUp = 0x701, WindowEvent = 0x200;
    const int SizeOfEvent = 56;
    const byte Moved = 4, FocusGained = 12, FocusLost = 13;

    static readonly delegate* unmanaged[Cdecl]<byte*, int> setClipboardText =
        (delegate* unmanaged[Cdecl]<byte*, int>)Sdl.Find("SDL_SetClipboardText");
    static readonly delegate* unmanaged[Cdecl]<byte*, int> pushEvent =
        (delegate* unmanaged[Cdecl]<byte*, int>)Sdl.Find("SDL_PushEvent");

    [Fact]
    public void A_quick_click_is_reported_as_a_complete_touch_at_the_mouse_position()
    {
        window.Point(200, 1500);
        window.Display.Do("click", "1");
        Assert.Equal(["Began -1 200 1500", "Ended -1 200 1500"], window.WaitFor("Ended -1 200 1500"));
    }

    [Fact]
    public void Key_presses_are_reported_once_and_typed_letters_separately()
    {
        window.Display.Do("key", "d");
        var heard = window.WaitFor("D up");
        // The text may come before or after the key's release
        var all = heard.Count == 3 ? heard.Order(StringComparer.Ordinal) : heard.Concat(window.WaitFor("typed d"));
        Assert.Equal(["D down", "D up", "typed d"], all);
        window.Display.Do("key", "Left");
        Assert.Equal(["Left down", "Left up"], window.WaitFor("Left up"));
    }

    [Fact]
    public void Key_presses_keep_their_own_time_even_during_a_long_frame()
    {
        double pressed = 0;
        Loop.Post(() =>
        {
            window.Display.Do("key", "Right");
            pressed = Clock.Seconds;
            Thread.Sleep(200);
        });
        window.WaitFor("Right up");
        Assert.InRange(window.LastStroke, pressed - 1, pressed + 0.005);
    }

    [Fact]
    public void Lane_keys_keep_their_positions_on_every_keyboard_layout()
    {
        window.Display.Run("setxkbmap", "us", "dvorak");
        window.Display.Do("key", "e");
        var heard = window.WaitFor("D up");
        Assert.Contains("D down", heard);
        Assert.Equal('e', Input.KeyLabel!(Key.D));
        if (!heard.Contains("typed e")) window.WaitFor("typed e");
        window.Display.Run("setxkbmap", "us");
    }

    [Fact]
    public void Copied_text_is_pasted()
    {
        Loop.Post(() =>
        {
            fixed (byte* text = "Öl\0"u8) setClipboardText(text);
        });
        window.Display.Do("key", "ctrl+v");
        var heard = window.WaitFor("typed l");
        Assert.Contains("typed Ö", heard);
        Assert.DoesNotContain("typed v", heard);
        if (!heard.Contains("V up")) window.WaitFor("V up"); // otherwise the next test would get it
    }

    [Fact]
    public void Two_fingers_are_two_touches()
    {
        Loop.Post(() => // within one frame
        {
            Push(FingerDown, finger: 3, 0.25f, 0.25f);
            Push(FingerDown, finger: 4, 0.75f, 0.75f);
            Push(FingerUp, finger: 3, 0.25f, 0.25f);
            Push(FingerUp, finger: 4, 0.75f, 0.75f);
        });
        Assert.Equal(["Began 3 270 1440", "Began 4 810 480", "Ended 3 270 1440", "Ended 4 810 480"],
            window.WaitFor("Ended 4 810 480"));
    }

    [Fact]
    public void Losing_the_focus_suspends_the_game_which_ignores_input_until_the_focus_returns()
    {
        PushWindowEvent(FocusLost);
        window.WaitFor("paused");
        Push(FingerDown, finger: 5, 0.5f, 0.5f);
        Push(FingerUp, finger: 5, 0.5f, 0.5f);
        PushWindowEvent(FocusGained);
        Assert.Equal(["resumed"], window.WaitFor("resumed"));
        window.Display.Do("key", "Escape");
        Assert.Equal(["Escape down", "Escape up"], window.WaitFor("Escape up"));
    }

    [Fact]
    public void Preferences_are_saved_when_the_window_loses_the_focus()
    {
        var folder = Directory.CreateTempSubdirectory("hitline-");
        Loop.Post(() =>
        {
            Prefs.Open(new Folder(folder.FullName));
            Prefs.SetInt("chosen", 1);
            PushWindowEvent(FocusLost);
        });
        window.WaitFor("paused");
        PushWindowEvent(FocusGained);
        window.WaitFor("resumed");
        Assert.Contains("chosen", File.ReadAllText(Path.Combine(folder.FullName, "preferences.txt")));
        Loop.Post(Prefs.Reset);
        window.Display.Do("key", "Escape");
        window.WaitFor("Escape up");
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData(200)]
    [InlineData(3500)]
    public void The_game_is_paused_while_the_system_blocks_its_loop(int milliseconds)
    {
        Loop.Post(() =>
        {
            PushWindowEvent(Moved);
            Thread.Sleep(milliseconds);
            PushWindowEvent(Moved);
        });
        window.WaitFor("paused");
        window.WaitFor("resumed");
    }

    [Fact]
    public void The_game_is_not_paused_when_a_busy_machine_holds_it_up_for_a_moment()
    {
        Loop.Post(() =>
        {
            EventWatch.OnLoopActive(); // otherwise an event just before this frame would count as the first one
            Thread.Sleep(200);
            PushWindowEvent(Moved);
        });
        window.Display.Do("key", "Left");
        Assert.Equal(["Left down", "Left up"], window.WaitFor("Left up"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_game_clock_stops_while_the_computer_sleeps(bool isInFrame)
    {
        // At 5 fps, even a slow computer spends most of the time waiting for the next frame
        Loop.Post(() => SettingController.FPS.Value = 5);
        var before = Clock.Seconds;
        var process = Environment.ProcessId;
        if (isInFrame) Loop.Post(() => Thread.Sleep(3500));
        else Process.Start("sh", ["-c", $"sleep 0.5; kill -STOP {process}; sleep 3.5; kill -CONT {process}"]);
        window.WaitFor("paused");
        window.WaitFor("resumed");
        Assert.InRange(Clock.Seconds - before, -0.1, 2);
        Loop.Post(() => SettingController.FPS.Reset());
    }

    [Fact]
    public void The_picture_keeps_its_aspect_ratio_in_a_window_of_another_shape()
    {
        var before = window.Display.WindowBounds();
        Resize(900, 750);
        window.Point(540, 960);
        window.Display.Do("click", "1");
        window.WaitFor("Ended -1 540 960");

        // The bars beside the picture are not part of the game.
        window.PointInWindow(10, 300);
        window.Display.Do("click", "1");
        window.Display.Do("key", "Escape");
        Assert.Equal(["Escape down", "Escape up"], window.WaitFor("Escape up"));
        Resize(before.Width, before.Height);
    }

    void Resize(int width, int height)
    {
        window.Display.Do("search", "--name", "^Hitline$", "windowsize", $"{width}", $"{height}");
        for (var i = 0; i < 100 && EventWatch.Area.WindowWidth != width; i++) Thread.Sleep(50);
        Assert.Equal((width, height), (EventWatch.Area.WindowWidth, EventWatch.Area.WindowHeight));
    }

    static void Push(uint type, long finger, float x, float y)
    {
        var content = new byte[SizeOfEvent];
        BitConverter.TryWriteBytes(content.AsSpan(0), type);
        BitConverter.TryWriteBytes(content.AsSpan(8), 77L);
        BitConverter.TryWriteBytes(content.AsSpan(16), finger);
        BitConverter.TryWriteBytes(content.AsSpan(24), x);
        BitConverter.TryWriteBytes(content.AsSpan(28), y);
        Push(content);
    }

    static void PushWindowEvent(byte kind)
    {
        var content = new byte[SizeOfEvent];
        BitConverter.TryWriteBytes(content.AsSpan(0), WindowEvent);
        content[12] = kind;
        Push(content);
    }

    // Sends an event to SDL as if it came from a device.
    static void Push(byte[] content)
    {
        fixed (byte* happened = content) pushEvent(happened);
    }
}
