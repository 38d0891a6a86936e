using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>A caption, and a value between two buttons that lead to its neighbours.</summary>
public sealed class Stepper : Component
{
    const float Width = 952, Height = 112, ButtonWidth = 100, ValueWidth = 294;

    Label value = null!;
    Func<string> show = null!;

    /// <param name="show">The English text of the value, or a text that needs no translation.</param>
    /// <param name="step">Goes one step up (1) or down (−1).</param>
    public static Stepper Add(Node parent, string caption, Func<string> show, Action<int> step)
    {
        var node = parent.Box(caption).Sized(Width, Height);
        if (caption.Length > 0) node.Words(caption, 36).Node.Sized(440, 96).Left(0);
        var stepper = node.Add(new Stepper { show = show });
        stepper.value = node.Line("value", 36, align: Align.Center);
        stepper.value.Node.Sized(ValueWidth, 96).Right(ButtonWidth);
        AddButton("minus", -1, ButtonWidth + ValueWidth);
        AddButton("plus", 1, 0);
        return stepper;

        void AddButton(string icon, int direction, float inwards)
        {
            var button = node.IconButton(icon, "sand", ButtonWidth, () =>
            {
                step(direction);
                stepper.Refresh();
            });
            button.Node.Sized(ButtonWidth, 96).Right(inwards);
            button.Node.Add<ButtonSound>();
        }
    }

    /// <summary>The value opens a choice of its own when pressed.</summary>
    public void MakeValueButton(Action open) => value.Node.Add(new Button { Click = open });

    public void Refresh() => value.ShowTranslated(show());
}
