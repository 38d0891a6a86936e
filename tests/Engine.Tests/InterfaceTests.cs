using System.Numerics;

namespace Hitline.Engine.Tests;

public class InterfaceTests : World
{
    readonly Node canvas;

    public InterfaceTests()
    {
        canvas = AddToScene(new Node("canvas"));
        canvas.Add<Canvas>();
    }

    [Fact]
    public void A_canvas_fills_the_screen_in_both_orientations()
    {
        foreach (var wide in new[] { true, false })
        {
            Screen.Landscape = wide;
            var late = AddToScene(new Node("late"));
            late.Add(new Canvas { MatchHeight = 1 });
            foreach (var node in new[] { canvas, late })
                Assert.Equal(Screen.Size, node.ToWorld(new(node.Area!.Right, node.Area.Top)));
        }
    }

    [Fact]
    public void Only_the_topmost_control_reacts_to_a_tap()
    {
        var below = Button("below", new(0, 0));
        var above = Button("above", new(50, 0));
        Tap(new(540 + 20, 960));
        Assert.Equal("above", Take());

        above.Interactable = false;
        Tap(new(540 + 20, 960));
        Assert.Equal("", Take());

        above.Node.Active = false;
        Tap(new(540 + 20, 960));
        Assert.Equal("below", Take());
        below.ClickEnabled = false;
        below.RuntimeClick += () => Recorded.Add("added");
        below.Press();
        Assert.Equal("added", Take());
    }

    [Fact]
    public void A_double_click_on_a_closing_button_does_not_press_the_button_below()
    {
        Button("below", Vector2.Zero);
        Button("elsewhere", new(0, 300));
        var closing = Button("closing", Vector2.Zero);
        closing.RuntimeClick = () => closing.Node.Active = false;
        Tap(new(540, 960));
        Tap(new(545, 960));
        Tap(new(540, 960 + 300));
        Assert.Equal("closing elsewhere", Take());
        Frame(times: 25);
        Tap(new(540, 960));
        Assert.Equal("below", Take());
    }

    [Fact]
    public void A_double_click_on_a_button_does_not_press_what_it_opens()
    {
        var opened = Button("opened", Vector2.Zero);
        opened.Node.Active = false;
        var opening = Button("opening", Vector2.Zero);
        opened.Node.SiblingIndex = int.MaxValue;
        opening.RuntimeClick = () => opened.Node.Active = true;
        Tap(new(540, 960));
        Tap(new(540, 960));
        Assert.Equal("opening", Take());
        Frame(times: 25);
        Tap(new(540, 960));
        Assert.Equal("opened", Take());
    }

    [Fact]
    public void A_button_that_swallows_touches_while_fading_in_is_not_pressed()
    {
        Button("below", Vector2.Zero);
        var fader = Button("above", Vector2.Zero).Node.Add(new Fader { SwallowsTouches = true });
        Tap(new(540, 960));
        Assert.Equal("", Take());
        fader.SwallowsTouches = false;
        Tap(new(540, 960));
        Assert.Equal("above", Take());
    }

    [Fact]
    public void A_button_that_acts_cancels_all_other_touches()
    {
        Button("below", Vector2.Zero);
        var held = Button("above", new(0, 300));
        var finger = new Vector2(540, 960 + 300);
        Input.ReportTouch(2, finger, TouchPhase.Began, 0);
        Frame();
        Assert.True(held.IsPressed);
        Tap(new(540, 960));
        Assert.False(held.IsPressed);
        Input.ReportTouch(2, finger, TouchPhase.Ended, 0);
        Frame();
        Assert.Equal("below", Take());
    }

