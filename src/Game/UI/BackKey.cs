using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Answers Escape while its object is shown; of several the one that was shown last.</summary>
public sealed class BackKey : Component
{
    static readonly List<BackKey> shown = [];

    /// <summary>None to let nothing below answer.</summary>
    public Action? Press { get; init; }

    /// <summary>The screen for which the keys are now.</summary>
    public static BackKey? Top => shown.LastOrDefault();

    /// <summary>The control that keys have marked since this screen was shown.</summary>
    public Control? Marked { get; set; }

    bool IsOnTop => Top == this;

    /// <summary>Other keys are for this screen, too: nobody types, and nothing that was shown later lies over it.</summary>
    public static bool LetsKeysReach(Node part) => Fingers.Typing is null && part.FindAbove<BackKey>()?.IsOnTop != false;

    protected override void OnShow()
    {
        Marked = null;
        shown.Add(this);
    }

    protected override void OnHide() => shown.Remove(this);

    protected override void OnFrame()
    {
        if (IsOnTop && Fingers.Typing is null && Controls.Take(Key.Escape)) Press?.Invoke();
    }
}
