using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Shows one of several objects at a time. After the last one comes the first again.</summary>
public sealed class CustomSelectOptionUI : Component
{
    public List<Node> optionObjs = [];

    /// <summary>One mark for each object, shown together with it.</summary>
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
