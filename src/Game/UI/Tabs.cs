using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Config;

namespace Hitline.Game.UI;

/// <summary>A strip of headers of which one is active at a time. What a tab means is its screen's matter.</summary>
public class TabController : Component
{
    public TabHeader[] tabHeaders = [];

    /// <summary>Collects the headers below; to be called again when some were added.</summary>
    public void Init() => tabHeaders = [.. Node.FindAll<TabHeader>(withHidden: true)];

    public void DisableAllTab()
    {
        foreach (var header in tabHeaders) header.setActive(false);
    }

    protected override void OnStart() => Init();
}

/// <summary>One header, in its active or its quiet look. Without a strip above it, a switch of its own.</summary>
public class TabHeader : Component
{
    TabController? controller;

    public bool active { get; private set; }

    /// <summary>Shown while it is active.</summary>
    public Node[] listObjActive = [];

    /// <summary>Shown while it is not.</summary>
    public Node? objInActive;

    /// <summary>Takes the colour of its state.</summary>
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
    /// <summary>Makes an object one of several answers, dark while it is the chosen one.</summary>
    /// <param name="addCaption">Adds the text to it.</param>
    public static TabHeader Answer(this Node tab, Func<Node, Label> addCaption, Action choose)
    {
        var (quiet, chosen, text) = (tab.Plate("quiet", "well").Stretch(), tab.Plate("chosen", "chosen").Stretch(), addCaption(tab));
        text.Node.Stretch(16, 0, 16);
        var header = tab.Add(new TabHeader { listObjActive = [chosen], objInActive = quiet, text = text, activeColor = Look.Cream, quietColor = Look.Ink });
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
