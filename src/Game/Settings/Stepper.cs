using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>A value between two buttons that lead to its neighbours.</summary>
public sealed class Stepper : Component
{
    const float ButtonWidth = 100, ValueWidth = 294, Height = 96;

    Label value = null!;
    Func<string> show = null!;

    /// <summary>Fills a row of its own, with a caption before it.</summary>
    public static Stepper Add(Node parent, string caption, Func<string> show, Action<int> step)
    {
        var row = parent.Box(caption).Row(least: Height);
        row.Words(caption, 36).Node.Rest();
        return AddTo(row, show, step);
    }

    /// <summary>Ends a row.</summary>
    /// <param name="show">The English text of the value, or a text that needs no translation.</param>
    /// <param name="step">Goes one step up (1) or down (−1).</param>
    public static Stepper AddTo(Node row, Func<string> show, Action<int> step)
    {
        var stepper = row.Add(new Stepper { show = show });
        AddButton("minus", -1);
        stepper.value = row.Box("room").Sized(ValueWidth, Height).Line("value", 36, align: Align.Center);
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

    /// <summary>The value opens a choice of its own when pressed.</summary>
    public void MakeValueButton(Action open) => value.Node.Add(new Button { Click = open });

    public void Refresh() => value.ShowTranslated(show());
}
