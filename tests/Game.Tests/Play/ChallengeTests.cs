using System.Numerics;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Rules.Challenges;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>Plays challenges, from the road to a goal and back.</summary>
public sealed class ChallengeTests : RunTest
{
    const double AdSeconds = 9;

    public ChallengeTests() => LevelController.ins.UnlockWeek(1, GameMode.StoryMode); // this also opens the road

    static ChallengeAchievement FirstGoal => ChallengeRoadMap.Instance.start.challengeAchievements[0];

    static bool Has(string button) => Scenes.FindAll<Button>().Any(found => found.Node.Name == button);

    static string Toasts =>
        string.Join(", ", Scenes.Persistent.FindAll<UI.Toast>().Select(toast => toast.Node.Find<Label>()!.Text));

    void OpenRoad()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Challenges"));
        Run(0.5);
    }

    void PlayGoal(string goal = "small-change", string way = "Free play")
    {
        Tap(Button(goal));
        Tap(Button(way));
        Tap(Button("Play"));
        Tap(Button("Play")); // a second press starts nothing else
        WaitForNotes();
    }

    void WaitForNotes()
    {
        RunUntil(() => Mode.IsRunScene(Scenes.Active), 5);
        Run();
        GameController.THIS!.SkipAnimation();
        RunUntil(() => GameController.THIS.isPlaying, 5);
    }

    void Miss(int times)
    {
        var run = GameController.THIS!.CurrentRun;
        for (; times > 0; times--) run.Tally.Miss();
        run.SetScore(0); // makes the run report the change
        Run();
    }

    static string Text(string name) => Scenes.FindAll<Label>().First(label => label.Node.Name == name).Text;

    [Fact]
    public void Reaching_a_challenge_goal_unlocks_the_next_stop()
    {
        OpenRoad();
        Tap(Button("still-sitting"));
        Assert.Equal(("Unlocks after: Small change / Window shopping", false), (Text("way"), Has("Play")));
        Press(Key.Escape);
        Run(0.5);
        PlayGoal(way: "Rising notes");
        var game = GameController.THIS!;
        Assert.Equal(("GameChallengeDownToUp", true, Difficulty.easy, "pay-the-crow"),
            (Scenes.Active, game.Layout.HasRisingNotes, game.Setup.Difficulty, game.Setup.Song.id));
        Miss(9);
        Assert.Equal("<color=#BFF0B4>Fewer than 10 misses: 9</color>", Text("text"));
        game.CurrentRun.Finish(lost: false);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_CHALLENGE_GAME_RESULT, 20);
        Run(3);
        Assert.Equal("<color=#BFF0B4>Fewer than 10 misses: 9</color>", Text("conditions"));
        Tap(Button("Continue"));
        RunUntil(() => Has("still-sitting"), 5);
        Assert.Equal((SceneNames.SCENE_MODE_SELECT, false), (Scenes.Active, ModeSelectController.ins!.main.Active));
        Run(0.5);
        Tap(Button("still-sitting"));
        Assert.True(Has("Play"));
    }

    [Fact]
    public void A_failed_challenge_ends_the_run_and_can_be_retried_or_passed_with_an_ad()
    {
        OpenRoad();
        PlayGoal();
        Miss(10);
        Assert.True(GameController.THIS!.IsOver);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_CHALLENGE_GAME_RESULT, 5);
        Run(3);
        Assert.True(Has("Challenges"));
        Tap(Button("Play again"));
        WaitForNotes();
        Miss(10);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_CHALLENGE_GAME_RESULT, 5);
        Run(3);

        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        Tap(Button("Watch an ad to pass"));
        RunUntil(() => Has("still-sitting"), AdSeconds + 5);
        Run(0.5);
        Assert.True(FirstGoal.IsPassedByAd);

        // The goal now costs an ad. One that is skipped starts nothing, and can be followed by another
        GameConfig.ADVERT_REWARDED = AdOutcome.skipped;
        Tap(Button("small-change"));
        Tap(Button("Play"));
        RunUntil(() => Toasts == "You skipped the ad.", AdSeconds);
        Run(1);
        Assert.Equal(SceneNames.SCENE_MODE_SELECT, Scenes.Active);
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        Tap(Button("Play"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME_CHALLENGE, AdSeconds + 5);
    }

    [Fact]
    public void The_skill_button_below_a_challenge_goal_does_not_cover_the_singers_face()
    {
        var players = SelectedCharacterResource.Instance.players;
        players.Use(players.Resources.First(choice => choice.id == "corvan"));
        OpenRoad();
        PlayGoal(way: "Rising notes");
        var game = GameController.THIS!;
        var eye = game.mapData.myPlayer!.Node.FindAll<SpriteView>().First(part => part.Node.Name == "eye-open").Node;
        var button = Button("Auto Play");
        for (var i = 0; i < 30; i++)
        {
            Run(0.2);
            Assert.True(Vector2.Distance(game.mapCamera.WorldToScreen(eye.Position), button.Position) > button.Area!.Size.X);
        }
    }

    [Fact]
    public void A_challenge_without_its_song_is_listed_but_does_not_start()
    {
        FirstGoal.songFilter.songId = "gone";
        OpenRoad();
        Tap(Button("small-change"));
        Tap(Button("Play"));
        Run(1);
        Assert.Equal((SceneNames.SCENE_MODE_SELECT, "This song is not available right now."), (Scenes.Active, Toasts));
    }

    /// <summary>This happens when a server's catalogue no longer has the songs.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_challenge_stop_without_available_songs_does_not_block_the_next_one(bool isPassedBefore)
    {
        if (isPassedBefore) FirstGoal.MarkPassed();
        foreach (var goal in ChallengeRoadMap.Instance.start.nextChallenges[0].challengeAchievements)
            goal.songFilter.songId = "gone";
        OpenRoad();
        Tap(Button("washing-the-lamp"));
        Assert.Equal(isPassedBefore, Has("Play"));
    }

    [Fact]
    public void The_pause_menu_leads_back_to_the_challenges_or_the_main_menu()
    {
        foreach (var (way, isMenu) in ((string, bool)[])[("Leave song", false), ("Menu", true)])
        {
            OpenRoad();
            PlayGoal();
            ((GameUI)GameController.THIS!.gameUI!).pause.Open();
            Run();
            Tap(Button(way));
            RunUntil(() => Scenes.Active == SceneNames.SCENE_MODE_SELECT, 5);
            Run();
            Assert.Equal((way, isMenu), (way, ModeSelectController.ins!.main.Active));
            ModeSelectController.ins.CloseSubScreen();
        }
    }
}
