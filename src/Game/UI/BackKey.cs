using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Handles Escape while its node is shown. If there are several, only the one that was shown last does.</summary>
public sealed class BackKey : Component
{
    static readonly List<BackKey> shown = [];

    /// <summary>Called when Escape is pressed; null to ignore Escape, also for the screens below.</summary>
    public Action? Press { get; init; }

    /// <summary>The screen that receives the keys; null if there is none.</summary>
    public static BackKey? Top => shown.LastOrDefault();

    /// <summary>The control that the player has marked with keys since this screen was shown.</summary>
    public Control? Focused { get; set; }

    bool IsOnTop => Top == this;

    /// <summary>Whether other keys reach a part of a screen: nobody is typing, and no screen shown later lies over it.</summary>
    public static bool CanReceiveKeys(Node part) => UIInput.FocusedField is null && part.FindAbove<BackKey>()?.IsOnTop != false;

    protected override void OnShow()
    {
        Focused = null;
        shown.Add(this);
        UIInput.CancelAll();
    }

    protected override void OnHide() => shown.Remove(this);

    protected override void OnFrame()
    {
        if (IsOnTop && UIInput.FocusedField is null && Input.Consume(Key.Escape)) Press?.Invoke();
    }
}
