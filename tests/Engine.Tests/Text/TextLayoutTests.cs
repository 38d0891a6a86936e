using System.Numerics;
using Hitline.Base;
using Hitline.Tests;

namespace Hitline.Engine.Tests;

public class TextLayoutTests
{
    static readonly Font nunito = new("fonts/Nunito-Bold.ttf", "fonts/NotoSansCJK-JP.otf", "fonts/NotoSansCJK-TC.otf");

    readonly DrawList list = new();

    static TextLayout Layout(string text, float size = 40) => new(nunito, size) { Text = text };

    Vertex[] Draw(TextLayout layout, Color? color = null)
    {
        list.Clear();
        layout.Draw(list, Matrix3x2.Identity, color ?? Color.White);
        return list.Vertices.ToArray();
    }

    // Returns the colour of each quad as text, in drawing order.
    string[] Colors(string text, Color color) =>
        [.. Draw(Layout(text), color).Where((_, i) => i % 4 == 0).Select(corner => $"{corner.Rgba & 0xFFFFFF:X6}")];

    [Theory]
    [InlineData("ab", "FFFFFF FFFFFF")]
    [InlineData("a<color=#FF0000>b</color>c", "FFFFFF 0000FF FFFFFF")]
    [InlineData("<color=#FF0000><</color>5", "0000FF FFFFFF")]
    [InlineData("<color=#FF0000>a<color=#00ff00>b</color>c</color>", "0000FF 00FF00 0000FF")]
    [InlineData("</color>", "8 letters")]
    [InlineData("<b>a</b>", "8 letters")]
    [InlineData("<color=#FF0000>a", "16 letters")]
    [InlineData("</color><color=#FF0000>a", "24 letters")]
    [InlineData("<color=red>a</color>", "20 letters")]
    [InlineData("a < b > c", "5 letters")]
    public void Only_complete_color_tags_are_applied_and_all_others_are_shown_as_text(string text, string expected)
    {
        var colors = Colors(text, Color.White);
        if (expected.EndsWith("letters"))
        {
            var letters = int.Parse(expected.Split(' ')[0]);
            expected = string.Join(' ', Enumerable.Repeat("FFFFFF", letters));
        }
        Assert.Equal(expected, string.Join(' ', colors));
    }

    [Fact]
    public void Colored_text_keeps_the_alpha_of_its_label()
    {
        var corner = Draw(Layout("<color=#FF0000>a</color>"), new Color(0, 0, 1, 0.5f))[0];
        Assert.Equal(0x80000080u, corner.Rgba);
    }

    [Theory]
    [InlineData("one two three", 165, "one two|three")]
    [InlineData("one  two", 80, "one|two")]
    [InlineData("one\n\ntwo", 1000, "one||two")]
    [InlineData("unbreakable", 100, "unbr|eaka|ble")]
    [InlineData("流星の夜、歌う", 165, "流星の|夜、歌う")]
    [InlineData("流星の夜、歌う", 125, "流星の|夜、歌|う")]
    [InlineData("歌うカラス", 165, "歌う|カラス")]
    [InlineData("シューティング", 165, "シュー|ティング")]
    [InlineData("ギャーーーーーー", 165, "ギャーー|ーーーー")]
    [InlineData("와이드 화면", 185, "와이드|화면")]
    public void Long_lines_wrap_where_the_language_allows_it(string text, float width, string expected)
    {
        var layout = Layout(text);
        (layout.Width, layout.Wraps) = (width, true);
        Assert.Equal(expected.Split('|').Length * 40 * layout.LineHeight, layout.Extent.Y, 0.01);

        // Counts the glyphs of each line, which can be told by their height.
        var lines = expected.Split('|');
        var perLine = new int[lines.Length];
        foreach (var corner in Draw(layout).Where((_, i) => i % 4 == 0))
            perLine[Math.Clamp((int)(-corner.Y / (40 * layout.LineHeight)), 0, lines.Length - 1)]++;
        Assert.Equal(lines.Select(line => line.Count(letter => letter != ' ')), perLine);
    }

