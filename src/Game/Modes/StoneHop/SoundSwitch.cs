using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Settings;

namespace Hitline.Game.Modes;

/// <summary>
/// A button that mutes the music of the stone-hop mode. Other modes aren't muted, as they have no button to undo it.
/// </summary>
sealed class SoundSwitch : Component
{
    const float Size = 84;

    /// <summary>Sounds of the presses, one after the other.</summary>
    static readonly string[] clicks = ["blip", "blop", "blop", "blop"];

    int presses;
    Image icon = null!;

    public required Action<bool> Sounds { get; init; }

    public static Node Build(Node parent, Action<bool> sounds)
    {
        SoundSwitch toggle = null!;
        var button = parent.IconButton("sound-on", "dusk", Size, () => toggle.ChangeSetting());
        toggle = button.Node.Add(new SoundSwitch { Sounds = sounds });
        toggle.icon = button.Content!.Find<Image>()!;
        return button.Node;
    }

    void ChangeSetting()
    {
        SettingController.HoppingSound.Value = !SettingController.HoppingSound;
        AudioManager2.Instance.PlaySFX(clicks[presses++ % clicks.Length]);
        Show();
    }

    protected override void OnStart() => Show();

    protected override void OnDestroy() => Sounds(true);

    void Show()
    {
        icon.Sprite = Theme.Picture(SettingController.HoppingSound ? "icon-sound-on" : "icon-sound-off");
        Sounds(SettingController.HoppingSound);
    }
}
