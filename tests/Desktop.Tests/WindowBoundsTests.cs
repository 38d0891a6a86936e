using Hitline.Desktop.Window;

namespace Hitline.Desktop.Tests;

public class WindowBoundsTests
{
    static readonly Sdl.Bounds[] twoDisplays =
        [new() { Width = 1920, Height = 1080 }, new() { X = 1920, Width = 1920, Height = 1080 }];

    [Theory]
    [InlineData(1366, 728, 389, 691)]
    [InlineData(1920, 1040, 540, 960)]
    [InlineData(3840, 2120, 1080, 1920)]
    public void The_first_window_fits_its_display(int width, int height, int expectedWidth, int expectedHeight)
    {
        var bounds = WindowBounds.Default(new() { Width = width, Height = height });
        Assert.Equal((expectedWidth, expectedHeight), (bounds.Width, bounds.Height));
        Assert.Equal((width - expectedWidth) / 2, bounds.X);
    }

    [Theory]
    [InlineData(100, 50, 540, 960, 100, 50, 540, 960)]
    [InlineData(3700, 1000, 540, 960, 3300, 120, 540, 960)] // beyond the lower right corner
    [InlineData(-400, -30, 540, 960, 0, 0, 540, 960)]
    [InlineData(1700, 200, 540, 800, 1920, 200, 540, 800)] // most of it is on the second display
    [InlineData(6000, 300, 540, 960, 1380, 120, 540, 960)] // on one that has gone
    [InlineData(700, 100, 1080, 1920, 936, 0, 607, 1080)] // from a larger one
    public void A_restored_window_is_placed_fully_on_a_display(
        int x, int y, int width, int height, int expectedX, int expectedY, int expectedWidth, int expectedHeight)
    {
        var bounds = new WindowBounds(x, y, width, height, false).FitInto(twoDisplays);
        Assert.Equal(new(expectedX, expectedY, expectedWidth, expectedHeight, false), bounds);
    }

    [Fact]
    public void A_window_keeps_its_size_while_no_display_is_connected()
    {
        var bounds = new WindowBounds(500, 10, 450, 800, false);
        Assert.Equal(bounds, bounds.Sized(Sdl.UsableBounds(), (450, 800))); // there is no display here
    }

    [Theory]
    [InlineData(534, 950, 1440, 810)] // as at first, so it takes the room for wide pictures, too
    [InlineData(450, 800, 800, 450)] // the player's own
    public void A_landscape_window_uses_most_of_the_screen_unless_the_player_has_chosen_a_size(
        int width, int height, int expectedWidth, int expectedHeight)
    {
        var display = new Sdl.Bounds { Width = 1600, Height = 1000 };
        var bounds = new WindowBounds(500, 10, width, height, false).Turned([display], isWide: true);
        Assert.Equal((expectedWidth, expectedHeight), (bounds.Width, bounds.Height));
    }

    [Theory]
    [InlineData(2500, 960, 540, 2290, 310, 960, 540)]
    [InlineData(3900, 960, 540, 960, 310, 960, 540)]
    [InlineData(2500, 900, 1600, 2467, 0, 607, 1080)]
    public void A_resized_window_stays_on_its_display_and_is_moved_back_from_outside(
        int x, int width, int height, int expectedX, int expectedY, int expectedWidth, int expectedHeight)
    {
        var bounds = new WindowBounds(x, 100, 540, 960, false).Sized(twoDisplays, (width, height));
        Assert.Equal(new(expectedX, expectedY, expectedWidth, expectedHeight, false), bounds);
    }
}
