using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>A check box with its caption, bound to a stored setting.</summary>
sealed class SettingSwitch(Func<bool> isOn, Action<bool> set) : Component
{
    CheckBoxAnimation box = null!;

    public static void Add(Node parent, string caption, Func<bool> isOn, Action<bool> set)
    {
        var node = parent.Box(caption);
        var setting = node.Add(new SettingSwitch(isOn, set));
        setting.box = CheckBoxAnimation.Add(node);
        setting.box.Node.Left(2);
        node.Words(caption, 36).Node.Stretch(left: 90, right: 16);
        node.Add(new Button { Click = setting.Toggle });
        node.Add<ButtonSound>();
    }

    protected override void OnStart() => box.Init(isOn());

    void Toggle()
    {
        set(!isOn());
        box.Toggle();
    }
}
