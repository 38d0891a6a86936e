using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Play;

/// <summary>Brings in what a run needs: the rules at once, its music as soon as it is decoded.</summary>
public class Loader : RunPiece
{
    bool hasNotes;

    /// <summary>The music is there.</summary>
    public bool IsDone { get; protected set; }

    /// <summary>Stage and run, before anything else in the scene asks for them.</summary>
    public void Prepare()
    {
        var (game, setup) = (Controller, NewSetup());
        game.Layout.Begin();
        game.Setup = setup;
        SelectedCharacterResource.Instance.Enter(setup.Stage);
        if (setup.Stage.opPlayer.Chosen is not null) LevelController.ins.UseUp(SelectedCharacterResource.Instance.opponents); // comes for one run
        if (setup.Stage.HasBorrowed) LevelController.ins.UseUp(BorrowedSongs.Stages); // so do these
        if (setup.Borrowed is not null) LevelController.ins.UseUp(BorrowedSongs.Music);
        game.mapData = StageBuilder.Build(setup.Stage);
        if (setup.Choice.isSwapCharacter) game.mapData.SwapCharacter();
        game.mapData.Node.SetParent(game.background, keepWorldPlace: false);
        game.StageCamera = game.background.Add(new StageCamera { mainCamera = game.mainCamera, mapCamera = game.mapCamera, mapData = game.mapData });

        var level = setup.LoadLevel();
        hasNotes = level.boxes.Count > 0;
        Prepare(level);
        game.CurrentRun = setup.NewRun(level, game, game.Layout.FieldOf);
        game.CurrentRun.Rules.SidesStandApart = game.Layout.Sides.Count > 1;
        game.Help = new(setup, game.CurrentRun, level);
        game.Clock = new(game.CurrentRun, game.musicController);
        game.musicController.Init(setup.Music, level, game.CurrentRun);
        Melody.Place(game, level);
        AddTick(game.mapData);
        game.Feedback.Begin();
        game.Script.Begin();
    }

    protected virtual RunSetup NewSetup() => RunSetup.Of(LevelController.ins.Choice);

    /// <summary>The stage stands, and the run is yet to be made.</summary>
    protected virtual void Prepare(LevelData level)
    {
    }

    /// <summary>Lets a stage move on the beat of the song.</summary>
    public void AddTick(MapData stage) => Controller.musicController.AddRange(stage.MovingOnBeat);

    public void RemoveTick(MapData stage)
    {
        foreach (var listener in stage.MovingOnBeat) Controller.musicController.Remove(listener);
    }

    public void Start()
    {
        var player = Controller.musicController.musicPlayer;
        player.onLoadMusicCompleted += OnMusicLoaded;
        player.onLoadMusicError += OnMusicError;
        SoundSystem.Main.OutputChanged += OnAudioDeviceChanged;
        LoadMusic();
        AudioManager2.Instance.StopBGM();
        SceneLoading.Instance.EndLoading();
        var start = Controller.mapData.listStartAnimation;
        Controller.StageAnimations.Play(Controller.Setup.HasTalk ? start : StageAnimations.WithoutTales(start), Controller.Setup.Stage.backgroundMusicStart, StartRun);
        if (OpensNear && !Controller.StageAnimations.IsPlaying) Controller.StageCamera.StandNear(); // else all are in view for a while
        PlayerDataStore.SongPlayCount.Value++;
        AnalyticsEvents.OnProgressionStart(ProgressionName);
    }

    public void End()
    {
        SoundSystem.Main.OutputChanged -= OnAudioDeviceChanged;
        Controller.musicController.musicPlayer.Dispose();
    }

    /// <summary>The stage may be seen from near at first: not while the player has to say when to start, nor when somebody large stands there alone.</summary>
    protected virtual bool OpensNear => true;

    /// <summary>Both the music and the stage may be the last to be ready.</summary>
    protected virtual void StartRun() => Controller.startGame();

    /// <summary>The name under which a song's starts and ends are reported.</summary>
    public string ProgressionName => $"{Controller.Setup.Mode.Id}_song_index_{Controller.Setup.Number}";

    /// <summary>Seconds by which notes come after their place in the music.</summary>
    public double NoteDelay => GameConfig.DELAY_TIME_CUSTOM_DEFAULT + GameConfig.DELAY_TIME_PLAY_MUSIC + Latency + Controller.Setup.Stage.DataOffsetTime / 1000;

    static double Latency => SettingController.TimeNoteDelay(SettingController.CurrentAudioOutputDeviceSelected) / 1000.0;

    /// <summary>Takes over a delay that the player has changed, or that of another output.</summary>
    public void UpdateNoteDelay()
    {
        if (IsDone) Controller.Clock.SetDelay(NoteDelay, Latency);
    }

    protected virtual void LoadMusic() => Controller.musicController.LoadMusic(Controller.Setup);

    void OnMusicLoaded()
    {
        if (!hasNotes)
        {
            OnMusicError(); // nobody wins a song that can't be sung
            return;
        }
        IsDone = true;
        BoostSpeedState.Active &= ~Controller.Setup.Boosts; // those are used up
        Controller.Clock.Begin(Controller.Setup.Range(Controller.musicController.levelData, Controller.musicController.GetTotalTimePlay()), NoteDelay, Latency);
        StartRun();
    }

    void OnMusicError() => SceneFlow.DownloadSongFailPopup(Controller.Setup.Music, SceneFlow.Damaged, Controller.GoToHome);

    /// <summary>A song that was playing goes back a little and waits for the player.</summary>
    void OnAudioDeviceChanged()
    {
        var wasPlaying = Controller.Clock.ChangeDevice();
        UpdateNoteDelay();
        if (!wasPlaying) return;
        if (CommonPopup.ins.OrNone() is not { } popup)
        {
            Controller.startGame();
            return;
        }
        popup.Show("", "You have just changed audio device output, please wait a moment to continue", closeWhenTouchOut: false,
            new Choice("OK", () =>
            {
                popup.Hide();
                Controller.startGame();
            }));
    }
}
