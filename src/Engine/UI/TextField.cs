using System.Numerics;
using System.Text;
using Hitline.Base;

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
    /// <summary>For a text of several lines.</summary>
    public float MostHeight { get; set; } = float.PositiveInfinity;
    public bool DigitsOnly { get; set; }
    public Action<string>? Changed { get; set; }

    /// <summary>Return was pressed, or the player went elsewhere.</summary>
    public Action<string>? Finished { get; set; }

    /// <summary>Return was pressed.</summary>
    public Action<string>? Entered { get; set; }

    public string Text
    {
        get => text;
        set
        {
            if (text == value) return;
            text = value;
            Refresh();
            Changed.Tell(value, Node);
        }
    }

    bool IsTyping => Fingers.Typing == this;

    /// <summary>Ends the typing.</summary>
    public void Leave()
    {
        if (!IsTyping) return;
        Fingers.Typing = null;
        Refresh();
        Finished.Tell(text, Node);
    }

    protected internal override void OnShow() => Refresh();

    protected internal override void OnHide()
    {
        if (IsTyping) Fingers.Typing = null;
    }

    protected internal override void OnRelease(Vector2 point, bool inside)
    {
        if (inside) Enter();
    }

    /// <summary>What is typed from now on goes here.</summary>
    public void Enter()
    {
        Fingers.Typing = this;
        Refresh();
    }

    protected internal override void OnFrame()
    {
        if (!IsTyping) return;
        if (Controls.Typed.Count > 0) Type();
        var isEntered = Controls.Take(Key.Enter);
        if (isEntered || Controls.Take(Key.Escape)) Leave();
        if (isEntered) Entered.Tell(text, Node);
    }

    // A field without room for all of its text shows the end: there one types, and there a path names its file.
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

        bool IsTooLong() => Label.Node.MakeArea().Width is > 0 and var room && (Label.Wraps ? Label.Extent.Y > MostHeight : Label.Extent.X > room);
        void ShowFrom(int letter) => Label.Text = "…" + all[letter..];
    }

    void Type()
    {
        var typed = new StringBuilder(text);
        foreach (var letter in Controls.Typed)
        {
            if (letter == '\b') RemoveLast(typed);
            else if (typed.Length < MostLetters && (DigitsOnly ? char.IsAsciiDigit(letter) : !char.IsControl(letter))) typed.Append(letter);
        }
        if (typed.Length > 0 && char.IsHighSurrogate(typed[^1])) typed.Length--; // the half of a letter that had no room
        Text = typed.ToString();
    }

    static void RemoveLast(StringBuilder text)
    {
        if (text.Length > 0) text.Length -= text.Length > 1 && char.IsLowSurrogate(text[^1]) ? 2 : 1;
    }

    void Refresh() => Label.Text = IsTyping ? text + "|" : text.Length > 0 ? text : Hint;
}
