using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Settings;

namespace Hitline.Game.Tests;

public sealed class NumberTests : GameTest
{
    readonly Label label;

    public NumberTests() => label = NewNode().Canvas("canvas").Text("number", 42);

    [Theory]
    [InlineData(3, 3.2, "3 2 1 0", "2 1 0")]
    [InlineData(0, 0.1, "0", "")]
    public void A_countdown_ends_at_zero_and_runs_even_while_the_game_is_paused(
        int seconds, double until, string shown, string ticks)
    {
        GameTime.Scale = 0;
        var count = label.Node.Add<TimeCountDown>();
        List<int> reported = [];
        List<string> texts = [];
        var ends = 0;
        count.StartRun(seconds, _ => ends++, reported.Add);
        for (var time = 0.0; time < until; time += 0.1, Run(0.1))
            if (texts.LastOrDefault() != label.Text) texts.Add(label.Text);
        Assert.Equal((shown, ticks, 1), (string.Join(' ', texts), string.Join(' ', reported), ends));
    }

    [Fact]
    public void A_countdown_is_translated_and_can_be_stopped()
    {
        SettingController.SetLanguage("de");
        var count = label.Node.Add(new TimeCountDown { prefixTxt = "Ad in ", endTxt = " s", time = 2 });
        Run(0.5);
        Assert.Equal("Werbung in 2 s", label.Text);
        count.Stop();
        Run(3);
        Assert.Equal((2, "Werbung in 2 s"), (count.GetTime(), label.Text));
        count.isTimeFormat = true;
        count.StartRun(75);
        Assert.Equal("Werbung in 1m 15sec s", label.Text);
    }

    [Theory]
    [InlineData(0, 10, 0.055, "3 6 9 10")]
    [InlineData(10, 0, 0.055, "7 4 1 0")]
    [InlineData(5, 5, 1, "5")]
    [InlineData(0, 3, 0, "3")]
    public void A_running_number_changes_in_whole_steps_and_reports_its_end_once(double from, double to, float time, string shown)
    {
        var number = label.Node.Add<NumberRunning>();
        Run(0.1);
        var ends = 0;
        List<string> texts = [];
        number.startRun(from, to, time, () => ends++);
        for (var i = 0; i < 10; i++)
        {
            Run();
            if (texts.LastOrDefault() != label.Text) texts.Add(label.Text);
        }
        Assert.Equal((shown, 1), (string.Join(' ', texts), ends));
    }

    [Fact]
    public void Numbers_use_the_format_of_the_game_language_and_characters_that_its_fonts_contain()
    {
        CultureInfo.CurrentCulture = new("fa-IR");
        Dictionary<string, string> numbers = [];
        foreach (var (index, code) in Rules.Config.GameConfig.LANGUAGES_CODE.Index())
        {
            SettingController.CurrentLanguage.Value = index;
            Run();
            numbers[code] = $"{TextFormat.FormatScore(1234567)} {-1.5}";
            foreach (var font in (Font[])[Theme.Title, Theme.Text])
                Assert.All(numbers[code].EnumerateRunes(),
                    letter => Assert.NotEqual(0, Theme.ForLanguage(font).Find(letter).Number));
        }
        Assert.Equal(("1,234,567 -1.5", "1.234.567 -1,5"), (numbers["en"], numbers["de"]));
    }

    [Theory]
    [InlineData(ShowAnimType.ZOOM_OUT, 0, 1, 0)]
    [InlineData(ShowAnimType.MOVE_FROM_BOTTOM, -2990, 10, -2990)]
    [InlineData(ShowAnimType.FADE, 0, 1, 0)]
    public void A_show_animation_restarts_each_time_its_control_is_shown(
        ShowAnimType type, float hidden, float shown, float hiddenAgain)
    {
        GameTime.Scale = 0;
        var plate = label.Node.Parent!.Plate("plate", "").Center(0, 10);
        var show = plate.Add(new ShowAnimation { showAnimType = type });
        float Now() => type switch
        {
            ShowAnimType.ZOOM_OUT => plate.LocalScale.X,
            ShowAnimType.FADE => plate.Get<Image>()!.Color.A,
            _ => plate.Area!.Position.Y,
        };
        Assert.Equal(hidden, Now());
        Run(0.6);
        Assert.Equal(shown, Now());
        show.HideAnimation();
        Run(0.6);
        Assert.Equal((hiddenAgain, true), (Now(), plate.Active));

        plate.Active = false;
        plate.Active = true;
        Run(0.25);
        plate.Active = false; // in the middle of the animation
        Assert.Equal(hidden, Now());
        plate.Active = true;
        Run(0.6);
        Assert.Equal(shown, Now());
    }
}
