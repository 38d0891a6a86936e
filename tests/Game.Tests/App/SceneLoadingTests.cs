using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Settings;

namespace Hitline.Game.Tests;

public sealed class SceneLoadingTests : GameTest
{
    double now;

    public SceneLoadingTests() => Clock.RealTime = () => now;

    static SceneLoading Cover => SceneLoading.Instance;

    static bool IsSeen => Cover.IsShown && Cover.Node.Find<Group>()!.Color.A > 0;

    void Pass(double seconds)
    {
        for (var frames = (int)Math.Round(seconds * 60); frames > 0; frames--)
        {
            now += 1 / 60.0;
            Run();
        }
    }

    [Fact]
    public void A_quick_change_is_not_covered_but_takes_touches_from_the_start()
    {
        var pressed = 0;
        Place("menu").Canvas("menu").Box("button").Stretch().Add(new Button { Click = () => pressed++ });
        Cover.StartLoading();
        Tap(new System.Numerics.Vector2(500, 500));
        Assert.Equal((0, false), (pressed, IsSeen));
        Cover.EndLoading();
        Pass(0.4);
        Assert.False(Cover.IsShown);
        Tap(new System.Numerics.Vector2(500, 500));
        Assert.Equal(1, pressed);
    }

    [Fact]
    public void A_long_change_is_covered_and_a_new_one_keeps_the_cover()
    {
        Cover.StartLoading();
        Pass(0.25);
        Assert.True(IsSeen);
        var percents = Cover.Node.Find<Label>()!.Text;
        Pass(0.5);
        Assert.NotEqual(percents, Cover.Node.Find<Label>()!.Text);
        Cover.EndLoading();
        Pass(0.1);
        Cover.StartLoading();
        Pass(0.5);
        Assert.True(IsSeen);
    }

    [Theory]
    [InlineData("de", "90\u00A0%")]
    [InlineData("en", "90%")]
    public void It_tells_in_the_players_language_how_far_it_is(string language, string expected)
    {
        SettingController.Speak(language);
        Cover.ShowPercentage(0.905f);
        Assert.Equal(expected, Cover.Node.Find<Label>(withHidden: true)!.Text);
    }

    [Fact]
    public void A_scene_that_is_not_ready_at_once_is_never_seen_half_built()
    {
        Cover.StartLoading();
        Scenes.Load("Test");
        Pass(0.05);
        Assert.True(IsSeen);
    }

    [Fact]
    public void A_scene_that_does_not_exist_leads_to_the_hub()
    {
        Open("WeekSelect");
        Assert.Equal("ModeSelect5", Scenes.Active);
        ExpectErrors(1);
    }
}
