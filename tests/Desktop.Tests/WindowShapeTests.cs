using Hitline.Engine;

namespace Hitline.Desktop.Tests;

/// <summary>Tests what is visible of the game's window on a desktop where windows have frames.</summary>
[Collection("Window")]
public class WindowShapeTests(LiveWindow window)
{
    static readonly Patch upright = new(690, 60, 540, 960, true), wide = new(120, 67, 1680, 945, true), full = new(0, 0, 1920, 1080, true);

    [Fact]
    public void The_first_picture_is_whole() => Assert.Equal(upright, window.FirstPicture);

    [Fact]
    public void A_wide_picture_fills_the_screen_and_comes_back_to_its_window()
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
    public void The_window_turns_about_its_place()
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
    public void The_game_goes_on_while_the_window_changes_however_long_that_takes()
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
