using Hitline.Engine;

namespace Hitline.Game.Audio;

/// <summary>Sounds for buttons, named like their files.</summary>
public enum ButtonSoundType { se_bt = 0, se_bt_ok = 1, se_bt_cancel = 2 }

/// <summary>Plays a sound whenever the button on the same node is pressed.</summary>
public sealed class ButtonSound : Component
{
    public ButtonSoundType buttonType;

    protected override void OnStart()
    {
        if (Get<Button>() is { } button) button.RuntimeClick += OnButtonClick;
    }

    void OnButtonClick() => AudioManager2.Instance.PlaySFX(buttonType.ToString());
}
