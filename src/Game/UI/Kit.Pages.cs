using Hitline.Engine;

namespace Hitline.Game.UI;

// Layouts for the parts of a screen. Each method returns the node that holds them.
public static partial class Kit
{
    /// <summary>Width of the content on an upright screen, and of the margins beside it, in pixels.</summary>
    public const float PageWidth = 1008, Margin = 36;

    /// <summary>Where the content begins below the <see cref="Header"/>, and the title beside its back button.</summary>
    public const float PageTop = 166, TitleLeft = 122;

    /// <summary>Width of a panel over a screen, and of one that needs more room.</summary>
    public const float PanelWidth = 888, WidePanelWidth = 984;

    /// <summary>Height of the main button of a panel.</summary>
    public const float MainButtonHeight = 150;

    /// <summary>Arranges the children of a node below one another, or in cells that share the width.</summary>
    public static Node Column(this Node node, float gap = 0, int cells = 1, float cellGap = 0,
        Border padding = default, float minHeight = 0, bool fillsLastLine = false)
    {
        node.Add(new Column
        {
            Gap = gap, CellsPerLine = cells, CellGap = cellGap,
            Padding = padding, MinHeight = minHeight, FillsLastLine = fillsLastLine,
        });
        return node;
    }

    /// <summary>Arranges the children of a node side by side, vertically centred.</summary>
    /// <param name="align">Position in spare room: 0 at the start, 1 at the end.</param>
    public static Node Row(this Node node, float gap = 0, float align = 0, float minHeight = 0, Border padding = default)
    {
        node.Add(new Row { Gap = gap, Alignment = align, MinHeight = minHeight, Padding = padding });
        return node;
    }

    /// <summary>Adds the content between the top and the bottom of a screen. It scrolls if it is too long.</summary>
    public static Node Page(this Node screen, float top, float bottom, float gap = 34)
    {
        var window = screen.Box("page").Stretch(top: top, bottom: bottom);
        window.Add<ClipMask>();
        var content = window.Box("content").Sized(PageWidth, 0).Top(0).Column(gap);
        window.Add(new ScrollView { Content = content });
        return content;
    }

    /// <summary>Adds a scrolling part to a panel, for content that needs more room.</summary>
    public static Node ScrollingPart(this Node panel, float height, float gap = 0)
    {
        const float edge = 14; // room for frames around the content
        var window = panel.Box("window").Tall(height);
        window.Add<ClipMask>();
        var content = window.Box("content").TopBar(0).Column(gap, padding: new(edge, edge, edge, edge));
        window.Add(new ScrollView { Content = content });
        return content;
    }

    /// <summary>Adds a row that is as wide as its content and scrolls sideways in its parent.</summary>
    public static Node ScrollingRow(this Node window, float height, float gap, Border padding = default)
    {
        var row = window.Box("row").Sized(0, height).Left(0);
        row.Add(new Row { Gap = gap, Padding = padding, FitsWidth = true });
        window.Add<ClipMask>();
        window.Add(new ScrollView { Content = row, Horizontal = true });
        return row;
    }

    /// <summary>Adds a cream panel that grows with its content.</summary>
    public static Node Section(
        this Node page, string name, float gap = 0, int cells = 1, float cellGap = 0, Border padding = default) =>
        page.Plate(name, "panel").Column(gap, cells, cellGap, padding);

    /// <summary>Adds empty space; with <see cref="Placing.Flex"/>, it pushes the other parts apart.</summary>
    public static Node Space(this Node parent, float size = 0) => parent.Box("space").Sized(size, size);
}
