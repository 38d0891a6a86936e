using System.Numerics;
using System.Text;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A field for typing text. <see cref="Changed"/> is only called if the text is really different.</summary>
public sealed class TextField : Control
{
    string text = "";

    /// <summary>Shows the text, with a caret while the player types.</summary>
    public required Label Label { get; set; }

    /// <summary>Shown while the field is empty.</summary>
    public string Placeholder { get; set; } = "";

    public int MaxLetters { get; set; } = 100;
    /// <summary>Largest height of a text with several lines, in pixels.</summary>
    public float MaxHeight { get; set; } = float.PositiveInfinity;
    public bool DigitsOnly { get; set; }
    public Action<string>? Changed { get; set; }

    /// <summary>Called when the player has pressed Enter or left the field.</summary>
    public Action<string>? Finished { get; set; }

    /// <summary>Called when the player has pressed Enter.</summary>
    public Action<string>? Submitted { get; set; }

    public string Text
    {
        get => text;
        set
        {
            if (text == value) return;
            text = value;
            Refresh();
            Changed.Raise(value, Node);
        }
    }

    bool IsFocused => UIInput.FocusedField == this;

    /// <summary>Stops typing into this field.</summary>
    public void Leave()
    {
        if (!IsFocused) return;
        UIInput.FocusedField = null;
        Refresh();
        Finished.Raise(text, Node);
    }

    protected internal override void OnShow() => Refresh();

    protected internal override void OnHide()
    {
        if (IsFocused) UIInput.FocusedField = null;
    }

    protected internal override void OnRelease(Vector2 point, bool inside)
    {
        if (inside) Enter();
    }

    /// <summary>Makes this the field that receives what is typed.</summary>
    public void Enter()
    {
        UIInput.FocusedField = this;
        Refresh();
    }

    protected internal override void OnFrame()
    {
        if (!IsFocused) return;
        if (Input.Typed.Count > 0) Type();
        var isEntered = Input.Consume(Key.Enter);
        if (isEntered || Input.Consume(Key.Escape)) Leave();
        if (isEntered) Submitted.Raise(text, Node);
    }

    // A text that doesn't fit shows its end, which is where the player types, and where a path has its file name.
    protected internal override void OnLateFrame()
    {
        if (!IsTooLong()) return;
        var all = Label.Text;
        var (from, fits) = (0, all.Length);
        while (from < fits)
        {
            var middle = (from + fits) / 2;
            ShowFrom(middle);
            if (IsTooLong()) from = middle + 1;
            else fits = middle;
        }
        ShowFrom(from < all.Length && char.IsLowSurrogate(all[from]) ? from + 1 : from);

        bool IsTooLong()
        {
            var room = Label.Node.MakeArea().Width;
            if (room <= 0) return false;
            return Label.Wraps ? Label.Extent.Y > MaxHeight : Label.Extent.X > room;
        }

        void ShowFrom(int letter) => Label.Text = "…" + all[letter..];
    }

    void Type()
    {
        var typed = new StringBuilder(text);
        foreach (var letter in Input.Typed)
        {
            var isAllowed = DigitsOnly ? char.IsAsciiDigit(letter) : !char.IsControl(letter);
            if (letter == '\b') RemoveLast(typed);
            else if (isAllowed && typed.Length < MaxLetters) typed.Append(letter);
        }
        if (typed.Length > 0 && char.IsHighSurrogate(typed[^1])) typed.Length--; // half of a letter that had no more room
        Text = typed.ToString();
    }

    static void RemoveLast(StringBuilder text)
    {
        if (text.Length == 0) return;
        var isPair = text.Length > 1 && char.IsLowSurrogate(text[^1]);
        text.Length -= isPair ? 2 : 1;
    }

    void Refresh()
    {
        if (IsFocused) Label.Text = text + "|";
        else Label.Text = text.Length > 0 ? text : Placeholder;
    }
}
