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

/// <summary>Loads what a run needs: stage and rules at once, the music in the background.</summary>
public class Loader : RunPiece
{
    bool hasNotes;

    /// <summary>Whether the music has been loaded.</summary>
    public bool IsDone { get; protected set; }

    /// <summary>Creates the stage and the run, before anything else in the scene uses them.</summary>
    public void Prepare()
    {
        var game = Controller;
        var setup = NewSetup();
        game.Layout.Begin();
        game.Setup = setup;
        SelectedCharacterResource.Instance.Enter(setup.Stage);
        // These choices hold for one run only
        if (setup.Stage.opPlayer.Chosen is not null) LevelController.ins.UseUp(SelectedCharacterResource.Instance.opponents);
        if (setup.Stage.HasOtherScenery) LevelController.ins.UseUp(BorrowedSongs.Stages);
        if (setup.BorrowedSong is not null) LevelController.ins.UseUp(BorrowedSongs.Music);
        game.mapData = StageBuilder.Build(setup.Stage);
        if (setup.Choice.isSwapCharacter) game.mapData.SwapCharacter();
        game.mapData.Node.SetParent(game.background, keepWorldTransform: false);
        game.StageCamera = game.background.Add(new StageCamera
        {
            mainCamera = game.mainCamera, mapCamera = game.mapCamera, mapData = game.mapData,
        });

        var level = setup.LoadLevel();
        hasNotes = level.boxes.Count > 0;
        Prepare(level);
        game.CurrentRun = setup.NewRun(level, game, game.Layout.FieldOf);
        game.CurrentRun.Rules.HasSeparateLanes = game.Layout.Sides.Count > 1;
        game.PowerUps = new(setup, game.CurrentRun, level);
        game.Clock = new(game.CurrentRun, game.musicController);
        game.musicController.Init(setup.Music, level, game.CurrentRun);
        MelodyPlayer.AddTo(game, level);
        AddTick(game.mapData);
        game.Feedback.Begin();
        game.Script.Begin();
    }

    protected virtual RunSetup NewSetup() => RunSetup.Of(LevelController.ins.Choice);

    /// <summary>Called when the stage has been built, before the run is created.</summary>
    protected virtual void Prepare(LevelData level)
    {
    }

    /// <summary>Makes a stage move to the beat of the song.</summary>
    public void AddTick(MapData stage) => Controller.musicController.AddRange(stage.BeatListeners);

    public void RemoveTick(MapData stage)
    {
        foreach (var listener in stage.BeatListeners) Controller.musicController.Remove(listener);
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
        var opening = Controller.mapData.listStartAnimation;
        if (!Controller.Setup.HasDialogue) opening = StageAnimations.WithoutStory(opening);
        Controller.StageAnimations.Play(opening, Controller.Setup.Stage.backgroundMusicStart, StartRun);
        // A cutscene needs the whole stage in view
        if (StartsZoomedIn && !Controller.StageAnimations.IsPlaying) Controller.StageCamera.StartZoomedIn();
        PlayerDataStore.SongPlayCount.Value++;
        AnalyticsEvents.OnProgressionStart(ProgressionName);
    }

    public void End()
    {
        SoundSystem.Main.OutputChanged -= OnAudioDeviceChanged;
        Controller.musicController.musicPlayer.Dispose();
    }

    /// <summary>Whether to begin with a close-up. Not if a button starts the song, or with a single large singer.</summary>
    protected virtual bool StartsZoomedIn => Controller.Setup.Kind.Soloist is null;

    /// <summary>Called twice, when the music is loaded and when the opening is over; the later call starts the run.</summary>
    protected virtual void StartRun() => Controller.startGame();

    /// <summary>The name under which analytics report the start and end of the song.</summary>
    public string ProgressionName => $"{Controller.Setup.Mode.Id}_song_index_{Controller.Setup.SongIndex}";

    /// <summary>Seconds by which notes come later than their time in the music.</summary>
    public double NoteDelay => GameConfig.DELAY_TIME_CUSTOM_DEFAULT + GameConfig.DELAY_TIME_PLAY_MUSIC
        + Latency + Controller.Setup.Stage.DataOffsetTime / 1000;

    static double Latency => SettingController.TimeNoteDelay(SettingController.CurrentAudioOutputDeviceSelected) / 1000.0;

    /// <summary>Applies the note delay after the player has changed it or the audio output has changed.</summary>
    public void UpdateNoteDelay()
    {
        if (IsDone) Controller.Clock.SetDelay(NoteDelay, Latency);
    }

    protected virtual void LoadMusic() => Controller.musicController.LoadMusic(Controller.Setup);

    void OnMusicLoaded()
    {
        if (!hasNotes)
        {
            OnMusicError(); // a song without notes can't be won
            return;
        }
        IsDone = true;
        BoostSpeedState.Active &= ~Controller.Setup.Boosts; // boosts are used up by the run
        var music = Controller.musicController;
        var range = Controller.Setup.Range(music.levelData, music.GetTotalTimePlay());
        Controller.Clock.Begin(range, NoteDelay, Latency);
        StartRun();
    }

    void OnMusicError() => SceneFlow.DownloadSongFailPopup(Controller.Setup.Music, SceneFlow.SongDamaged, Controller.GoToHome);

    /// <summary>Rewinds a playing song a little and waits for the player, as the sound has moved to another device.</summary>
    void OnAudioDeviceChanged()
    {
        var wasPlaying = Controller.Clock.ChangeDevice();
        UpdateNoteDelay();
        if (!wasPlaying) return;
        if (CommonPopup.ins.OrNull() is not { } popup)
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
