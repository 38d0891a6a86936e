using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Answers Escape while its object is shown; of several the one that was shown last.</summary>
public sealed class BackKey : Component
{
    static readonly List<BackKey> shown = [];

    /// <summary>None to let nothing below answer.</summary>
    public Action? Press { get; init; }

    bool IsOnTop => shown.Count > 0 && shown[^1] == this;

    /// <summary>Other keys are for this screen, too: nobody types, and nothing that was shown later lies over it.</summary>
    public static bool LetsKeysReach(Node part) => Fingers.Typing is null && part.FindAbove<BackKey>()?.IsOnTop != false;

    protected override void OnShow() => shown.Add(this);

    protected override void OnHide() => shown.Remove(this);

    protected override void OnFrame()
    {
        if (IsOnTop && Fingers.Typing is null && Controls.Take(Key.Escape)) Press?.Invoke();
    }
}
