using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>A value between two buttons, which change it by one step.</summary>
public sealed class Stepper : Component
{
    const float ButtonWidth = 100, ValueWidth = 294;

    public const float Height = 96;

    Label value = null!;
    Func<string> show = null!;

    /// <summary>Adds a row with a caption and a stepper.</summary>
    public static Stepper Add(Node parent, string caption, Func<string> show, Action<int> step)
    {
        var row = parent.Box(caption).Row(minHeight: Height);
        row.Caption(caption, TextSize.Medium).Node.Flex();
        return AddTo(row, show, step);
    }

    /// <summary>Adds a stepper at the end of a row.</summary>
    /// <param name="show">Returns the text of the value, in English or needing no translation.</param>
    /// <param name="step">Changes the value by one step, up (1) or down (−1).</param>
    public static Stepper AddTo(Node row, Func<string> show, Action<int> step)
    {
        var stepper = row.Add(new Stepper { show = show });
        AddButton("minus", -1);
        stepper.value = row.Box("room").Sized(ValueWidth, Height).Text("value", TextSize.Medium, align: Align.Center);
        stepper.value.Node.Stretch();
        AddButton("plus", 1);
        return stepper;

        void AddButton(string icon, int direction)
        {
            var button = row.IconButton(icon, "sand", ButtonWidth, () =>
            {
                step(direction);
                stepper.Refresh();
            });
            button.Node.Sized(ButtonWidth, Height).Add<ButtonSound>();
        }
    }

    /// <summary>Makes a press on the value open a list of choices.</summary>
    public void MakeValueButton(Action open) => value.Node.Add(new Button { Click = open });

    public void Refresh() => value.ShowTranslated(show());
}
