using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

public sealed class HubTests : StartTest
{
    static readonly GameMode[] added = [GameMode.StoryMode, GameMode.FreePlay, GameMode.PracticeFreePlay];

    readonly Dictionary<string, Action<Node>> before = new(GameScenes.HubScreens);

    public HubTests()
    {
        foreach (var mode in added) GameScenes.HubScreens[mode.ToString()] = _ => { };
    }

    public override void Dispose()
    {
        GameScenes.HubScreens.Clear();
        foreach (var (name, build) in before) GameScenes.HubScreens[name] = build;
        base.Dispose();
    }

    static ModeSelectController Controller => ModeSelectController.ins!;

    static string Shown => Controller.main.Active ? "main" : string.Join(" ", Controller.subScenes.Where(screen => screen.Active).Select(screen => screen.Name));

    [Fact]
    public void A_sub_screen_is_open_again_after_a_run_until_the_player_goes_back()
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
    public void A_double_click_presses_nothing_on_the_screen_that_it_opened()
    {
        var pressed = 0;
        GameScenes.HubScreens["PracticeFreePlay"] = screen => screen.Box("all").Stretch().Add(new Button { Click = () => pressed++ });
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
    public void Names_of_sub_screens_open_what_serves_them(string name, string shown, GameMode mode)
    {
        Start(scene: Hub);
        LevelController.ins.SetGameMode(GameMode.TwoRumbler);
        Controller.OpenSubScreen(name);
        Assert.Equal((shown, mode), (Shown, LevelController.ins.gameMode));
    }

    [Fact]
    public void Only_what_exists_and_is_switched_on_has_a_button()
    {
        Start("""{ "PRACMODEE": 0 }""", Hub);
        var buttons = Scenes.Root.FindAll<Button>().Select(button => button.Node.Name).ToList();
        Assert.Contains("Story", buttons);
        Assert.DoesNotContain("Practice", buttons);
        Assert.All(HubMode.Others.Where(mode => mode.Mode != GameMode.PracticeFreePlay), mode => Assert.Equal(mode.Exists, buttons.Contains(mode.Caption)));
    }

    [Fact]
    public void A_week_starts_once_with_its_first_song_if_it_is_open()
    {
        Start(scene: Hub);
        Controller.OpenSubScreen("StoryMode");
        LevelController.ins.currentWeek = 3;
        Controller.OnClickStartStoryMode();
        Assert.False(Controller.isStartLoading);

        LevelController.ins.currentWeek = 0;
        Controller.OnClickStartStoryMode();
        Controller.OnClickStartStoryMode();
        Run(0.5);
        Assert.Equal(("Game", "tutorial"), (Scenes.Active, LevelController.ins.GetCurrentSong()!.id));
    }
}
