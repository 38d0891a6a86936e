using System.Numerics;

namespace Hitline.Engine;

/// <summary>Provides the cells of a <see cref="ListScroller"/>.</summary>
public interface IListSource
{
    int Count { get; }

    /// <summary>Returns the height of a cell, or its width in a horizontal list.</summary>
    float SizeOf(int index);

    /// <summary>
    /// Takes a cell from the list with <see cref="ListScroller.GetCell"/>, fills it and returns it. A reused cell still has
    /// its old content, so everything has to be set.
    /// </summary>
    Node CellFor(int index, ListScroller list);
}

/// <summary>Shows a long list with few cells: those that leave the window are reused at its other end.</summary>
public sealed class ListScroller : Component
{
    readonly record struct VisibleCell(int Index, Node Cell, Node Template);

    readonly List<VisibleCell> shown = [];
    readonly Dictionary<Node, Stack<Node>> free = [];
    float[] starts = [0];
    int count;
    Node? lastTemplate;

    public required ScrollView View { get; set; }
    public IListSource? Source { get; set; }

    /// <summary>Space between two cells.</summary>
    public float Gap { get; set; }

    /// <summary>Space before the first and after the last cell.</summary>
    public float Margin { get; set; }

    /// <summary>Indexes of the first and the last cell in the window; −1 if there are none.</summary>
    public int FirstVisible => shown.Count == 0 ? -1 : shown[0].Index;
    public int LastVisible => shown.Count == 0 ? -1 : shown[^1].Index;

    /// <summary>Reads everything from the source again. The scroll position stays.</summary>
    public void Reload()
    {
        count = Source?.Count ?? 0;
        if (starts.Length < count + 1) starts = new float[Math.Max(count + 1, starts.Length * 2)];
        starts[0] = Margin;
        for (var i = 0; i < count; i++) starts[i + 1] = starts[i] + Source!.SizeOf(i) + Gap;
        var length = count == 0 ? 0 : starts[count] - Gap + Margin;
        var area = View.Content.MakeArea();
        area.SetActualSize(View.Horizontal ? new(length, area.Height) : new(area.Width, length));
        View.Offset = View.Offset;
        Refresh();
    }

    /// <summary>Fills the cells in the window again.</summary>
    public void Refresh()
    {
        foreach (var cell in shown) RecycleCell(cell);
        shown.Clear();
        ShowVisible();
    }

    /// <summary>Scrolls a cell to the start of the window.</summary>
    public void JumpTo(int index)
    {
        if (count == 0) return;
        View.Offset = starts[Math.Clamp(index, 0, count - 1)] - Margin;
        ShowVisible();
    }

    /// <summary>Scrolls just as far as needed to show a whole cell.</summary>
    public void Reveal(int index)
    {
        if (index < 0 || index >= count) return;
        var area = View.Node.MakeArea();
        var window = View.Horizontal ? area.Width : area.Height;
        var start = starts[index] - Margin;
        var end = starts[index + 1] - Gap + Margin - window;
        View.Offset = Math.Min(start, Math.Max(end, View.Offset));
        ShowVisible();
    }

    /// <summary>Returns the cell that shows an index at the moment; null if there is none.</summary>
    public Node? CellAt(int index)
    {
        foreach (var cell in shown)
            if (cell.Index == index) return cell.Cell;
        return null;
    }

    /// <summary>Returns a reused cell of this template, or a new copy. Called by the source.</summary>
    public Node GetCell(Node template)
    {
        lastTemplate = template;
        if (!free.TryGetValue(template, out var cells)) free[template] = cells = new();
        if (!cells.TryPop(out var cell)) return template.Copy(View.Content);
        cell.Active = true;
        return cell;
    }

    protected internal override void OnLateFrame() => ShowVisible();

    void ShowVisible()
    {
        var offset = View.Offset;
        var area = View.Node.MakeArea();
        var end = offset + (View.Horizontal ? area.Width : area.Height);
        var first = FirstEndingAfter(offset);
        var last = first;
        while (last < count && starts[last] < end) last++;
        for (var i = shown.Count - 1; i >= 0; i--)
        {
            if (shown[i].Index >= first && shown[i].Index < last) continue;
            RecycleCell(shown[i]);
            shown.RemoveAt(i);
        }
        for (var index = first; index < last; index++)
        {
            var at = index - first;
            if (at < shown.Count && shown[at].Index == index) continue;
            var cell = Source!.CellFor(index, this);
            PlaceCell(cell, starts[index], Source.SizeOf(index));
            shown.Insert(at, new(index, cell, lastTemplate!));
        }
    }

    void RecycleCell(in VisibleCell cell)
    {
        cell.Cell.Active = false;
        free[cell.Template].Push(cell.Cell);
    }

    void PlaceCell(Node cell, float start, float size)
    {
        var area = cell.MakeArea();
        area.Pivot = new(0.5f);
        if (View.Horizontal)
        {
            area.AnchorMin = new(0, 0);
            area.AnchorMax = new(0, 1);
            area.Size = new(size, 0);
            area.Position = new(start + size / 2, 0);
        }
        else
        {
            area.AnchorMin = new(0, 1);
            area.AnchorMax = new(1, 1);
            area.Size = new(0, size);
            area.Position = new(0, -start - size / 2);
        }
    }

    int FirstEndingAfter(float offset)
    {
        var (low, high) = (0, count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (starts[middle + 1] - Gap > offset) high = middle;
            else low = middle + 1;
        }
        return low;
    }
}
