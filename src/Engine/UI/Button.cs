using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Runs callbacks when it is pressed and released. <see cref="Click"/> is bound by the scene and can be switched off.
/// <see cref="RuntimeClick"/> holds the callbacks that code adds later, and can be cleared.
/// </summary>
public class Button : Control
{
    Color? color;

    /// <summary>Raised when any button was pressed, after its callbacks have run.</summary>
    public static event Action<Button>? AnyPressed;

    /// <summary>The callback that is bound when the scene is built.</summary>
    public Action? Click { get; set; }

    public bool ClickEnabled { get; set; } = true;

    /// <summary>Callbacks that are added while the game runs.</summary>
    public Action? RuntimeClick { get; set; }

    /// <summary>Pictures for each state. <see cref="Content"/> moves down with the pressed one.</summary>
    public Sprite? Normal { get; set; }
    public Sprite? Hovered { get; set; }
    public Sprite? Pressed { get; set; }

    /// <summary>The picture's colour while the button is interactable; by default the colour that it has already.</summary>
    public Color Color
    {
        get => color ??= Node.Get<Image>()?.Color ?? Color.White;
        set
        {
            color = value;
            Refresh();
        }
    }

    /// <summary>What moves down while the button is pressed, and by how many pixels.</summary>
    public Node? Content { get; set; }
    public float PressDepth { get; set; } = 8;

    public bool IsPressed { get; private set; }
    public bool IsHovered { get; private set; }

    /// <summary>Triggers the button as a press would, for keys and scripts.</summary>
    public void Press()
    {
        if (!IsActive || !Interactable) return;
        if (ClickEnabled) Click.Raise(Node);
        RuntimeClick.Raise(Node);
        AnyPressed?.Invoke(this);
    }

    protected internal override void OnShow() => Refresh();

    protected internal override void OnHide() => Show(pressed: false, hovered: false);

    protected internal override void OnPress(Vector2 point) => Show(pressed: true, IsHovered);

    protected internal override void OnDrag(Vector2 point) => Show(Node.MakeArea().Contains(point), IsHovered);

    protected internal override void OnRelease(Vector2 point, bool inside)
    {
        Show(pressed: false, IsHovered);
        if (!inside) return;
        UIInput.CancelAll();
        Press();
    }

    protected internal override void OnHover(bool over) => Show(IsPressed, over);

    void Show(bool pressed, bool hovered)
    {
        if (Content.Exists() && pressed != IsPressed)
            Content.LocalPosition += new Vector2(0, pressed ? -PressDepth : PressDepth);
        IsPressed = pressed;
        IsHovered = hovered;
        Refresh();
    }

    public void Refresh()
    {
        if (Node?.Get<Image>() is not { } image) return;
        Sprite? special = null;
        if (IsPressed) special = Pressed;
        else if (IsHovered) special = Hovered;
        image.Sprite = special ?? Normal ?? image.Sprite;
        image.Color = Interactable ? Color : Color * new Color(0.6f, 0.6f, 0.6f);
    }
}
