using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Modes;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class FoodCartTests : RunTest
{
    public FoodCartTests() => GameConfig.TIME_FOOD_SONG = 12;

    static FoodGameController Cart => Scenes.Root.Find<FoodGameController>()!;

    /// <summary>Opens the food cart as from the hub, and waits until the singer has sat down.</summary>
    void Enter()
    {
        LevelController.ins.SetGameMode(GameMode.Food);
        Open("GameFood");
        Tap(Button("Skip"));
        Run(0.4);
        Assert.True(Cart.isReady);
    }

    /// <summary>Lifts the cover of a plate and waits until the notes fall.</summary>
    void Lift(int plate)
    {
        Tap(Button($"plate {plate}"));
        RunUntil(() => GameController.THIS is { isPlaying: true });
        Game = GameController.THIS!;
    }

    void Win(int plate)
    {
        Lift(plate);
        Game.AutoPlay();
        RunUntil(() => Cart.isReady);
    }

    [Fact]
    public void A_food_cart_visit_leads_from_the_hub_through_songs_and_dishes_to_its_result()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Food cart"));
        RunUntil(() => Scenes.Active == "GameFood");
        Run(0.2);
        Tap(Button("plate 1"));
        Assert.Null(Cart.Table.currentDisk); // the singer is still on the way to the table
        RunUntil(() => Cart.isReady);

        Win(1);
        Assert.Equal((15f, DiskState.Served), (Cart.Table.Health.Current, Cart.Table.disks[0].State));
        var points = LevelController.ins.currentScore;
        Assert.True(points > 0);
        Tap(Button("Eat"));
        RunUntil(() => Cart.isReady);
        Assert.Equal((DiskState.Covered, 1),
            (Cart.Table.disks[0].State, PlayerDataStore.GetHighScore(GameMode.Food, FoodTable.HighScoreId)));
        var health = Cart.Table.Health.Current;
        Assert.True(health > 15);

        Lift(2);
        Assert.Equal((health, true, Difficulty.normal),
            (Game.CurrentRun.Health.Current, Ui.buttonPause.IsActive, Game.Setup.Difficulty));
        LoseAllHealth();
        RunUntil(() => Ui.GameOverFlow.gReplayScreen.Node.IsActive);
        Run(0.5);
        Tap(Button("Give up"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_FOOD_GAME_RESULT);
        Run(4);
        Assert.Equal(("HUNGRY AGAIN!", 1), (Scenes.Root.Find<Headline>()!.Text, DataTransaction.Instance.totalDisk));
        Assert.Equal(points, PlayerDataStore.GetHighScore(GameMode.Food, "mode-story"));
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text.StartsWith("Dishes: 1 – "));
        Tap(Button("Home"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_MODE_SELECT);
    }

    [Theory]
    [InlineData(false, 0, "HUNGRY AGAIN!")]
    [InlineData(true, 0, "HUNGRY AGAIN!")]
    [InlineData(false, 100, "FULL UP!")]
    public void Leaving_the_food_cart_after_a_dish_shows_the_result(bool isSinging, int more, string headline)
    {
        Enter();
        Win(1);
        Tap(Button("Eat"));
        RunUntil(() => Cart.isReady);
        Cart.Table.Health.Overheal(more);
        if (isSinging)
        {
            Lift(2);
            Ui.pause.Open();
            Run(0.2);
            Tap(Button("Leave song"));
        }
        else
        {
            Press(Key.Escape);
            Run(0.5);
            Assert.False(Cart.isStartLoading);
            Tap(Button("button1"));
        }
        RunUntil(() => Scenes.Active == SceneNames.SCENE_FOOD_GAME_RESULT);
        Run(4);
        Assert.Equal((headline, 1), (Scenes.Root.Find<Headline>()!.Text, DataTransaction.Instance.totalDisk));
        Tap(Button("Home"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_MODE_SELECT);
    }

    [Fact]
    public void The_song_does_not_start_while_the_player_is_asked_whether_to_leave()
    {
        Enter();
        Tap(Button("plate 1"));
        Press(Key.Escape);
        Run(2);
        Assert.Equal((true, false), (CommonPopup.ins!.IsShown, GameController.THIS.Exists()));
        Tap(Button("button2"));
        RunUntil(() => GameController.THIS is { isPlaying: true });
    }

    [Fact]
    public void Harmful_notes_are_left_out_at_the_food_cart()
    {
        LevelController.ins.songData.listSong.RemoveAll(song => song.id != "round-the-wick");
        Enter();
        Lift(1);
        var traps = Game.musicController.levelData.boxes.FindAll(box => box.note_tag == "hurt");
        Assert.NotEmpty(traps);
        Assert.All(traps, trap => Assert.True(trap.isSkip));
    }

    [Fact]
    public void A_revival_restores_some_health_and_a_restart_begins_a_new_visit()
    {
        Enter();
        Lift(3);
        LoseAllHealth();
        RunUntil(() => Ui.GameOverFlow.gReplayScreen.Node.IsActive);
        Ui.GameOverFlow.Revive(half: false);
        RunUntil(() => Game.isPlaying);
        Assert.Equal((30f, false), (Game.CurrentRun.Health.Current, Game.CurrentRun.Has(Buff.NoDamage)));
        Game.AutoPlay();
        RunUntil(() => Cart.isReady);
        Run(1);
        Assert.Equal(Cart.Table.Health.Current / Cart.Table.Health.Max, Scenes.Root.Find<HealthBar>()!.iconSlider.Value, 0.01);

        Lift(1);
        var left = Cart;
        Ui.pause.Open();
        Run(0.2);
        Assert.Equal(("New visit", "Leave the cart"), (Ui.pause.restart.Text, Ui.pause.leave.Text));
        Tap(Button("Restart"));
        RunUntil(() => left.IsDestroyed && Cart.Exists());
        Assert.Equal((0, 0, 15f), (LevelController.ins.currentScore, Cart.Table.Health.numRevival, Cart.Table.Health.Current));
    }

    [Fact]
    public void Points_are_counted_even_if_a_bot_played_the_previous_song()
    {
        var level = LevelController.ins;
        level.StartGame(new(level.songData.listSong[0], GameMode.FreePlay, Difficulty.easy) { isBotPlay = true });
        Enter();
        Win(1);
        Assert.True(level.currentScore > 0);
    }

    [Fact]
    public void Identical_input_gives_identical_results()
    {
        LevelController.ins.runSeed = 7;
        Assert.Equal(Record(), Record());

        string Record()
        {
            Enter();
            Tap(Button("plate 2"));
            RunUntil(() => GameController.THIS is { Loader.IsDone: true });
            var run = GameController.THIS!.CurrentRun;
            var next = run.Start;
            GameController.THIS.ReadingTouches += until =>
            {
                for (; next <= until; next += 0.11)
                    foreach (var phase in (LaneTouchPhase[])[LaneTouchPhase.Down, LaneTouchPhase.Up])
                        run.Handle(new(next, 1, phase, Side.Player, Field.PortraitLaneX[(int)(next * 10) % 4], true));
            };
            RunUntil(() => run.IsOver);
            Assert.True(run.Tally.Misses > 0);
            var (song, tally) = (Cart.Table.currentDisk!.song.id, run.Tally);
            return $"{song} {run.Start} {run.End} {tally.Score} {tally.Misses} {run.Health.Current} {tally.Result}";
        }
    }

    [Fact]
    public void Without_songs_the_food_cart_shows_a_toast_and_returns_to_the_menu()
    {
        LevelController.ins.songData.listSong.Clear();
        LevelController.ins.SetGameMode(GameMode.Food);
        Open("GameFood");
        Assert.Contains(Scenes.Persistent.FindAll<Toast>(), toast => toast.IsActive);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_MODE_SELECT);
    }
}
