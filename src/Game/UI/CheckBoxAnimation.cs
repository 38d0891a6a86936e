using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>A check box that animates its tick. Saving the setting is up to its owner.</summary>
public sealed class CheckBoxAnimation : Component
{
    const float FrameTime = 0.03f;

    ImageAnimate enable = null!, disable = null!;

    public bool isEnable { get; private set; } = true;

    /// <summary>Adds a check box of 72 × 72 pixels.</summary>
    public static CheckBoxAnimation Add(Node parent)
    {
        var box = parent.Box("check").Sized(72, 72);
        Sprite[] ticking = [.. Enumerable.Range(0, 5).Select(frame => Theme.Picture($"check-{frame}"))];
        return box.Add(new CheckBoxAnimation
        {
            enable = State("on", ticking), disable = State("off", [.. ticking.Reverse()]),
        });

        ImageAnimate State(string name, Sprite[] frames)
        {
            var state = box.Box(name).Stretch();
            state.Add(new Image { Sprite = frames[^1] });
            return state.Add(new ImageAnimate { spriteList = frames, timeChange = FrameTime, isLoop = false, autoPlay = false });
        }
    }

    /// <summary>Shows a state without animation.</summary>
    public void Init(bool state)
    {
        isEnable = state;
        UpdateView(animate: false);
    }

    public void Toggle()
    {
        isEnable = !isEnable;
        UpdateView(animate: GameTime.Scale > 0);
    }

    void UpdateView(bool animate)
    {
        var (current, other) = isEnable ? (enable, disable) : (disable, enable);
        current.Node.Active = true;
        if (animate) current.Play();
        else current.UpdateSprite(current.spriteList.Length - 1);
        other.Node.Active = false;
        other.UpdateSprite(0);
    }
}
