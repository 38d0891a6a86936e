using Hitline.Game.App;
using Hitline.Rules.App;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Play;

/// <summary>Brings in what a run needs: the rules at once, its music as soon as it is decoded.</summary>
public class Loader : RunPiece
{
    /// <summary>The run with its notes, before anything else in the scene asks for it.</summary>
    public virtual void Prepare()
    {
        var setup = Controller.Setup = RunSetup.Chosen();
        var level = setup.LoadLevel();
        Controller.CurrentRun = setup.NewRun(level, Controller.Layout.FieldOf(Side.Player), Controller.Layout.FieldOf(Side.Opponent), Controller);
        Controller.Clock = new(Controller.CurrentRun, Controller.musicController);
        Controller.musicController.Init(setup.Song, level, Controller.CurrentRun);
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
