using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Shows one of several things at a time. Its two steps lead round in a circle.</summary>
public sealed class CustomSelectOptionUI : Component
{
    public List<Node> optionObjs = [];

    /// <summary>Shown with the thing at the same place.</summary>
    public List<Node> Marks { get; } = [];

    public int currentIndex { get; private set; }

    public void SelectNext() => SetCurrentSelection((currentIndex + 1) % optionObjs.Count);

    public void SelectPrevious() => SetCurrentSelection((currentIndex + optionObjs.Count - 1) % optionObjs.Count);

    public void SetCurrentSelection(int index)
    {
        currentIndex = index;
        for (var i = 0; i < optionObjs.Count; i++) optionObjs[i].Active = Marks[i].Active = i == index;
    }

    protected override void OnCreate() => SetCurrentSelection(0);
}
