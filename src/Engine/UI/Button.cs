using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Does something when pressed and lifted again. What the scene binds to it and what code adds while it runs are two
/// lists; the first can be switched off, the second emptied.
/// </summary>
public class Button : Control
{
    Color? color;

    /// <summary>Tells of each press of any button, once it has done what it does.</summary>
    public static event Action<Button>? AnyPressed;

    /// <summary>Bound when the scene is built.</summary>
    public Action? Click { get; set; }

    public bool ClickEnabled { get; set; } = true;

    /// <summary>Added while the game runs.</summary>
    public Action? Added { get; set; }

    /// <summary>What it shows in each state; the label moves down with the pressed picture.</summary>
    public Sprite? Normal { get; set; }
    public Sprite? Hovered { get; set; }
    public Sprite? Pressed { get; set; }

    /// <summary>The colour of its picture while it is not switched off; that of the picture, unless set.</summary>
    public Color Color
    {
        get => color ??= Node.Get<Image>()?.Color ?? Color.White;
        set
        {
            color = value;
            Refresh();
        }
    }

    /// <summary>What moves down with the button, by how many pixels.</summary>
    public Node? Content { get; set; }
    public float PressDepth { get; set; } = 8;

    public bool IsPressed { get; private set; }
    public bool IsHovered { get; private set; }

    /// <summary>As if it had been pressed: by a key, by a script.</summary>
    public void Press()
    {
        if (!IsActive || !Interactable) return;
        if (ClickEnabled) Click.Tell(Node);
        Added.Tell(Node);
        AnyPressed?.Invoke(this);
    }

    protected internal override void OnShow() => Refresh();

    protected internal override void OnHide() => Show(pressed: false, hovered: false);

    protected internal override void OnPress(Vector2 point) => Show(pressed: true, IsHovered);

    protected internal override void OnDrag(Vector2 point) => Show(Node.MakeArea().Contains(point), IsHovered);

    protected internal override void OnRelease(Vector2 point, bool inside)
    {
        Show(pressed: false, IsHovered);
        if (inside) Press();
    }

    protected internal override void OnHover(bool over) => Show(IsPressed, over);

    void Show(bool pressed, bool hovered)
    {
        if (Content.Exists() && pressed != IsPressed) Content.LocalPosition += new Vector2(0, pressed ? -PressDepth : PressDepth);
        (IsPressed, IsHovered) = (pressed, hovered);
        Refresh();
    }

    public void Refresh()
    {
        if (Node?.Get<Image>() is not { } image) return;
        image.Sprite = (IsPressed ? Pressed : IsHovered ? Hovered : null) ?? Normal ?? image.Sprite;
        image.Color = Interactable ? Color : Color * new Color(0.6f, 0.6f, 0.6f);
    }
}
