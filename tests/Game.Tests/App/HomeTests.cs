using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class HomeTests : StartTest
{
    [Fact]
    public void Repeated_presses_on_the_start_screen_open_the_hub_once_and_count_one_launch()
    {
        Start();
        var loads = 0;
        Scenes.Loaded += _ => loads++;
        Tap(Button("Start"));
        Tap(Button("Start"));
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal((Hub, 1, 1), (Scenes.Active, loads, PlayerDataStore.GameLaunchCount));

        Open("Home");
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal((Hub, 1), (Scenes.Active, PlayerDataStore.GameLaunchCount));
    }

    [Fact]
    public void A_start_press_before_the_remote_settings_arrive_takes_effect_once_they_do()
    {
        Start();
        RemoteConfig.Reset();
        RemoteConfig.Start(LocalSettings.Empty, delay: 1);
        var now = Base.Clock.Seconds;
        Base.Clock.RealTime = () => now;
        Open("Home");
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal("Home", Scenes.Active);
        now += 1;
        Run(0.5);
        Assert.Equal(Hub, Scenes.Active);
    }

    [Fact]
    public void Escape_opens_and_closes_the_quit_popup_and_Enter_does_not_start_the_game_behind_it()
    {
        Start();
        Press(Key.Escape);
        Press(Key.Escape);
        Assert.False(Popup.IsShown);
        Press(Key.Escape);
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal((true, "Home"), (Popup.IsShown, Scenes.Active));
        Tap(Button("button2"));
        Assert.False(Popup.IsShown || Loop.IsQuitRequested);
        Press(Key.Escape);
        Run(0.4);
        Tap(Button("button1"));
        Assert.True(Loop.IsQuitRequested);
    }

    [Fact]
    public void The_start_screen_shows_its_story_line_by_line_and_then_the_greeting()
    {
        Start();
        Assert.Equal(("TONIGHT THE RIVER SINGS BACK.", false), (Intro()!.Text, Greeting.IsActive));
        Run(6 * 60 / 88.0);
        Assert.Equal("RIO WANTS TO CROSS THE RIVER.", Intro()!.Text);
        Run(4 * 60 / 88.0);
        Assert.Equal("RIO WANTS TO CROSS THE RIVER.\nTHE CROW WANTS A SONG FIRST.", Intro()!.Text);
        Run(47 * 60 / 88.0);
        Assert.Equal((null, true), (Intro(), Greeting.IsActive));

        static Label? Intro() => Scenes.FindAll<Label>().FirstOrDefault(label => label.Node.Name == "intro");
    }

    static Node Greeting => Scenes.FindAll<HomeController>().Single().greeting.Children[0];

    [Fact]
    public void Only_the_first_launch_starts_the_tutorial()
    {
        Start("{}");
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal(("Game", "tutorial", true),
            (Scenes.Active, LevelController.ins.GetCurrentSong()!.id, PlayerDataStore.isTutorialRun));

        Open("Home");
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal(Hub, Scenes.Active);
    }
}
