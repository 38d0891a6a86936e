using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>A check box with its caption, bound to a stored setting.</summary>
sealed class SettingSwitch(Saved<bool> setting, Action<bool>? changed) : Component
{
    CheckBoxAnimation box = null!;

    /// <param name="changed">Called with the new value after each change; null if nothing has to react at once.</param>
    public static Node Add(Node parent, string caption, Saved<bool> setting, Action<bool>? changed)
    {
        var row = parent.Box(caption).Row(gap: 16, minHeight: 84);
        var component = row.Add(new SettingSwitch(setting, changed));
        component.box = CheckBoxAnimation.Add(row);
        row.Caption(caption, TextSize.Medium);
        row.Add(new Button { Click = component.Toggle });
        row.Add<ButtonSound>();
        return row;
    }

    protected override void OnShow() => box.Init(setting);

    void Toggle()
    {
        setting.Value = !setting;
        changed?.Invoke(setting);
        box.Toggle();
    }
}
