using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>
/// Teaches a newcomer to play. The song stops at each single note until it is touched, and once for everything that
/// needs an explanation.
/// </summary>
public sealed class TutorialController : Component
{
    const int Order = 15;
    const float HandSize = 260;

    readonly List<Node> markers = [];
    GameController game = null!;
    Node canvas = null!;
    Dialog? dialog;
    bool isOpponentNoteHintShown, isLongNoteHintShown, isWrongTapHintShown;

    protected override void OnCreate()
    {
        game = GameController.THIS!;
        canvas = Node.Canvas("tutorial", Order);
        game.CurrentRun.Rules.LessonHidesOpponent = true;
        game.ReadsTouches += StopAtNotes;
        game.onTouchBox += OnTouchBox;
        game.onMissOrWrongTapBox += OnMissOrWrongTap;
    }

    protected override void OnFrame()
    {
        if (!game.IsOver) return;
        dialog?.End();
        GoOn();
    }

    // The song stops at the moment of the hint, not at the end of the frame
    void StopAtNotes(double until)
    {
        var run = game.CurrentRun;
        var moment = double.PositiveInfinity;
        for (var i = 0; i < run.Lanes.InPlay.Count; i++) moment = Math.Min(moment, HintTime(run.Lanes.InPlay[i]));
        if (!game.isPlaying || moment > until) return;
        run.Advance(moment);
        for (var i = 0; i < run.Lanes.InPlay.Count && !game.IsOver; i++)
            if (HintTime(run.Lanes.InPlay[i]) <= run.Now) ShowHint(run.Lanes.InPlay[i]);
    }

    /// <summary>When to stop for a note; never for most.</summary>
    double HintTime(Note note)
    {
        var reach = GameConfig.OFFSET_BOX_TOUCHED / game.CurrentRun.Lanes.Speed;
        return note switch
        {
            { State: not NoteState.Coming } => double.PositiveInfinity,
            { Side: Side.Opponent } => isOpponentNoteHintShown || !game.CurrentRun.Shows(note) ? double.PositiveInfinity : note.Start - reach,
            { IsLong: true } => isLongNoteHintShown ? double.PositiveInfinity : note.Start,
            _ => note.Start + reach / 2,
        };
    }

    void ShowHint(Note note)
    {
        var run = game.CurrentRun;
        var at = game.mainCamera.WorldToScreen(game.Layout.PlaceOf(note.Side, note.Lane, (float)run.Lanes.Distance(note, run.Now)));
        if (note.Side == Side.Opponent)
        {
            isOpponentNoteHintShown = true;
            Explain(TutorialHints.OpponentNote, at.X);
            Mark(TutorialHints.Warning, new(at.X, LineY));
            return;
        }
        if (note.IsLong)
        {
            isLongNoteHintShown = true;
            Explain(TutorialHints.LongNote, at.X);
        }
        game.PauseTutorial();
        if (run.Rules.LessonHidesOpponent) markers.Add(Resources.Find<Node>(TutorialHints.Caption)!.Copy(canvas));
        var hand = Mark(TutorialHints.Hand, at);
        var key = hand.Child("key")!;
        key.Child("letter")!.Get<Label>()!.Text = LaneKeys.Letters[note.Lane];
        // The hand comes from where there is room for it
        hand.LocalScale = key.LocalScale = new(at.X > Screen.Width - HandSize ? -1 : 1, at.Y < HandSize ? -1 : 1);
    }

    void OnTouchBox(BoxBase box)
    {
        if (game.gameState != GameState.PAUSE_TUTORIAL) return;
        game.CurrentRun.Rules.LessonHidesOpponent = false;
        GoOn();
    }

    void OnMissOrWrongTap(BoxBase? box)
    {
        if (!game.isPlaying || isWrongTapHintShown) return;
        isWrongTapHintShown = true;
        Explain(TutorialHints.WrongTap, null);
        Mark(TutorialHints.Warning, new(Screen.Width / 2, LineY));
    }

    /// <summary>Stops the song until the box is closed, or the note touched.</summary>
    void Explain(string name, float? x)
    {
        dialog?.End();
        game.PauseTutorial();
        var shade = Resources.Find<Node>(TutorialHints.Shade)!.Copy(canvas);
        shade.Get<HintShade>()!.LeaveOut(x);
        markers.Add(shade);
        var box = Resources.Find<Node>(name)!.Copy(canvas);
        if (x is { } lane) TutorialHints.PointAt(box, lane);
        dialog = box.Get<Dialog>()!;
        dialog.Load(onEnd: () =>
        {
            box.Destroy();
            dialog = null;
            GoOn();
        });
    }

    Node Mark(string name, Vector2 place)
    {
        var mark = Resources.Find<Node>(name)!.Copy(canvas);
        mark.MakeArea().Size = default;
        mark.Position = place;
        markers.Add(mark);
        return mark;
    }

    void GoOn()
    {
        game.ResumeTutorial();
        foreach (var marker in markers) marker.Destroy();
        markers.Clear();
    }

    float LineY => game.mainCamera.WorldToScreen(new(0, game.Layout.LineY)).Y;
}