    [Fact]
    public void Dragging_a_list_by_one_of_its_buttons_scrolls_without_a_click()
    {
        var scroll = List();
        Button("cell", Vector2.Zero, scroll.Content);
        var finger = new Vector2(540, 960 + 100);
        Input.ReportTouch(1, finger, TouchPhase.Began, 0);
        Frame();
        Input.ReportTouch(1, finger - new Vector2(0, 10), TouchPhase.Moved, 0);
        Frame();
        Assert.Equal(0, scroll.Offset);
        Input.ReportTouch(1, finger + new Vector2(0, 60), TouchPhase.Moved, 0);
        Frame();
        Input.ReportTouch(1, finger + new Vector2(0, 160), TouchPhase.Moved, 0);
        Input.ReportTouch(1, finger + new Vector2(0, 160), TouchPhase.Ended, 0);
        Frame(times: 2);
        Assert.Equal("", Take());
        Assert.InRange(scroll.Offset, 100, 700);
        scroll.NormalizedOffset = 0;
        Assert.Equal(700, scroll.Offset);
    }

    [Theory]
    [InlineData(0, 150, 700)]
    [InlineData(20, 100, 100)]
    public void A_swiped_list_keeps_scrolling_unless_the_finger_rested_before_lifting(int framesOfRest, int least, int most)
    {
        var scroll = List();
        Button("locked", Vector2.Zero, scroll.Content).Interactable = false;
        var finger = new Vector2(540, 960 + 100);
        Input.ReportTouch(1, finger, TouchPhase.Began, 0);
        Frame();
        for (var i = 1; i <= 5; i++)
        {
            Input.ReportTouch(1, finger + new Vector2(0, 20 * i), TouchPhase.Moved, 0);
            Frame();
        }
        Frame(times: framesOfRest);
        Input.ReportTouch(1, finger + new Vector2(0, 100), TouchPhase.Ended, 0);
        Frame(times: 30);
        Assert.InRange(scroll.Offset, least, most);
    }

    [Fact]
    public void A_touch_stops_a_scrolling_list_without_a_click()
    {
        var scroll = List();
        Button("cell", Vector2.Zero, scroll.Content).Node.Area!.Size = new(200, 1000);
        var finger = new Vector2(540, 960);
        Input.ReportTouch(1, finger, TouchPhase.Began, 0);
        Frame();
        for (var i = 1; i <= 5; i++)
        {
            Input.ReportTouch(1, finger + new Vector2(0, 10 * i), TouchPhase.Moved, 0);
            Frame();
        }
        Input.ReportTouch(1, finger + new Vector2(0, 50), TouchPhase.Ended, 0);
        Frame();
        Input.ReportTouch(2, finger, TouchPhase.Began, 0);
        Frame();
        var stopped = scroll.Offset;
        Frame(times: 5);
        Input.ReportTouch(2, finger, TouchPhase.Ended, 0);
        Frame(times: 30);
        Assert.Equal((stopped, ""), (scroll.Offset, Take()));
        Tap(finger);
        Assert.Equal("cell", Take());
    }

    [Fact]
    public void A_tap_shorter_than_a_frame_begins_and_ends_in_different_frames()
    {
        var phases = new List<string>();
        Input.ReportTouch(7, default, TouchPhase.Began, 1.001);
        Input.ReportTouch(7, default, TouchPhase.Ended, 1.002);
        Input.ReportTouch(7, default, TouchPhase.Began, 1.003);
        for (var i = 0; i < 5; i++)
        {
            Frame();
            phases.Add(string.Join("+", Input.Touches.Select(touch => $"{touch.Phase}@{touch.Time}")));
        }
        Assert.Equal(["Began@1.001", "Ended@1.002", "Began@1.003", "Stationary@1.003", "Stationary@1.003"], phases);
    }

