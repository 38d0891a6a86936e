using System.Numerics;

namespace Hitline.Engine;

/// <summary>A line that the player types into. It reports a changed text, not an unchanged one.</summary>
public sealed class TextField : Control
{
    string text = "";

    /// <summary>Shows the text, and a caret while it is being typed in.</summary>
    public required Label Label { get; set; }

    /// <summary>Shown while there is no text.</summary>
    public string Hint { get; set; } = "";

    public int MostLetters { get; set; } = 100;
    public bool DigitsOnly { get; set; }
    public Action<string>? Changed { get; set; }

    /// <summary>Return was pressed, or the player went elsewhere.</summary>
    public Action<string>? Finished { get; set; }

    public string Text
    {
        get => text;
        set
        {
            if (text == value) return;
            text = value;
            Refresh();
            Changed?.Invoke(value);
        }
    }

    bool IsTyping => Fingers.Typing == this;

    /// <summary>Ends the typing.</summary>
    public void Leave()
    {
        if (!IsTyping) return;
        Fingers.Typing = null;
        Refresh();
        Finished?.Invoke(text);
    }

    protected internal override void OnShow() => Refresh();

    protected internal override void OnHide()
    {
        if (IsTyping) Fingers.Typing = null;
    }

    protected internal override void OnRelease(Vector2 point, bool inside)
    {
        if (!inside) return;
        Fingers.Typing = this;
        Refresh();
    }

    protected internal override void OnFrame()
    {
        if (!IsTyping) return;
        if (Controls.Typed.Count > 0) Type();
        if (Controls.WentDown(Key.Backspace) && text.Length > 0)
            Text = text[..^(text.Length > 1 && char.IsLowSurrogate(text[^1]) ? 2 : 1)];
        if (Controls.Take(Key.Enter) || Controls.Take(Key.Escape)) Leave();
    }

    void Type()
    {
        var typed = Controls.Typed.Where(letter => DigitsOnly ? char.IsAsciiDigit(letter) : !char.IsControl(letter));
        var longer = text + string.Concat(typed);
        Text = longer.Length > MostLetters ? longer[..MostLetters] : longer;
    }

    void Refresh() => Label.Text = IsTyping ? text + "|" : text.Length > 0 ? text : Hint;
}
