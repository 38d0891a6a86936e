using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;

namespace Hitline.Game.Debug;

/// <summary>Jumps to the time in the song at which its slider is released. The slider doesn't move along with the song.</summary>
public sealed class DebugMusicTimebar : Component
{
    float lastSliderValue;

    public required GameController Song { get; init; }
    public required Label txtTime { get; init; }
    public required Label txtTimeLeft { get; init; }
    public Slider sliderTime { get; private set; } = null!;

    public static void Build(Node parent, GameController run)
    {
        var row = parent.Box("time").Row(gap: 16, minHeight: 64);
        var elapsed = Text("elapsed", Align.Left);
        var groove = row.Box("slider").Tall(64).Flex().Plate("groove", "slider").Stretch(30, 14, 30, 14);
        var left = Text("left", Align.Right);
        var bar = row.Add(new DebugMusicTimebar { Song = run, txtTime = elapsed, txtTimeLeft = left });
        bar.sliderTime = groove.Add(new Slider
        {
            Bar = groove.Plate("fill", "slider-fill").Stretch().Get<Image>(),
            Handle = groove.Picture("knob", Theme.Picture("slider-knob")).Node,
            Changed = _ => bar.Show(),
            Released = bar.Seek,
        });

        // The texts have a fixed width, so that the slider doesn't move under the finger
        Label Text(string name, Align align)
        {
            var text = row.Box("room").Sized(100, 48).Text(name, TextSize.Small, align: align);
            text.Node.Stretch();
            return text;
        }
    }

    (double Start, double End) Range => (Song.Clock.Range.Start, Song.Clock.Range.End);

    /// <summary>The slider's position, in seconds from the start of the played part.</summary>
    double Position => (Range.End - Range.Start) * sliderTime.Value;

    void Show()
    {
        txtTime.Text = (Math.Truncate(Position * 10) / 10).ToString(CultureInfo.InvariantCulture);
        txtTimeLeft.Text = TextFormat.FormatSeconds((int)Math.Ceiling(Range.End - Range.Start - Position));
    }

    void Seek()
    {
        if (sliderTime.Value == lastSliderValue || !Song.Loader.IsDone) return;
        Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"sliderTime value changed from {lastSliderValue} to {sliderTime.Value}"));
        lastSliderValue = sliderTime.Value;
        Song.SeekToTime((float)(Range.Start + Position));
    }
}
