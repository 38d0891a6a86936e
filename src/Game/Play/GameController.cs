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
/// Conducts the run of one song. The rules decide what happens; this passes on the touches, and what the run tells goes
/// to the pieces that show, sound and end it. <see cref="CurrentRun"/> is there from the creation on.
/// </summary>
public partial class GameController : SceneController, IRunOwner
{
    /// <summary>The controller of the scene's run; none elsewhere.</summary>
    public static GameController? THIS { get; private set; }

    /// <summary>A run has been brought in; it has not started yet.</summary>
    public static event Action<GameController>? Entered;

    public required MusicController musicController { get; init; }

    /// <summary>Draws lanes and notes.</summary>
    public required Camera mainCamera { get; init; }

    /// <summary>Draws the stage, which hangs under <see cref="background"/>.</summary>
    public required Camera mapCamera { get; init; }
    public required Node background { get; init; }

    /// <summary>What lies over the run; none in scenes that have nothing of the kind.</summary>
    public IRunScreen? gameUI { get; set; }

    public required RunPieces Pieces { get; init; }
    public Layout Layout => Pieces.Layout;
    public Feedback Feedback => Pieces.Feedback;
    public Loader Loader => Pieces.Loader;
    public StageAnimations StageAnimations => Pieces.StageAnimations;
    public Ending Ending => Pieces.Ending;
    public Script Script => Pieces.Script;

    public MapData mapData { get; internal set; } = null!;
    public StageCamera StageCamera { get; internal set; } = null!;

    public RunSetup Setup { get; internal set; } = null!;
    public Run CurrentRun { get; internal set; } = null!;
    public RunClock Clock { get; internal set; } = null!;

    /// <summary>Skills and lucky stars.</summary>
    public RunHelp Help { get; internal set; } = null!;

    /// <summary>Everything that the run tells, as it comes; listeners may ask the run, but not change it.</summary>
    public event Action<Happening>? Happened;

    /// <summary>A note was touched, by either side.</summary>
    public event Action<BoxBase>? onTouchBox;

    /// <summary>The player missed a note or pressed beside them; comes without a note.</summary>
    public event Action<BoxBase?>? onMissOrWrongTapBox;

    /// <summary>Health has changed; its share of the most, 0 to 1.</summary>
    public event Action<float>? OnUpdateHealthBar;

    /// <summary>Accuracy or score has changed.</summary>
    public event Action? OnUpdateAccuracy;

    /// <summary>A count-in begins: before the song, after a pause and after a revival.</summary>
    public event Action? CountInBegins;

    /// <summary>Touches up to this song time are read now; for whoever plays in place of the player.</summary>
    public event Action<double>? ReadsTouches;

    /// <summary>The result stands and has been handed over.</summary>
    public event Action? Finished;

    /// <summary>The run has ended or is being left.</summary>
    public bool IsOver => gameState is GameState.GAME_OVER or GameState.PRE_GAME_OVER;

    protected override void OnCreate()
    {
        base.OnCreate();
        THIS = this;
        foreach (var piece in Pieces.All) piece.Join(this);
        try
        {
            Loader.Prepare();
        }
        catch (Exception error)
        {
            Refuse(error);
            return;
        }
        if (Setup.HasLesson) Node.Add(new TutorialController());
        Listeners.Tell(ref Entered, this, this);
    }

    /// <summary>Whatever a song's files hold, it comes to a run or leads back to the list.</summary>
    void Refuse(Exception error)
    {
        var choice = LevelController.ins.Choice;
        Log.Error($"The song {choice.Song.id} can't be played", error);
        THIS = null;
        foreach (var part in Node.Parent!.Children) part.Active = false; // none of them can live without a run
        ToastManager.Say("This song can't be played");
        SceneLoading.Instance.EndLoading();
        Scenes.Load(choice.Mode.List());
    }

    public static void Reset() => Entered = null;

    protected override void OnStart() => Loader.Start();

    protected override void GoBack() => GoToHome();

    protected override void OnFrame()
    {
        var until = Clock.Read(GameTime.Delta);
        Listeners.Tell(ref ReadsTouches, until, this);
        foreach (var touch in Controls.Moments) Layout.Read(touch);
        if (isPlaying) LaneKeys.KeepArrows();
        Clock.Finish();
        mapData.Film?.Show(musicController.GetCurrentTimePlay());
        Feedback.Place();
    }

    protected override void OnDestroy()
    {
        Layout.End();
        Loader.End();
        if (THIS == this) THIS = null;
    }

    public bool TakesOver(EventTriggerType question, Note note) => Script.TakesOver(question, note);

    public bool Catches(in LaneTouch touch)
    {
        if (!Help.Catches(touch)) return false;
        Feedback.Catch(touch.Side, touch.X);
        return true;
    }

    public void Tell(in Happening happening)
    {
        Feedback.Show(happening);
        Script.Hear(happening);
        Help.Hear(happening);
        Clock.Hear(happening);
        switch (happening.What)
        {
            case What.Hit:
                if (Feedback.BoxOf(happening.Note!) is { } box) Listeners.Tell(ref onTouchBox, box, this);
                if (happening.Side == Side.Player) Listeners.Tell(ref OnUpdateAccuracy, this);
                break;
            case What.Missed or What.WrongTap:
                Listeners.Tell(ref onMissOrWrongTapBox, null, this);
                Listeners.Tell(ref OnUpdateAccuracy, this);
                break;
            case What.Score:
                Listeners.Tell(ref OnUpdateAccuracy, this);
                break;
            case What.Health:
                Listeners.Tell(ref OnUpdateHealthBar, CurrentRun.Health.Current / CurrentRun.Health.Max, this);
                break;
            case What.Over:
                Ending.EndSong();
                break;
            case What.Died:
                Ending.PreGameOver();
                break;
        }
        Listeners.Tell(ref Happened, happening, this);
    }

    internal void TellFinished() => Listeners.Tell(ref Finished, this);
}
