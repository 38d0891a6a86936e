using System.Numerics;

namespace Hitline.Engine.Tests;

public class InputTests : World
{
    static readonly Vector2 here = new(100, 200);

    string Frames(int times)
    {
        for (var i = 0; i < times; i++)
        {
            Input.BeginFrame();
            Recorded.Add(string.Join("+", Input.Touches.Select(touch => $"{touch.Phase}@{touch.Time}")));
        }
        return Take();
    }

    [Fact]
    public void A_tap_within_one_frame_reports_both_its_start_and_its_end()
    {
        Input.ReportTouch(1, here, TouchPhase.Began, 5.001);
        Input.ReportTouch(1, here, TouchPhase.Ended, 5.003);
        Assert.Equal("Began@5.001 Ended@5.003 ", Frames(3));
    }

    [Fact]
    public void Two_quick_taps_of_one_finger_are_reported_separately()
    {
        for (var tap = 0; tap < 2; tap++)
        {
            Input.ReportTouch(1, here, TouchPhase.Began, tap);
            Input.ReportTouch(1, here, TouchPhase.Ended, tap + 0.5);
        }
        Assert.Equal("Began@0 Ended@0.5 Began@1 Ended@1.5 ", Frames(5));
    }

    [Fact]
    public void Each_movement_and_press_within_a_frame_is_reported_with_its_own_time()
    {
        Input.KeyPosition = _ => here;
        Input.ReportTouch(0, here, TouchPhase.Hovered, 1);
        Input.ReportTouch(0, here, TouchPhase.Hovered, 3);
        Input.ReportTouch(0, here, TouchPhase.Began, 4);
        Input.ReportTouch(0, here, TouchPhase.Ended, 5);
        Input.ReportKey(Key.D, true, 2);
        Input.BeginFrame();
        Assert.Equal(
            [
                (1, TouchPhase.Hovered), (2, TouchPhase.Began), (3, TouchPhase.Hovered),
                (4, TouchPhase.Began), (5, TouchPhase.Ended),
            ],
            Input.TouchEvents.Select(touch => ((int)touch.Time, touch.Phase)));
        Assert.Equal(2, Input.Touches.Count);
        Input.BeginFrame();
        Assert.Empty(Input.TouchEvents);
    }

    [Fact]
    public void A_lane_key_counts_as_a_touch_from_the_frame_in_which_it_is_pressed()
    {
        Input.KeyPosition = key => key == Key.D ? here : null;
        Input.ReportKey(Key.D, true, 1);
        Input.ReportKey(Key.A, true, 1);
        Input.BeginFrame();
        var touch = Assert.Single(Input.Touches);
        Assert.Equal((here, true, 1.0), (touch.Position, touch.IsKey, touch.Time));

        Input.ReportKey(Key.D, true, 2); // a key repeat
        Input.KeyPosition = null;
        Input.ReportKey(Key.D, false, 3);
        Assert.Equal("Ended@3 ", Frames(2));
    }

    [Fact]
    public void Losing_focus_cancels_all_touches_and_releases_all_keys()
    {
        Input.KeyPosition = _ => here;
        Input.ReportKey(Key.D, true, 1);
        Input.ReportTouch(1, here, TouchPhase.Began, 1);
        Frames(1);
        Input.ReportTouch(2, here, TouchPhase.Began, 2);
        Input.ReportKey(Key.F, true, 2);
        Input.ReleaseAll();
        Input.BeginFrame();
        Assert.All(Input.Touches, touch => Assert.Equal(TouchPhase.Cancelled, touch.Phase));
        Input.BeginFrame();
        Assert.Empty(Input.Touches);
        Assert.False(Input.IsHeld(Key.D) || Input.IsHeld(Key.F));
    }
}
