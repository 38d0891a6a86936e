using Hitline.Game.App;
using Hitline.Game.Characters;
using Hitline.Rules.App;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Play;

/// <summary>Brings in what a run needs: the rules at once, its music as soon as it is decoded.</summary>
public class Loader : RunPiece
{
    /// <summary>Stage and run, before anything else in the scene asks for them.</summary>
    public virtual void Prepare()
    {
        var (game, setup) = (Controller, RunSetup.Chosen());
        game.Setup = setup;
        game.mapData = StageBuilder.Build(setup.Stage);
        if (setup.SwapsCharacters) game.mapData.SwapCharacter();
        game.mapData.Node.SetParent(game.background, keepWorldPlace: false);
        game.StageCamera = game.background.Add(new StageCamera { mainCamera = game.mainCamera, mapCamera = game.mapCamera, mapData = game.mapData });

        var level = setup.LoadLevel();
        game.CurrentRun = setup.NewRun(level, game.Layout.FieldOf(Side.Player), game.Layout.FieldOf(Side.Opponent), game);
        game.Clock = new(game.CurrentRun, game.musicController);
        game.musicController.Init(setup.Song, level, game.CurrentRun);
        AddTick(game.mapData);
    }

    /// <summary>Everyone and everything on a stage that moves on the beat.</summary>
    public void AddTick(MapData stage)
    {
        var clock = Controller.musicController;
        foreach (var character in stage.myPlayers.Concat(stage.opPlayers).Concat(stage.companionPlayers)) clock.Add(character.Node);
        clock.AddRange(stage.listTick);
    }

    public void RemoveTick(MapData stage)
    {
        var clock = Controller.musicController;
        foreach (var character in stage.myPlayers.Concat(stage.opPlayers).Concat(stage.companionPlayers)) clock.Remove(character.Node);
        foreach (var thing in stage.listTick) clock.Remove(thing);
    }

    public virtual void Start()
    {
        Controller.Layout.Begin();
        Controller.Feedback.Begin();
        SceneLoading.Instance.EndLoading();
        var player = Controller.musicController.musicPlayer;
        player.onLoadMusicCompleted += OnMusicLoaded;
        player.onLoadMusicError += OnMusicError;
        Controller.musicController.LoadMusic(Controller.Setup.Stage);
    }

    void OnMusicLoaded()
    {
        Controller.Clock.Begin(Controller.Setup.Range(Controller.musicController.GetTotalTimePlay()), Delay());
        Controller.startGame(1);
    }

    void OnMusicError() => SceneFlow.DownloadSongFailPopup(Controller.Setup.Song);

    /// <summary>Seconds by which notes come after their place in the music.</summary>
    public double Delay() => GameConfig.DELAY_TIME_CUSTOM_DEFAULT + GameConfig.DELAY_TIME_PLAY_MUSIC
        + (SettingController.GetTimeNoteDelay("") + Controller.Setup.Stage.DataOffsetTime) / 1000;
}
