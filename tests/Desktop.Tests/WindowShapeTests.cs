using Hitline.Engine;

namespace Hitline.Desktop.Tests;

/// <summary>Tests what is visible of the game's window on a desktop where windows have frames.</summary>
[Collection("Window")]
public class WindowShapeTests(LiveWindow window)
{
    static readonly Patch
        upright = new(690, 60, 540, 960, true),
        wide = new(120, 67, 1680, 945, true),
        full = new(0, 0, 1920, 1080, true);

    [Fact]
    public void The_first_frame_is_fully_visible() => Assert.Equal(upright, window.FirstPicture);

    [Fact]
    public void The_orientation_can_change_in_a_window_and_in_full_screen()
    {
        Turn(isWide: true);
        AssertShows(wide);
        window.Display.Do("key", "F11");
        AssertShows(full);
        Turn(isWide: false);
        AssertShows(full with { X = 656, Width = 608 });
        Turn(isWide: true);
        AssertShows(full);
        window.Display.Do("key", "F11");
        AssertShows(wide);
        Turn(isWide: false);
        AssertShows(upright);
    }

    [Fact]
    public void Switching_the_orientation_back_and_forth_keeps_the_window_in_place()
    {
        for (var i = 0; i < 2; i++)
        {
            Turn(isWide: true);
            AssertShows(wide);
            Thread.Sleep(500); // until the game has read the window's position
            Turn(isWide: false);
            AssertShows(upright);
            Thread.Sleep(500);
        }
    }

    [Fact]
    public void The_game_keeps_running_while_the_window_manager_is_slow_to_resize_it()
    {
        while (window.Heard.TryTake(out _)) { }
        foreach (var expected in (Patch[])[full with { X = 656, Width = 608 }, upright])
        {
            window.Display.HoldFrames(() => window.Display.Do("key", "F11"));
            AssertShows(expected);
        }
        Assert.Empty(window.Heard);
    }

    static void Turn(bool isWide) => Loop.Post(() => Screen.Landscape = isWide);

    void AssertShows(Patch expected)
    {
        var shown = default(Patch);
        SpinWait.SpinUntil(() => (shown = window.Picture) == expected, 10_000);
        Assert.Equal(expected, shown);
    }
}
