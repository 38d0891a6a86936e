using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Config;

namespace Hitline.Game.UI;

/// <summary>A strip of tab headers, one of which is active at a time. What a tab shows is up to the screen.</summary>
public class TabController : Component
{
    public TabHeader[] tabHeaders = [];

    /// <summary>Collects the headers below this node. Has to be called again when headers have been added.</summary>
    public void Init() => tabHeaders = [.. Node.FindAll<TabHeader>(withHidden: true)];

    public void DisableAllTab()
    {
        foreach (var header in tabHeaders) header.setActive(false);
    }

    protected override void OnStart() => Init();
}

/// <summary>A tab header in its active or inactive look. Without a <see cref="TabController"/>, it works as a switch.</summary>
public class TabHeader : Component
{
    TabController? controller;

    public bool active { get; private set; }

    /// <summary>Nodes that are shown while the header is active.</summary>
    public Node[] listObjActive = [];

    /// <summary>Node that is shown while the header is inactive.</summary>
    public Node? objInActive;

    /// <summary>Label that takes the colour of the current state.</summary>
    public Label? text;

    public Color activeColor = GameConfig.mainColor, quietColor = Color.White;

    public void setActive(bool value)
    {
        if (controller.Exists() && value && !active) controller.DisableAllTab();
        active = value;
        foreach (var shown in listObjActive) shown.Active = value;
        if (objInActive.Exists()) objInActive.Active = !value;
        if (text.Exists()) text.Color = value ? activeColor : quietColor;
    }

    protected override void OnStart() => controller = Node.FindAbove<TabController>();
}

public static class TabKit
{
    /// <summary>Makes a node one of several options, which is dark while chosen.</summary>
    /// <param name="addCaption">Adds the caption to the node and returns it.</param>
    public static TabHeader MakeTab(this Node tab, Func<Node, Label> addCaption, Action choose)
    {
        var quiet = tab.Plate("quiet", "well").Stretch();
        var chosen = tab.Plate("chosen", "chosen").Stretch();
        var text = addCaption(tab);
        text.Node.Stretch(left: 16, right: 16);
        var header = tab.Add(new TabHeader
        {
            listObjActive = [chosen], objInActive = quiet, text = text, activeColor = Theme.Cream, quietColor = Theme.Ink,
        });
        tab.Add<ButtonSound>();
        tab.Add(new Button
        {
            Click = () =>
            {
                choose();
                header.setActive(true);
            },
        });
        return header;
    }
}
