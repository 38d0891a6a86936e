using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Lets a line of text travel across the screen, again and again.</summary>
public sealed class TextScroller : Component
{
    const float UnitsPerSecond = 200;

    string shown = "";

    public required Label uiText;
    public float speed = 1;

    /// <summary>Enters on the left and leaves on the right.</summary>
    public bool moveRight = true;

    /// <summary>How many copies of the text travel together, parted by blanks.</summary>
    public int numberTextDupplicate = 1;

    /// <summary>Added to the start of a journey to the left.</summary>
    public float offsetX;

    public bool auToStart = true;

    public void MoveText()
    {
        // The copies are made once for each new text, not at every pass.
        if (uiText.Text != shown)
            uiText.Text = shown = string.Join(' ', Enumerable.Repeat(uiText.Text, Math.Max(1, numberTextDupplicate)));
        var (width, room) = (uiText.Extent.X, (float)Screen.Width);
        var (start, end) = moveRight ? (-width, room) : (room + offsetX, -width);
        var area = uiText.Node.MakeArea();
        area.Position = area.Position with { X = start };
        Tweens.MoveAnchored(uiText.Node, area.Position with { X = end }, Math.Abs(end - start) / speed / UnitsPerSecond)
            .With(Ease.Linear).Then(MoveText);
    }

    /// <summary>To be called after a new text was written into the label.</summary>
    public void OnTextChange()
    {
        Tweens.Stop(uiText.Node);
        MoveText();
    }

    protected override void OnStart()
    {
        if (auToStart) MoveText();
    }
}
