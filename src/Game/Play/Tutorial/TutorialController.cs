using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>
/// Teaches beginners to play. The song stops at each tap note until it is touched, and once for every explanation.
/// </summary>
public sealed class TutorialController : Component
{
    const float HandSize = 260;

    readonly List<Node> markers = [];
    /// <summary>Callbacks that keep each hint at its note.</summary>
    readonly List<Action> updates = [];
    /// <summary>Makes wrong presses harmless until the player has hit the first note.</summary>
    readonly Effect firstTries = new(Buff.NoWrongTaps);
    GameController game = null!;
    Node canvas = null!;
    Dialog? dialog;
    bool isOpponentNoteHintShown, isWrongTapHintShown;
    /// <summary>The first hold note. It is explained before it can be touched, as a touch would end the explanation.</summary>
    Note? longNote;
    /// <summary>Whether the song waits for a touch of the note, not just for its explanation to be closed.</summary>
    bool isNoteAwaited;

    protected override void OnCreate()
    {
        game = GameController.THIS!;
        canvas = Node.Canvas("tutorial", PanelOrders.Lesson, makesWay: false);
        game.CurrentRun.Rules.LessonHidesOpponent = true;
        game.CurrentRun.Apply(firstTries);
        game.ReadingTouches += StopAtNotes;
        game.onTouchBox += OnTouchBox;
        game.onMissOrWrongTapBox += OnMissOrWrongTap;
    }

    protected override void OnFrame()
    {
        if (game.IsOver) Continue();
        foreach (var update in updates) update(); // the player may have moved the hit line during a pause
    }

    // Stops the song exactly at the time of the hint, not at the end of the frame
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

    /// <summary>Song time at which to stop for a note; infinity if there is no need to stop.</summary>
    double HintTime(Note note)
    {
        var reach = GameConfig.OFFSET_BOX_TOUCHED / game.CurrentRun.Lanes.Speed;
        return note switch
        {
            { State: not NoteState.Coming } => double.PositiveInfinity,
            { Side: Side.Opponent } when isOpponentNoteHintShown || !game.CurrentRun.Shows(note) => double.PositiveInfinity,
            { Side: Side.Opponent } => note.Start - reach,
            { IsLong: true } when longNote is null => note.Start - reach,
            { IsLong: true } when note != longNote => double.PositiveInfinity,
            _ => note.Start,
        };
    }

    void ShowHint(Note note)
    {
        var run = game.CurrentRun;
        var at = PositionOf(note);
        if (note.Side == Side.Opponent)
        {
            isOpponentNoteHintShown = true;
            Explain(TutorialHints.OpponentNote, at.X);
            Mark(TutorialHints.Warning, () => new(at.X, HitLineY));
            return;
        }
        if (note.IsLong && longNote is null)
        {
            longNote = note;
            Explain(TutorialHints.LongNote, at.X);
            return;
        }
        isNoteAwaited = true;
        game.PauseTutorial(awaitsTouch: true);
        var hasCaption = run.Rules.LessonHidesOpponent;
        if (hasCaption)
        {
            markers.Add(Darken(at.X));
            var caption = Resources.Find<Node>(TutorialHints.Caption)!.Copy(canvas);
            markers.Add(caption);
            UpdateEveryFrame(() => TutorialHints.Settle(caption, at.X, HitLineY));
        }
        var hand = Mark(TutorialHints.Hand, () => PositionOf(note));
        var key = hand.Child("key")!;
        key.Child("letter")!.Get<Label>()!.Text = LaneKeys.All.NameOf(note.Lane);
        UpdateEveryFrame(() =>
        {
            key.Active = !game.Layout.ShowsKeys;
            // The hand points from the side that has room for it
            var isAbove = HitLineY < HandSize || (hasCaption && !TutorialHints.HasRoomAbove(HitLineY));
            hand.LocalScale = key.LocalScale = new(at.X > Screen.Width - HandSize ? -1 : 1, isAbove ? -1 : 1);
        });
    }

    void OnTouchBox(BoxBase box)
    {
        if (box.isOpponent) return;
        game.CurrentRun.Apply(firstTries, game.CurrentRun.Now);
        game.CurrentRun.Rules.LessonHidesOpponent = false;
        if (isNoteAwaited) Continue();
    }

    void OnMissOrWrongTap(BoxBase? box)
    {
        if (!game.isPlaying || isWrongTapHintShown) return;
        isWrongTapHintShown = true;
        Explain(TutorialHints.WrongTap, null);
        Mark(TutorialHints.Warning, () => new(Screen.Width / 2, HitLineY));
    }

    /// <summary>Stops the song until the dialog is closed or the explained note is touched.</summary>
    void Explain(string name, float? x)
    {
        dialog?.End();
        game.PauseTutorial(awaitsTouch: false);
        var shade = Darken(x);
        var box = Resources.Find<Node>(name)!.Copy(canvas);
        UpdateEveryFrame(() => TutorialHints.Settle(box, x, HitLineY));
        dialog = box.Get<Dialog>()!;
        // The player's fingers rest on these keys
        dialog.WasAnswered = () => !isNoteAwaited && LaneKeys.All.WasPressed;
        dialog.Load(onEnd: () =>
        {
            box.Destroy();
            shade.Destroy();
            dialog = null;
            if (!isNoteAwaited) Continue();
        });
    }

    Node Darken(float? exceptLane)
    {
        var shade = Resources.Find<Node>(TutorialHints.Shade)!.Copy(canvas);
        shade.Get<HintShade>()!.HighlightLane(exceptLane);
        return shade;
    }

    Node Mark(string name, Func<Vector2> getPosition)
    {
        var mark = Resources.Find<Node>(name)!.Copy(canvas);
        mark.MakeArea().Size = default;
        UpdateEveryFrame(() => mark.Position = getPosition());
        markers.Add(mark);
        return mark;
    }

    void UpdateEveryFrame(Action update)
    {
        update();
        updates.Add(update);
    }

    void Continue()
    {
        isNoteAwaited = false;
        dialog?.End();
        game.ResumeTutorial();
        foreach (var marker in markers) marker.Destroy();
        markers.Clear();
        updates.Clear();
    }

    Vector2 PositionOf(Note note) => game.mainCamera.WorldToScreen(
        game.Layout.PositionOf(note.Side, note.Lane, (float)game.CurrentRun.Lanes.Distance(note, game.CurrentRun.Now)));

    float HitLineY => game.mainCamera.WorldToScreen(new(0, game.Layout.HitLineY)).Y;
}