    [Fact]
    public void A_text_field_accepts_typed_and_pasted_text_and_reports_each_change_once()
    {
        var node = new Node("field", canvas);
        node.MakeArea().Size = new(400, 80);
        node.Add(new TextField { Label = node.Add(new Label(new(), 40)), MaxLetters = 6, Changed = Recorded.Add });
        Frame();
        Assert.False(Input.IsTextWanted);
        Tap(new(540, 960));
        foreach (var letter in "ab\bc") Input.ReportTyped(letter);
        Frame();
        Frame();
        Assert.Equal("ac", Take());
        foreach (var letter in "\n12😀345") Input.ReportTyped(letter);
        Frame();
        Assert.Equal("ac12😀", Take());
        Input.ReportTyped('\b');
        Frame();
        Assert.Equal("ac12", Take());
        Assert.True(Input.IsTextWanted);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_text_field_shows_the_end_of_a_text_that_is_too_long(bool wraps)
    {
        var label = new Node("field", canvas).Sized(400, 80).Add(new Label(new(), 40) { Wraps = wraps }); // room for 20 letters
        var field = label.Node.Add(new TextField { Label = label, MaxHeight = 60 });
        Frame();
        field.Text = "/home/maker/songs/night/tide.osu";
        Frame();
        Assert.Equal("…ongs/night/tide.osu", label.Text);
    }

    [Fact]
    public void A_slider_reacts_to_the_part_of_its_handle_that_lies_outside_the_track()
    {
        var node = new Node("slider", canvas).Sized(400, 20);
        var slider = node.Add(new Slider { Changed = value => Recorded.Add($"{value}") });
        slider.Handle = new Node("handle", node).Sized(100, 100);
        slider.Value = 0.5f;
        Frame();
        Take();
        Tap(new(540 + 40, 960 + 40));
        Tap(new(540 + 100, 960 + 40)); // beside the handle
        Assert.Equal("0.6", Take());
    }

    [Fact]
    public void An_exception_in_one_listener_does_not_stop_the_others()
    {
        var node = new Node("slider", canvas);
        node.MakeArea().Size = new(400, 80);
        var slider = node.Add(new Slider());
        slider.Changed += _ => throw new InvalidOperationException("expected by a test");
        slider.Changed += value => Recorded.Add($"{value}");
        Tap(new(540, 960));
        Assert.Equal("0.5", Take());
    }

    [Fact]
    public void An_exception_in_one_node_does_not_stop_the_drawing_layout_or_input_of_others()
    {
        var bad = new Node("bad", canvas).Sized(200, 100);
        bad.Add(new Faulty());
        bad.Add(new FaultyControl());
        bad.Add(new FaultyRow());
        Button("good", new(0, 300));
        Tap(new(540, 960));
        Tap(new(540, 960 + 300));
        Assert.Equal("good", Take());
    }

    [Fact]
    public void A_text_and_its_row_have_their_final_size_in_the_first_frame()
    {
        var row = new Node("row", canvas) { Active = false };
        row.MakeArea();
        row.Add(new Row { FitsWidth = true });
        var label = new Node("text", row).Sized(0, 0).Add(new Label(new Font("fonts/none.ttf"), 40) { Text = "abc" });
        row.Active = true;
        Loop.Step(0);
        Assert.Equal((60, 60), (label.Node.Area!.Width, row.Area!.Width));
    }

    [Fact]
    public void Removed_listeners_are_not_called()
    {
        Action second = () => Recorded.Add("second");
        Action first = () => Screen.Changed -= second;
        Screen.Changed += first;
        Screen.Changed += second;
        Screen.Changed += () => Recorded.Add("third");
        Screen.Landscape = true;
        Assert.Equal("third", Take());
    }

    [Fact]
    public void A_row_arranges_only_visible_children_and_fits_their_width()
    {
        var row = new Node("row", canvas).Sized(0, 50);
        row.Add(new Row { Gap = 10, Padding = new(5, 5, 5, 5), FitsWidth = true });
        for (var i = 0; i < 3; i++) new Node($"{i}", row).MakeArea().Size = new(100, 40);
        row.Children[1].Active = false;
        Frame(times: 2);
        Assert.Equal(new Vector2(220, 50), row.Area!.ActualSize);
        Assert.Equal(new Vector2(55, 0), row.Children[2].LocalPosition);
    }

    [Fact]
    public void A_row_that_fits_its_text_never_wraps_it()
    {
        var row = new Node("row", canvas).Sized(0, 0);
        row.Add(new Row { Padding = new(12, 24.1f, 14, 24.1f), FitsWidth = true });
        var label = new Label(new Font("fonts/none.ttf"), 34) { Wraps = true, LineHeight = 1 };
        var text = new Node("text", row).Sized(0, 0).Add(label);
        for (var letters = 1; letters < 40; letters++)
        {
            text.Text = "a " + new string('b', letters);
            Frame();
            Assert.Equal(34, text.Node.Area!.Height);
        }
    }

    [Fact]
    public void A_column_grows_with_its_texts_and_cells_in_one_line_have_equal_heights()
    {
        var column = new Node("column", canvas).Sized(320, 0);
        column.Add(new Column { CellsPerLine = 2, CellGap = 20, Gap = 10, FillsLastLine = true });
        for (var i = 0; i < 4; i++) new Node($"{i}", column).Sized(1, 30).Add(new Row { MinHeight = 30 });
        var text = new Node("text", column.Children[0]).Sized(0, 0).Flex();
        text.Add(new Label(new Font("fonts/none.ttf"), 40) { Text = "abc def ghi", Wraps = true, LineHeight = 1 });
        column.Children[3].Active = false;
        Frame();
        Assert.Equal(new Vector2(320, 80 + 10 + 30), column.Area!.ActualSize);
        Assert.Equal([80f, 80f, 30f], column.Children.Take(3).Select(cell => cell.Area!.Height));
        Assert.Equal((150f, 150f, 320f), (text.Area!.Width, column.Children[1].Area!.Width, column.Children[2].Area!.Width));
    }

    [Fact]
    public void A_text_in_a_narrow_row_shrinks_before_it_wraps()
    {
        var row = new Node("row", canvas).Sized(400, 100);
        row.Add(new Row { Gap = 10 });
        new Node("icon", row).Sized(90, 50);
        var text = new Node("text", row).Sized(0, 0).Add(new Label(new Font("fonts/none.ttf"), 40)
        {
            Text = "abcdef ghijkl", Wraps = true, PrefersOneLine = true, MinScale = 0.8f,
        });
        new Node("rest", row).Sized(0, 20).Flex();
        Frame();
        Assert.Equal((260f, 30f), (text.Node.Area!.Width, row.Children[2].Area!.Width));
        row.Area!.Size = new(330, 100);
        Frame();
        Assert.Equal((220f, 0f), (text.Node.Area!.Width, row.Children[2].Area!.Width));
        Assert.InRange(text.Extent.Y, 40, 60); // still one line
        row.Area!.Size = new(250, 100);
        Frame();
        Assert.InRange(text.Extent.Y, 80, 100);
    }

    ScrollView List()
    {
        var view = new Node("view", canvas).Sized(300, 300);
        view.Add<ClipMask>();
        return view.Add(new ScrollView { Content = new Node("content", view).TopBar(1000) });
    }

    Button Button(string name, Vector2 position, Node? parent = null)
    {
        var node = new Node(name, parent ?? canvas);
        var area = node.MakeArea();
        (area.Position, area.Size) = (position, new(200, 100));
        if (parent is not null) (area.AnchorMin, area.AnchorMax, area.Position) = (new(0.5f, 1), new(0.5f, 1), new(0, -50));
        return node.Add(new Button { Click = () => Recorded.Add(name) });
    }

    void Tap(Vector2 point)
    {
        Input.ReportTouch(1, point, TouchPhase.Began, 0);
        Input.ReportTouch(1, point, TouchPhase.Ended, 0);
        Frame(times: 3);
    }

    sealed class Faulty : Visual
    {
        protected override void Paint(DrawList list, in Matrix3x2 matrix) =>
            throw new InvalidOperationException("expected by a test");
    }

    sealed class FaultyControl : Control
    {
        protected override void OnPress(Vector2 point) => throw new InvalidOperationException("expected by a test");
    }

    sealed class FaultyRow : LayoutGroup
    {
        protected override void Arrange() => throw new InvalidOperationException("expected by a test");

        protected override Vector2 PlaceChildren(float width, float least) => default;
    }
}
