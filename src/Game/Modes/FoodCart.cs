using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;

namespace Hitline.Game.Modes;

/// <summary>
/// A mode with a hungry singer at a table. Short songs wait under covers, a won song leaves a dish, and only dishes give health.
/// </summary>
static class FoodCart
{
    public static readonly PlayMode Mode = new(GameMode.Food)
    {
        Button = new("Food cart", "food", "Food Mode", RemoteFeature.FOOD_MODE),
        Scene = FoodGameController.Build,
    };
}

/// <summary>
/// Controls a visit to the food cart. Each song is a run of its own, which is created when a cover is lifted and removed when it
/// is won. The table and its health stay.
/// </summary>
public sealed class FoodGameController : SceneController
{
    const int Plates = 3;

    readonly Dice dice = LevelController.ins.NewDice();
    readonly FoodList dishes = FoodList.Load();
    FoodScreen screen = null!;
    List<DiskView> plates = [];
    Coroutine? entrance;
    Node? song;

    public FoodTable Table { get; private set; } = null!;

    /// <summary>True while the player can choose a plate, because no animation or song is in progress.</summary>
    public bool isReady { get; private set; }

    public static void Build(Node scene)
    {
        var level = LevelController.ins;
        level.ReplaySong();
        var game = new FoodGameController();
        var healthFactor = BoostSpeedState.GetHealthFactor(BoostSpeedState.Usable(level.Choice));
        game.Table = new(Plates, level.songData.listSongOffline, game.dice, healthFactor);
        game.screen = FoodScreen.Build(scene, game.Table, game.OnDiskClicked, game.SkipAnimation, game.AskToLeave);
        game.plates = [.. game.Table.disks.Select((disk, number) => DiskView.Build(scene, disk, number))];
        game.screen.Beat.AddRange(game.plates.Select(plate => plate.Node));
        scene.Add(game);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (plates.Count == 0)
        {
            ToastManager.Show("There are no songs to sing here yet.");
            GoToHome();
        }
        else entrance = Run(EnterTask());
    }

    void AskToLeave()
    {
        if (!Table.HasBegun)
        {
            GoToHome();
            return;
        }
        CommonPopup.ins!.Show("Leave the cart?", "The next visit begins hungry again.", closeWhenTouchOut: true,
            new Choice("Yes", GoToHome, IsDestructive: true),
            new Choice("No", CommonPopup.ins.Hide));
    }

    /// <summary>Leaves the cart. Players who have eaten something see the result first.</summary>
    public void GoToHome()
    {
        if (Table.totalDisk == 0)
        {
            LoadScene(SceneNames.SCENE_MODE_SELECT);
            return;
        }
        DataTransaction.Instance = DataTransaction.Instance with
        {
            gameResult = Table.IsFull ? RunResult.WIN : RunResult.LOSE,
            totalDisk = Table.totalDisk,
        };
        LoadScene(SceneNames.SCENE_FOOD_GAME_RESULT);
    }

    IEnumerator EnterTask()
    {
        yield return screen.Singer.EnterTask();
        foreach (var plate in plates) yield return plate.CloseTask();
        SetReady();
    }

    /// <summary>Skips the entrance: the singer sits down and all plates are covered at once.</summary>
    public void SkipAnimation()
    {
        if (entrance is not { IsDone: false }) return;
        entrance.Stop();
        screen.Singer.Sit();
        foreach (var plate in plates) plate.Close();
        SetReady();
    }

    void SetReady()
    {
        isReady = true;
        screen.Show(Table);
    }

    /// <summary>Eats the dish on a plate, or lifts its cover.</summary>
    public void OnDiskClicked(Disk disk)
    {
        if (!isReady || isStartLoading) return;
        if (Table.Eat(disk)) Run(EatTask(PlateOf(disk)));
        else if (Table.Open(disk)) Run(OpenTask(PlateOf(disk)));
    }

    DiskView PlateOf(Disk disk) => plates.Find(plate => plate.Disk == disk)!;

    IEnumerator EatTask(DiskView plate)
    {
        isReady = false;
        screen.Clear();
        yield return plate.EatTask(screen.Singer.Mouth);
        screen.ShowHealth();
        yield return screen.Singer.EatTask();
        yield return plate.CloseTask();
        SetReady();
    }

    IEnumerator OpenTask(DiskView plate)
    {
        isReady = false;
        screen.Clear();
        SongTracks.Preload(plate.Disk.song, Table.Difficulty); // decoded while the cover is lifted
        yield return plate.OpenTask();
        // The player may still have to answer whether to leave
        while (CommonPopup.ins!.IsShown) yield return null;
        AdsManager.ContinueAfterAd(isMain: true, () => Sing(plate));
    }

    void Sing(DiskView plate)
    {
        if (isStartLoading) return; // the player has left meanwhile
        song = new Node("song");
        RunScene.BuildRun(song, FoodCart.Mode with
        {
            Hud = CartHud.Build,
            Pieces = () => new()
            {
                Loader = new CartLoader(Table, plate.SingerPosition),
                Script = new CartScript(),
                StageAnimations = new CartAnimations(),
                Ending = new CartEnding(Table, FinishRun, GoToHome),
            },
        });
        screen.Node.Active = false;
        song.SetParent(Node);
    }

    /// <summary>Returns to the table after a won song, whose singer leaves a dish.</summary>
    void FinishRun(GameController run)
    {
        var plate = PlateOf(Table.currentDisk!);
        var food = dishes.GetFood(run.mapData.opPlayer?.Record.healthBarColor, dice, run.Setup.Stage.dish);
        Table.Serve(food, run.GetSpeedRate());
        song!.Destroy();
        screen.Node.Active = true;
        plate.ShowFood();
        SetReady();
    }
}
