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

    static bool IsSeen => Cover.IsShown && Cover.Node.Find<Fader>()!.Color.A > 0;

    void Pass(double seconds)
    {
        for (var frames = (int)Math.Round(seconds * 60); frames > 0; frames--)
        {
            now += 1 / 60.0;
            Run();
        }
    }

    [Fact]
    public void A_short_scene_change_shows_no_loading_screen_but_blocks_touches_at_once()
    {
        var pressed = 0;
        NewNode("menu").Canvas("menu").Box("button").Stretch().Add(new Button { Click = () => pressed++ });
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
    public void A_long_scene_change_shows_the_loading_screen_and_the_next_change_keeps_it()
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
    public void The_loading_percentage_is_formatted_for_the_players_language(string language, string expected)
    {
        SettingController.SetLanguage(language);
        Cover.ShowPercentage(0.905f);
        Assert.Equal(expected, Cover.Node.Find<Label>(withHidden: true)!.Text);
    }

    [Fact]
    public void The_loading_screen_hides_a_scene_that_is_not_ready_at_once()
    {
        Cover.StartLoading();
        Scenes.Load("Test");
        Pass(0.05);
        Assert.True(IsSeen);
    }

    [Fact]
    public void The_loading_screen_ends_once_any_scene_with_a_controller_has_started()
    {
        Scenes.Register("Plain", scene => scene.Add(new PlainScene()));
        Cover.StartLoading();
        Open("Plain");
        Pass(0.4);
        Assert.False(Cover.IsShown);
    }

    sealed class PlainScene : SceneController;

    [Fact]
    public void Loading_an_unknown_scene_opens_the_hub()
    {
        Open("WeekSelect");
        Assert.Equal("ModeSelect5", Scenes.Active);
        ExpectErrors(1);
    }
}
