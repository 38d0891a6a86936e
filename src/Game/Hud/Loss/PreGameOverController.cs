using System.Collections;
using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

public enum GameOverReason { NONE = 0, MISS_NOTE = 1, WRONG_NOTE = 2, OP_DAMAGE = 3, HURT_NOTE = 4 }

/// <summary>Shows in slow motion what cost the last health: the missed note, the wrong lane or the note that hurt.</summary>
public class PreGameOverController : Component
{
    const int Blinks = 5;
    const float BlinkTime = 0.15f, BlinkSize = 1.3f, GrowTime = 0.2f, GrownSize = 3, MissedNoteDepth = 1.5f;
    const float SlowMotion = 0.5f, NoteHeight = 0.8f;

    SlowingMusic slowingMusic = null!;
    bool hasHealth = true;

    public static PreGameOverController? Instance { get; private set; }

    public required GameController controller { get; init; }
    public required GameUI ui { get; init; }

    /// <summary>The latest cause of damage.</summary>
    public GameOverReason gameOverReason;
    public BoxBase? missNoteTarget, touchNoteTarget;
    public int wrongTouchedLane;

    /// <summary>Why the run is lost, in English, with a placeholder for the number of missed notes.</summary>
    public string Cause => gameOverReason switch
    {
        GameOverReason.MISS_NOTE when controller.CurrentRun.Tally.MissedInARow > 1 =>
            "Your health ran out: {0} notes missed in a row",
        GameOverReason.MISS_NOTE => "Your health ran out: a missed note",
        GameOverReason.WRONG_NOTE => "Your health ran out: a wrong press",
        // A stage can cap the notes that hurt
        GameOverReason.HURT_NOTE when controller.CurrentRun.Health.Current > 0 => "Too many notes that hurt",
        GameOverReason.HURT_NOTE => "Your health ran out: a note that hurts",
        GameOverReason.OP_DAMAGE => "Your health ran out: your opponent’s notes",
        _ => "Your health ran out",
    };

    /// <summary>Plays the sequence that fits the cause of the loss, then calls <paramref name="onFinish"/>.</summary>
    public void PreGameOver(Action? onFinish)
    {
        slowingMusic.SlowDown(controller.musicController.musicPlayer.GetAudioSource());
        Run(gameOverReason switch
        {
            // The pooled object may show another note by now
            GameOverReason.MISS_NOTE when missNoteTarget is { IsActive: true, Note.State: NoteState.Missed } note =>
                PlayMissNoteSequence(note, onFinish),
            GameOverReason.HURT_NOTE when touchNoteTarget is { IsActive: true } note =>
                PlayHurtNoteSequence(note, onFinish),
            GameOverReason.WRONG_NOTE => PlayWrongNoteSequence(onFinish),
            _ => PlayDefaultSequence(onFinish),
        });
    }

    protected override void OnCreate()
    {
        Instance = this;
        slowingMusic = Node.Add<SlowingMusic>();
        controller.RunEventRaised += RememberCause;
    }

    protected override void OnDestroy()
    {
        controller.RunEventRaised -= RememberCause;
        if (Instance == this) Instance = null;
    }

    protected IEnumerator PlayMissNoteSequence(BoxBase note, Action? onFinish)
    {
        GameTime.Scale = SlowMotion;
        var copy = CopyOf(note);
        var at = controller.Layout.PositionOf(note.Note.Side, note.lane, 0);
        if (!note.isNoteDownToUp) at.Y = Math.Max(at.Y - MissedNoteDepth, LowestInSight);
        copy.Get<BoxBase>()!.LightAsIfAt(at.Y); // rising notes are missed above the stage, where they are drawn small and dark
        Tweens.Move(copy, at, GrowTime);
        yield return Wait.For(GrowTime);
        yield return BlinkAway(copy);
        yield return Finish(onFinish);
    }

