using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Characters;
using Hitline.Game.Modes;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

public sealed class HubTests : StartTest
{
    readonly List<PlayMode> before = [.. PlayMode.All];

    public HubTests()
    {
        for (var i = 0; i < before.Count; i++) PlayMode.All[i] = before[i] with { Screen = _ => { } };
        PlayMode.All.Add(new(GameMode.StoryModeNoteUp) { ScreenOwner = GameMode.StoryMode });
    }

    public override void Dispose()
    {
        PlayMode.All.Clear();
        PlayMode.All.AddRange(before);
        base.Dispose();
    }

    static ModeSelectController Controller => ModeSelectController.ins!;

    static string Shown
    {
        get
        {
            if (Controller.main.Active) return "main";
            return string.Join(" ", Controller.subScenes.Where(screen => screen.Active).Select(screen => screen.Name));
        }
    }

    [Fact]
    public void The_hub_shows_the_chosen_singer()
    {
        Start(scene: Hub);
        var players = SelectedCharacterResource.Instance.players;
        foreach (var (singer, opposite) in ((string, string)[])[("mosslin", "corvan"), ("corvan", "rio")])
        {
            players.Use(players.Resources.First(one => one.id == singer));
            Run();
            var stage = Scenes.Root.Find<MapData>()!;
            Assert.Equal((singer, opposite), (stage.myPlayer!.Id, stage.opPlayer!.Id));
        }
    }

    [Fact]
    public void A_sub_screen_reopens_after_a_run_until_the_player_goes_back()
    {
        Start(scene: Hub);
        Run(0.4);
        Tap(Button("Practice"));
        Assert.Equal(("PracticeFreePlay", GameMode.PracticeFreePlay), (Shown, LevelController.ins.gameMode));

        LevelController.ins.SetGameMode(GameMode.FreePlay);
        Open(Hub);
        Assert.Equal(("PracticeFreePlay", GameMode.PracticeFreePlay), (Shown, LevelController.ins.gameMode));

        Press(Key.Escape);
        Assert.Equal(("main", false), (Shown, Popup.IsShown));
        Open(Hub);
        Assert.Equal("main", Shown);
        Press(Key.Escape);
        Assert.True(Popup.IsShown);
    }

    [Fact]
    public void A_double_click_on_a_hub_button_presses_nothing_on_the_screen_it_opens()
    {
        var pressed = 0;
        var index = PlayMode.All.FindIndex(mode => mode.Id == GameMode.PracticeFreePlay);
        PlayMode.All[index] = PlayMode.All[index] with
        {
            Screen = screen => screen.Box("all").Stretch().Add(new Button { Click = () => pressed++ }),
        };
        Start(scene: Hub);
        Run(0.4);
        var practice = Button("Practice");
        Tap(practice);
        Tap(practice);
        Assert.Equal(("PracticeFreePlay", 0), (Shown, pressed));
        Run(0.4);
        Tap(practice);
        Assert.Equal(1, pressed);
    }

    [Theory]
    [InlineData("StoryMode", "StoryMode", GameMode.StoryMode)]
    [InlineData("StoryModeNoteUp", "StoryMode", GameMode.StoryModeNoteUp)]
    [InlineData("search_crow", "FreePlay", GameMode.FreePlay)]
    [InlineData("Gone", "main", GameMode.TwoRumbler)]
    public void Sub_screen_names_open_the_matching_screen_and_mode(string name, string shown, GameMode mode)
    {
        Start(scene: Hub);
        LevelController.ins.SetGameMode(GameMode.TwoRumbler);
        Controller.OpenSubScreen(name);
        Assert.Equal((shown, mode), (Shown, LevelController.ins.gameMode));
    }

    [Fact]
    public void A_locked_mode_stays_closed_and_names_the_week_that_unlocks_it()
    {
        Start(scene: Hub);
        Run(0.4);
        var button = MiddleOf(Button("Two players"));
        Tap(button);
        Tap(button); // a double click
        Assert.Equal("main", Shown);
        var hint = Scenes.FindAll<Label>()
            .Single(label => label.Text.Contains("Clear “The Toll Crow” in the story to play this."));
        Run(0.4);
        Tap(hint.Node); // only a touch outside closes it
        Assert.True(hint.IsActive);
        LevelController.ins.UnlockWeek(1, GameMode.StoryMode);
        Open(Hub);
        Run(0.4);
        Tap(Button("Two players"));
        Assert.Equal("TwoRumbler", Shown);
    }

    [Fact]
    public void Only_enabled_modes_have_a_button_in_the_hub()
    {
        Start("""{ "PRACMODEE": 0 }""", Hub);
        var buttons = Scenes.Root.FindAll<Button>().Select(button => button.Node.Name).ToList();
        Assert.Contains("Story", buttons);
        Assert.DoesNotContain("Practice", buttons);
    }
}