    [Fact]
    public void A_text_that_does_not_fit_shrinks_to_its_smallest_allowed_size()
    {
        var layout = Layout("A long title");
        var natural = layout.Extent.X;
        (layout.Width, layout.MinScale) = (natural * 0.9f, 0.8f);
        Assert.Equal(36, layout.Pixels);
        Assert.True(layout.Extent.X <= layout.Width);

        layout.Width = natural * 0.5f;
        Assert.Equal(32, layout.Pixels);
        Assert.True(layout.Extent.X > layout.Width);
    }

    [Fact]
    public void Lines_are_placed_by_their_alignment()
    {
        var layout = Layout("HH");
        var natural = layout.Extent.X;
        layout.Width = natural + 100;
        float Left(Align align)
        {
            layout.Align = align;
            return Draw(layout)[0].X;
        }
        var left = Left(Align.Left);
        Assert.Equal(left + 50, Left(Align.Center), 1f);
        Assert.Equal(left + 100, Left(Align.Right), 1f);
    }

    [Fact]
    public void The_fonts_have_letters_for_every_language()
    {
        foreach (var letter in "ßñçàẫữЖщ悪夜連擊ヒっ한글")
            Assert.NotEqual(0, nunito.Find(new(letter)).Number);
    }

    [Fact]
    public void Repeated_and_trailing_spaces_keep_their_width()
    {
        var (one, two, four) = (Layout("a b").Extent.X, Layout("a  b").Extent.X, Layout("a    b").Extent.X);
        Assert.Equal(one + 3 * (two - one), four, 0.01);
        Assert.True(Layout("a ").Extent.X > Layout("a").Extent.X);
    }

    [Fact]
    public void New_glyphs_do_not_overwrite_others_on_the_texture_page()
    {
        // Returns how much ink the texture has where a letter is drawn. All sizes share one page.
        long Ink(string text)
        {
            var corners = Draw(Layout(text, 60));
            var page = list.Batches[0].Texture;
            long ink = 0;
            int left = (int)MathF.Round(corners[1].U * page.Width), top = (int)MathF.Round(corners[1].V * page.Height);
            int right = (int)MathF.Round(corners[3].U * page.Width), bottom = (int)MathF.Round(corners[3].V * page.Height);
            for (var y = top; y < bottom; y++)
                for (var x = left; x < right; x++) ink += page.Pixels[(y * page.Width + x) * 4 + 3];
            return ink;
        }
        var before = Ink("M");
        Draw(Layout("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLNOPQRSTUVWXYZ0123456789", 60));
        Assert.Equal(before, Ink("M"));
        Assert.True(Ink("I") < before && Ink("I") > 0);
    }

    [Fact]
    public void Redrawing_a_text_allocates_nothing()
    {
        var layout = Layout("Score: <color=#FF0000>120</color>");
        Draw(layout);
        Assert.Equal(0, Allocations.Least(() =>
        {
            list.Clear();
            layout.Draw(list, Matrix3x2.Identity, Color.White);
        }));
    }

    [Fact]
    public void Updating_a_counter_allocates_nothing()
    {
        var layout = Layout("<color=#FF0000>Score</color> 9,999,999");
        var text = new char[40];
        Draw(layout);
        Count(text, 200);
        Assert.Equal(0, Allocations.Least(() => Count(text, 200)));
        Assert.Equal("<color=#FF0000>Score</color> 199", layout.Text);

        void Count(Span<char> text, int to)
        {
            for (var i = 0; i < to; i++)
            {
                text.TryWrite($"<color=#FF0000>Score</color> {i}", out var length);
                layout.SetText(text[..length]);
                list.Clear();
                layout.Draw(list, Matrix3x2.Identity, Color.White);
            }
        }
    }

    [Fact]
    public void A_font_without_files_still_measures_text_but_draws_nothing()
    {
        var layout = new TextLayout(new Font("fonts/none.ttf"), 40) { Text = "abc" };
        Assert.Equal(60, layout.Extent.X);
        Assert.Empty(Draw(layout));
    }
}
