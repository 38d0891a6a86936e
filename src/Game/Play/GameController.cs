using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Stages;

namespace Hitline.Game.Play;

/// <summary>
/// Runs one song. Passes touches on to the rules, which decide what happens, and passes the events of the run on to the pieces
/// that show, play and end it. <see cref="CurrentRun"/> is set from creation on.
/// </summary>
public partial class GameController : SceneController, IRunOwner
{
    /// <summary>The controller of the scene's run; null in scenes without one.</summary>
    public static GameController? THIS { get; private set; }

    /// <summary>Raised when a run has been prepared, before it starts.</summary>
    public static event Action<GameController>? RunCreated;

    public required MusicController musicController { get; init; }

    /// <summary>The camera that draws lanes and notes.</summary>
    public required Camera mainCamera { get; init; }

    /// <summary>The camera that draws the stage, which is a child of <see cref="background"/>.</summary>
    public required Camera mapCamera { get; init; }
    public required Node background { get; init; }

    /// <summary>The screen that lies over the run; null in scenes without one.</summary>
    public IRunScreen? gameUI { get; set; }

    public required RunPieces Pieces { get; init; }
    public Layout Layout => Pieces.Layout;
    public Feedback Feedback => Pieces.Feedback;
    /// <summary>The same as <see cref="Feedback"/>; null in modes without lanes.</summary>
    public LaneFeedback? LaneFeedback => Feedback as LaneFeedback;
    public Loader Loader => Pieces.Loader;
    public StageAnimations StageAnimations => Pieces.StageAnimations;
    public Ending Ending => Pieces.Ending;
    public Script Script => Pieces.Script;

    public MapData mapData { get; internal set; } = null!;
    public StageCamera StageCamera { get; internal set; } = null!;

    public RunSetup Setup { get; internal set; } = null!;
    public Run CurrentRun { get; internal set; } = null!;
    public RunClock Clock { get; internal set; } = null!;

    /// <summary>The singer's skills and the lucky stars.</summary>
    public PowerUps PowerUps { get; internal set; } = null!;

    /// <summary>Raised for every event of the run, in order. Listeners may query the run, but must not change it.</summary>
    public event Action<RunEvent>? RunEventRaised;

    /// <summary>Raised when a note of either side was touched.</summary>
    public event Action<BoxBase>? onTouchBox;

    /// <summary>Raised when the player missed a note or pressed without one. The argument is always null.</summary>
    public event Action<BoxBase?>? onMissOrWrongTapBox;

    /// <summary>Raised when health has changed, with its new value as a fraction of the maximum, 0 to 1.</summary>
    public event Action<float>? OnUpdateHealthBar;

    /// <summary>Raised when accuracy or score has changed.</summary>
    public event Action? OnUpdateAccuracy;

    /// <summary>Raised when a count-in begins: before the song, after a pause and after a revival.</summary>
    public event Action? CountInStarted;

    /// <summary>
    /// Raised each frame before the notes get the touches, with the song time that the frame reaches. Used by buttons that act at
    /// the exact moment of a touch, and by the lesson to stop the song at a note.
    /// </summary>
    public event Action<double>? ReadingTouches;

    /// <summary>Raised once the result is final and has been handed over.</summary>
    public event Action? Finished;

    /// <summary>Whether the run has ended, won or lost.</summary>
    public bool IsOver => gameState is GameState.GAME_OVER or GameState.PRE_GAME_OVER;

    protected override void OnCreate()
    {
        base.OnCreate();
        THIS = this;
        foreach (var piece in Pieces.All) piece.Attach(this);
        try
        {
            Loader.Prepare();
        }
        catch (Exception error)
        {
            AbortLoading(error);
            return;
        }
        if (Setup.HasLesson) Node.Add(new TutorialController());
        Listeners.Raise(ref RunCreated, this, this);
    }

    /// <summary>Returns to the song list with a message, so that a damaged song can't leave the player stuck.</summary>
    void AbortLoading(Exception error)
    {
        var choice = LevelController.ins.Choice;
        Log.Error($"The song {choice.Song.id} can't be played", error);
        THIS = null;
        foreach (var part in Node.Parent!.Children) part.Active = false; // all of them need a run
        ToastManager.Show("This song can't be played");
        SceneLoading.Instance.EndLoading();
        Scenes.Load(choice.Mode.List());
    }

    public static void Reset() => RunCreated = null;

    protected override void OnStart() => Loader.Start();

    public override void GoBack() => GoToHome();

    protected override void OnFrame()
    {
        var until = Clock.Read(GameTime.Delta);
        Listeners.Raise(ref ReadingTouches, until, this);
        foreach (var touch in Input.TouchEvents) Layout.HandleTouch(touch);
        if (isPlaying) LaneKeys.ReserveArrows();
        Clock.FinishFrame();
        mapData.Film?.Show(musicController.GetCurrentTimePlay());
        Feedback.UpdateNotes();
    }

    protected override void OnDestroy()
    {
        Layout.End();
        Loader.End();
        if (THIS == this) THIS = null;
    }

    public bool TakesOver(EventTriggerType question, Note note) => Script.TakesOver(question, note);

    public bool TryCollect(in LaneTouch touch)
    {
        if (!PowerUps.TryCatchStar(touch)) return false;
        LaneFeedback?.ShowStarCaught(touch.Side, touch.X);
        return true;
    }

    public void OnRunEvent(in RunEvent runEvent)
    {
        Feedback.Show(runEvent);
        Script.OnRunEvent(runEvent);
        PowerUps.OnRunEvent(runEvent);
        Clock.OnRunEvent(runEvent);
        switch (runEvent.Type)
        {
            case RunEventType.Hit:
                if (LaneFeedback?.BoxOf(runEvent.Note!) is { } box) Listeners.Raise(ref onTouchBox, box, this);
                if (runEvent.Side == Side.Player) Listeners.Raise(ref OnUpdateAccuracy, this);
                break;
            case RunEventType.Missed or RunEventType.WrongTap:
                Listeners.Raise(ref onMissOrWrongTapBox, null, this);
                Listeners.Raise(ref OnUpdateAccuracy, this);
                break;
            case RunEventType.Score:
                Listeners.Raise(ref OnUpdateAccuracy, this);
                break;
            case RunEventType.Health:
                Listeners.Raise(ref OnUpdateHealthBar, CurrentRun.Health.Current / CurrentRun.Health.Max, this);
                break;
            case RunEventType.Over:
                Ending.EndSong();
                break;
            case RunEventType.Died:
                Ending.PreGameOver();
                break;
        }
        Listeners.Raise(ref RunEventRaised, runEvent, this);
    }

    internal void RaiseFinished() => Listeners.Raise(ref Finished, this);
}
