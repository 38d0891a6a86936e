/*
 * Tests which cells a ListScroller shows in a view that is 500 high, for rows that are alternately
 * 100 and 50 high. The test class is itself the list's source: the scroller reads Count and SizeOf
 * and asks CellFor for the cells it needs. CellFor tags each cell with its row, and Window reads
 * these tags back as the rows on show.
 */
using System.Numerics;

namespace Hitline.Engine.Tests;

public class ListScrollerTests : World, IListSource
{
    readonly ListScroller list;
    readonly Node even = new("even"), odd = new("odd");
    int cells = 2000;

    public ListScrollerTests()
    {
        var view = new Node("view", AddToScene(new Node("canvas")));
        view.MakeArea().Size = new(300, 500);
        var content = new Node("content", view);
        var area = content.MakeArea();
        area.AnchorMin = new(0, 1);
        area.AnchorMax = new(1, 1);
        area.Pivot = new(0.5f, 1);
        area.Size = default;
        list = view.Add(new ListScroller { View = view.Add(new ScrollView { Content = content }), Source = this });
        list.Reload();
    }

    public int Count => cells;

    public float SizeOf(int index) => index % 2 == 0 ? 100 : 50;

    public Node CellFor(int index, ListScroller list)
    {
        var cell = list.GetCell(index % 2 == 0 ? even : odd);
        cell.Tag = $"{index}";
        return cell;
    }

    /// <summary>
    /// Inactive children are skipped because they are cells waiting for reuse. Sorting is needed as
    /// a reused cell need not stand in row order among the children.
    /// </summary>
    string Window => string.Join(" ",
        list.View.Content.Children.Where(cell => cell.Active).Select(cell => int.Parse(cell.Tag)).Order());

    [Fact]
    public void Long_lists_are_shown_with_a_few_reused_cells()
    {
        // Two rows take 150, so rows 0 to 5 fill 450 and row 6 is cut off by the edge at 500.
        Assert.Equal("0 1 2 3 4 5 6", Window);
        list.JumpTo(1000);
        Assert.Equal("1000 1001 1002 1003 1004 1005 1006", Window);
        Assert.Equal((1000, 1006), (list.FirstVisible, list.LastVisible));
        for (var i = 0; i < 200; i++)
        {
            // In total this scrolls back by 6600, which is 44 pairs or 88 rows, from row 1000 to
            // row 912. Row 914 is then in view.
            list.View.Offset -= 33;
            Frame();
        }
        Assert.InRange(list.View.Content.Children.Count, 7, 10);
        Assert.Equal(new Vector2(300, 100), list.CellAt(914)!.Area!.ActualSize);
    }

    [Fact]
    public void Reloading_a_list_keeps_its_scroll_position_if_possible()
    {
        list.JumpTo(10);
        list.Reload();
        Assert.Equal(10, list.FirstVisible);
        // Three rows take only 250, less than the view, so the old position cannot be kept.
        cells = 3;
        list.Reload();
        Assert.Equal("0 1 2", Window);
        list.Source = null;
        list.Reload();
        Assert.Equal(("", -1), (Window, list.LastVisible));
    }

    [Theory]
    [InlineData(22, "20 21 22 23 24 25 26")] // already visible, so nothing moves
    [InlineData(10, "10 11 12 13 14 15 16")]
    [InlineData(40, "34 35 36 37 38 39 40")]
    public void Revealing_a_cell_scrolls_no_further_than_needed(int index, string window)
    {
        list.JumpTo(20);
        list.Reveal(index);
        Assert.Equal(window, Window);
    }
}
