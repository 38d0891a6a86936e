using System.Collections;
using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;

namespace Hitline.Game.Modes;

/// <summary>Loads a short part of the song that was under a cover, and puts its singer on the plate.</summary>
sealed class CartLoader(FoodTable table, Vector2 plate) : Loader
{
    const float GuestSize = 0.65f;

    protected override RunSetup NewSetup()
    {
        var song = table.currentDisk!.song;
        var songStage = StageRecord.Load(song.id, TextUtils.ContentSuffix(table.Difficulty));
        var stage = StageRecord.Read(FoodScreen.Stage);
        stage.UseSongOf(songStage);
        stage.mapDataConfig = songStage.mapDataConfig;
        stage.mapDataConfigV2 = songStage.mapDataConfigV2;
        stage.dish = songStage.dish;
        stage.opPlayer = new() { character = songStage.opPlayer.character, at = plate, scale = GuestSize };
        var choice = new SongChoice(new(song), GameMode.Food, table.Difficulty);
        var setup = RunSetup.Of(choice, stage) with
        {
            SongIndex = LevelController.ins.listSong.IndexOf(song),
            Health = table.Health,
        };
        table.Health.MissDamage = setup.MissDamage(table.Difficulty);
        table.Health.WrongTapDamage = setup.WrongTapDamage(table.Difficulty);
        return setup;
    }
}

/// <summary>Keeps the camera still, and puts the hungry singer back on the seat after a revival.</summary>
sealed class CartScript : Script
{
    const float AppearSeconds = 0.35f;

    HungrySinger singer = null!;

    public override void Begin()
    {
        singer = HungrySinger.AddTo(Controller.mapData);
        Controller.StageCamera.IsStill = true;
        if (Controller.mapData.opPlayer is not { } guest) return;
        guest.SetSortingOrder(DiskView.GuestOrder);
        Tweens.Scale(guest.Node, guest.Node.LocalScale, AppearSeconds).From(guest.Node.LocalScale * 0.1f).With(Ease.OutBack);
    }

    public override void Revive() => singer.Sit();
}

/// <summary>After a won song its singer leaves. After a loss the hungry singer sinks to the floor.</summary>
sealed class CartAnimations : StageAnimations
{
    const float BowSeconds = 0.6f, LeaveSeconds = 0.25f;

    public override void Play(List<Node> animations, string music, Action onDone)
    {
        if (!Controller.CurrentRun.IsOver || IsSkipped) onDone();
        else if (Controller.CurrentRun.IsLost) Controller.Run(Sink(onDone));
        else Controller.Run(Leave(onDone));
    }

    IEnumerator Sink(Action onDone)
    {
        yield return Controller.mapData.myPlayer!.Get<HungrySinger>()!.SinkTask();
        onDone();
    }

    IEnumerator Leave(Action onDone)
    {
        var guest = Controller.mapData.opPlayer;
        guest?.Sing(HungrySinger.Down);
        yield return Wait.For(BowSeconds);
        if (guest is not null) Tweens.Scale(guest.Node, guest.Node.LocalScale * 0.05f, LeaveSeconds).With(Ease.InQuad);
        yield return Wait.For(LeaveSeconds);
        onDone();
    }
}

/// <summary>Returns to the table after a won song. A loss leads to the offer to continue, and then to the result.</summary>
sealed class CartEnding(FoodTable table, Action<GameController> onContinue, Action leave) : Ending
{
    public override void GoToHome()
    {
        Controller.PauseGame();
        leave();
    }

    protected override string ResultSceneName => SceneNames.SCENE_FOOD_GAME_RESULT;

    protected override void SaveResult(RunResult result) =>
        ResultSaver.Save(Controller.Setup, Controller.CurrentRun, result, dishes: table.totalDisk);

    protected override void OnEndAnimationsDone() => AdsManager.ContinueAfterAd(isMain: true, () => onContinue(Controller));

    protected override void ShowGameOver() => CheckAndShowRevivalPopup();
}

static class CartHud
{
    public static IRunScreen Build(Node scene, GameController controller)
    {
        var ui = UprightHud.Build(scene, controller);
        ui.InfoFormat = "{4} | Speed:x{5:0.#}\n Score:{0} | Misses:{1} | Accuracy:{2}% | Rating:{7}";
        ui.healthBar.ShowsMaximum = true;
        ui.pause.restart.Text = "New visit";
        ui.pause.leave.Text = "Leave the cart";
        // Hides the buttons for leaving, so that players who give up see the result first
        foreach (var button in ui.GameOverFlow.Background.Node.FindAll<Button>(withHidden: true)) button.Node.Active = false;
        return ui;
    }
}
