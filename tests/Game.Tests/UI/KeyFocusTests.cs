using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Tests;

public sealed class KeyFocusTests : GameTest
{
    readonly Node canvas;
    string pressed = "";

    public KeyFocusTests() => canvas = NewNode().Canvas("canvas");

    // a  b
    //             c
    //    d (wide)
    // e     main
    [Theory]
    [InlineData("", "main")]
    [InlineData("Tab", "a")]
    [InlineData("ShiftTab", "e")]
    [InlineData("Up", "d")]
    [InlineData("Up Up", "b")]
    [InlineData("Up Right", "c")]
    [InlineData("Up Up Left", "a")]
    [InlineData("Up Up Left Down", "d")]
    [InlineData("Left", "e")]
    [InlineData("Left Left", "e")]
    public void Keys_move_the_focus_from_the_main_button_to_the_nearest_control(string keys, string expected)
    {
        (string Name, float X, float Y, float Width)[] controls =
        [
            ("a", -300, 300, 150), ("b", -100, 300, 150), ("c", 300, 180, 150),
            ("d", -50, 100, 400), ("e", -300, -100, 150), ("main", 0, -100, 150),
        ];
        foreach (var (name, x, y, width) in controls)
            canvas.Button(name, name == "main" ? "main" : "sand", () => pressed += name).Node.Sized(width, 100).Center(x, y);
        var unseen = canvas.Button("to come", "sand", () => pressed += "what isn't seen yet");
        unseen.Node.Sized(150, 100).Center(0, 0).LocalScale = FadeTransition.HiddenScale;
        Run();
        Press(Key.Tab);
        foreach (var key in keys.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (key == "ShiftTab") Input.ReportKey(Key.Shift, true, Clock.Seconds);
            Press(key == "ShiftTab" ? Key.Tab : Enum.Parse<Key>(key));
        }
        Press(Key.Space);
        Assert.Equal(expected, pressed);
    }

    [Fact]
    public void Each_screen_has_its_own_key_focus_and_a_reopened_panel_starts_afresh()
    {
        canvas.Add<BackKey>();
        canvas.Button("first", "sand", () => pressed += "first ").Node.Sized(300, 100).Top(100);
        canvas.Button("second", "sand", () => pressed += "second ").Node.Sized(300, 100).Top(300);
        var (cover, panel) = canvas.PanelOver("cover", () => { });
        panel.Column();
        foreach (var name in (string[])["yes", "no"])
            panel.Button(name, name == "yes" ? "main" : "sand", () => pressed += name + " ").Node.Tall(100);
        Run();
        Press(Key.Tab);
        Press(Key.Tab);
        for (var i = 0; i < 2; i++)
        {
            cover.Active = true;
            Run();
            Press(Key.Tab);
            Press(Key.Tab); // the area around the panel can't be marked
            Press(Key.Enter);
            cover.Active = false;
            Run();
        }
        Press(Key.Enter);
        Assert.Equal("no no second ", pressed);
    }

    [Theory]
    [InlineData("Down", "plate")]
    [InlineData("Tab Tab", "back")] // comes after all others
    [InlineData("Down Up", "coins")]
    [InlineData("Down Up Left", "back")]
    public void Controls_beside_the_back_button_never_get_the_key_focus_first(string keys, string expected)
    {
        canvas.Header("Settings", () => pressed = "below");
        canvas.Box("cover").Plate("screen", "panel", blocks: true).Stretch(); // a screen that covers another one
        var head = canvas.Header("Food cart", () => pressed = "back");
        head.IconButton("coin", "dusk", 96, () => pressed = "coins").Node.TopRight(0, 0);
        canvas.Button("plate", "sand", () => pressed = "plate").Node.Sized(300, 100).TopRight(36, 600);
        Run();
        foreach (var key in keys.Split(' ')) Press(Enum.Parse<Key>(key));
        Press(Key.Enter);
        Assert.Equal(expected, pressed);
    }

    [Fact]
    public void Text_fields_and_sliders_can_be_reached_with_keys()
    {
        var field = SearchField.Add(canvas.Box("room").Sized(600, 100).Top(100), "Find", _ => { });
        field.Node.Stretch();
        var slider = canvas.Box("slider").Sized(600, 60).Top(300).Add(new Slider { Max = 10, WholeNumbers = true });
        Run();
        Press(Key.Tab);
        Press(Key.Enter);
        Input.ReportTyped('x');
        Run();
        Press(Key.Tab);
        Press(Key.Tab); // skips the cross that clears the field
        Input.ReportTyped('y');
        Press(Key.Right);
        Input.ReportRepeat(Key.Right);
        Run();
        Assert.Equal(("x", 2), (field.Text, slider.Value));
    }
}
