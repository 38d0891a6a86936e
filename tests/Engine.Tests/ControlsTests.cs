using System.Numerics;

namespace Hitline.Engine.Tests;

public class ControlsTests : World
{
    static readonly Vector2 here = new(100, 200);

    string Frames(int times)
    {
        for (var i = 0; i < times; i++)
        {
            Controls.BeginFrame();
            Told.Add(string.Join("+", Controls.Touches.Select(touch => $"{touch.Phase}@{touch.Time}")));
        }
        return Take();
    }

    [Fact]
    public void A_tap_within_one_frame_reports_both_its_start_and_its_end()
    {
        Controls.ReportTouch(1, here, TouchPhase.Began, 5.001);
        Controls.ReportTouch(1, here, TouchPhase.Ended, 5.003);
        Assert.Equal("Began@5.001 Ended@5.003 ", Frames(3));
    }

    [Fact]
    public void Two_quick_taps_of_one_finger_are_reported_separately()
    {
        for (var tap = 0; tap < 2; tap++)
        {
            Controls.ReportTouch(1, here, TouchPhase.Began, tap);
            Controls.ReportTouch(1, here, TouchPhase.Ended, tap + 0.5);
        }
        Assert.Equal("Began@0 Ended@0.5 Began@1 Ended@1.5 ", Frames(5));
    }

    [Fact]
    public void Each_movement_and_press_within_a_frame_is_reported_with_its_own_time()
    {
        Controls.KeyPlace = _ => here;
        Controls.ReportTouch(0, here, TouchPhase.Hovered, 1);
        Controls.ReportTouch(0, here, TouchPhase.Hovered, 3);
        Controls.ReportTouch(0, here, TouchPhase.Began, 4);
        Controls.ReportTouch(0, here, TouchPhase.Ended, 5);
        Controls.ReportKey(Key.D, true, 2);
        Controls.BeginFrame();
        Assert.Equal([(1, TouchPhase.Hovered), (2, TouchPhase.Began), (3, TouchPhase.Hovered), (4, TouchPhase.Began), (5, TouchPhase.Ended)],
            Controls.Moments.Select(touch => ((int)touch.Time, touch.Phase)));
        Assert.Equal(2, Controls.Touches.Count);
        Controls.BeginFrame();
        Assert.Empty(Controls.Moments);
    }

    [Fact]
    public void A_lane_key_counts_as_a_touch_from_the_frame_in_which_it_is_pressed()
    {
        Controls.KeyPlace = key => key == Key.D ? here : null;
        Controls.ReportKey(Key.D, true, 1);
        Controls.ReportKey(Key.A, true, 1);
        Controls.BeginFrame();
        var touch = Assert.Single(Controls.Touches);
        Assert.Equal((here, true, 1.0), (touch.Position, touch.IsKey, touch.Time));

        Controls.ReportKey(Key.D, true, 2); // a key repeat
        Controls.KeyPlace = null;
        Controls.ReportKey(Key.D, false, 3);
        Assert.Equal("Ended@3 ", Frames(2));
    }

    [Fact]
    public void Losing_focus_cancels_all_touches_and_releases_all_keys()
    {
        Controls.KeyPlace = _ => here;
        Controls.ReportKey(Key.D, true, 1);
        Controls.ReportTouch(1, here, TouchPhase.Began, 1);
        Frames(1);
        Controls.ReportTouch(2, here, TouchPhase.Began, 2);
        Controls.ReportKey(Key.F, true, 2);
        Controls.ReleaseAll();
        Controls.BeginFrame();
        Assert.All(Controls.Touches, touch => Assert.Equal(TouchPhase.Cancelled, touch.Phase));
        Controls.BeginFrame();
        Assert.Empty(Controls.Touches);
        Assert.False(Controls.IsHeld(Key.D) || Controls.IsHeld(Key.F));
    }
}
