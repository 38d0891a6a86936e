using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>Shows the progress of the song and the time that is left. It stops whenever the run does.</summary>
public sealed class MusicTimeBar : Component
{
    public const float Height = 44;

    int secondsLeft = -1;

    public required Slider sliderTime { get; init; }
    public required Label txtTimeLeft { get; init; }

    public required Image knob { get; init; }

    /// <summary>Wings beside the knob, which move on the beat. Only some atlases have them.</summary>
    public required Image wings { get; init; }

    /// <summary>A hidden button that skips a part of the song, for trying out charts.</summary>
    public required Button buttonSkipTime { get; init; }

    /// <summary>Seconds that the button skips.</summary>
    public float timeSkip = 10;

    public static MusicTimeBar Build(Node parent, string atlas = "run")
    {
        var bar = parent.Box("time").Sized(Kit.PageWidth, Height);
        var groove = bar.Box("groove").Stretch(bottom: 11, right: 158, top: 11);
        groove.Add<Image>();
        var fill = groove.Box("fill").Stretch().Add<Image>();
        var knob = groove.Box("knob").Sized(36, 36);
        var wings = knob.Box("wings").Center().Add<Image>();
        wings.Node.Add(new ImageScaleTick { scale = new(0.4f, 1) });
        var left = bar.Text("left", TextSize.Small, Theme.Cream, Align.Right);
        left.Node.Sized(140, Height).Right(0);
        left.Text = "0:00";
        left.Outline = 3; // readable in front of the stage
        left.OutlineColor = Theme.Deep;
        MusicTimeBar time = null!;
        var skip = bar.IconButton("skip", "dusk", 84, () => time.OnBtnSkipTimeClick());
        skip.Node.Right(0, -80).Active = false;
        time = bar.Add(new MusicTimeBar
        {
            wings = wings,
            knob = knob.Box("knob").Center().Add<Image>(),
            sliderTime = groove.Add(new Slider { Bar = fill, Handle = knob, Interactable = false }),
            txtTimeLeft = left,
            buttonSkipTime = skip,
        });
        time.ApplySkin(atlas);
        return time;
    }

    /// <summary>Uses the pictures of an atlas.</summary>
    public void ApplySkin(string atlas)
    {
        var pictures = Atlas.Get(atlas);
        sliderTime.Get<Image>()!.Sprite = pictures["time"];
        sliderTime.Bar!.Sprite = pictures["time-fill"];
        Show(knob, "time-knob");
        wings.Enabled = pictures.Has("time-wings");
        if (wings.Enabled) Show(wings, "time-wings");

        void Show(Image image, string name)
        {
            image.Sprite = pictures[name];
            image.Node.Sized(image.Sprite.Size.X, image.Sprite.Size.Y);
        }
    }

    public void OnBtnSkipTimeClick()
    {
        if (GameController.THIS is { isPlaying: true } run) run.SkipTime(timeSkip);
    }

    protected override void OnFrame()
    {
        if (GameController.THIS is not { } run) return;
        // Until the song begins, its whole length is shown as left
        if (run.isPlaying || secondsLeft < 0) Show(run.musicController.GetCurrentTimePlay(), run.Clock.Range);
    }

    /// <param name="now">Position in the music, in seconds.</param>
    public void Show(double now, PlayRange range)
    {
        var (start, end) = range;
        if (end <= start) return;
        sliderTime.SetSilently((float)((now - start) / (end - start)));
        var seconds = (int)Math.Ceiling(Math.Clamp(end - now, 0, end - start));
        if (seconds == secondsLeft) return;
        secondsLeft = seconds;
        txtTimeLeft.SetText($"{seconds / 60}:{seconds % 60:00}");
    }
}