    protected IEnumerator PlayWrongNoteSequence(Action? onFinish)
    {
        GameTime.Scale = SlowMotion;
        var at = controller.Layout.PositionOf(Side.Player, wrongTouchedLane, 0);
        var note = new Node("wrong note", controller.Node) { LocalPosition = at };
        var look = NoteSkin.Chosen(controller.Setup.Stage).Lanes[wrongTouchedLane];
        note.Add(new SpriteView { Sprite = look.Head, Color = look.Tint, Order = DrawOrders.Fatal });
        yield return BlinkAway(note);
        yield return Finish(onFinish);
    }

    protected IEnumerator PlayHurtNoteSequence(BoxBase note, Action? onFinish)
    {
        GameTime.Scale = SlowMotion;
        yield return BlinkAway(CopyOf(note));
        yield return Finish(onFinish);
    }

    protected IEnumerator PlayDefaultSequence(Action? onFinish)
    {
        GameTime.Scale = SlowMotion;
        CueMiss();
        yield return Wait.For(1);
        GameTime.Scale = 1;
        ui.healthBar.UpdateBar();
        slowingMusic.FadeOut(0.5f);
        yield return Wait.For(0.5f);
        onFinish?.Invoke();
    }

    IEnumerator Finish(Action? onFinish)
    {
        CueMiss();
        ui.healthBar.UpdateBar();
        GameTime.Scale = 1;
        slowingMusic.FadeOut(1);
        yield return Wait.For(1);
        onFinish?.Invoke();
    }

    IEnumerator BlinkAway(Node note)
    {
        CueMiss();
        var size = note.LocalScale;
        Tweens.Scale(note, size * BlinkSize, BlinkTime).Loop(2 * Blinks, backAndForth: true);
        yield return Wait.For(2 * Blinks * BlinkTime);
        Tweens.Scale(note, size * GrownSize, GrowTime);
        yield return Wait.For(GrowTime);
        note.Destroy();
    }

    void CueMiss()
    {
        AudioManager2.Instance.PlaySFX("missnote1", volume: 0.1f);
        ui.Player?.GiveUp();
        ui.Player?.ShowMissTint();
    }

    /// <summary>The lowest position at which a note is still visible. A low hit line leaves little room below it.</summary>
    float LowestInSight => controller.mainCamera.ScreenToWorld(Vector2.Zero).Y + NoteHeight;

    Node CopyOf(BoxBase note)
    {
        var copy = note.Node.Copy(controller.Node);
        var box = copy.Get<BoxBase>()!;
        box.Order = DrawOrders.Fatal;
        box.ShowsHead = !box.IsLongNote || gameOverReason == GameOverReason.MISS_NOTE;
        return copy;
    }

    void RememberCause(RunEvent runEvent)
    {
        if (runEvent.Type is RunEventType.Health or RunEventType.Damage) return; // the event that has caused it follows
        var had = hasHealth;
        hasHealth = controller.CurrentRun.Health.Current > 0;
        if (runEvent.Side != Side.Player)
        {
            if (runEvent.Type == RunEventType.Hit && had && !hasHealth) gameOverReason = GameOverReason.OP_DAMAGE;
            return;
        }
        switch (runEvent.Type)
        {
            case RunEventType.Missed:
                gameOverReason = GameOverReason.MISS_NOTE;
                missNoteTarget = controller.LaneFeedback?.BoxOf(runEvent.Note!);
                break;
            case RunEventType.TrapHit:
                gameOverReason = GameOverReason.HURT_NOTE;
                touchNoteTarget = controller.LaneFeedback?.BoxOf(runEvent.Note!);
                break;
            case RunEventType.StageChangedHealth:
                gameOverReason = GameOverReason.NONE;
                break;
            case RunEventType.WrongTap:
                gameOverReason = GameOverReason.WRONG_NOTE;
                wrongTouchedLane = runEvent.Lane;
                break;
        }
    }
}
