namespace Hitline.Rules.Play;

/// <summary>
/// Input for the shooting mode: one sight covers all lanes. While pressed, the sight hits each note that it covers
/// when the note reaches the hit line. A note that has already crossed the line is hit when the sight stops on it,
/// unless the sight has left another position without a hit since then; otherwise sweeping blindly over the lanes would
/// win any song. A new press counts as a press on the lanes, and can be a wrong one.
/// </summary>
public sealed class GunInput : LaneInput
{
    const int NoFinger = int.MinValue;

    /// <summary>The sight has stopped if it moves no further than this distance within this time in seconds.</summary>
    const float StopDistance = 0.05f;
    const double Pause = 0.02;

    /// <summary>Seconds after which leaving a position without a hit no longer counts as a blind try.</summary>
    const double MaxSearchSeconds = 2;

    /// <summary>How far from a note's centre a moving sight still covers the note.</summary>
    const float ReachInMotion = 0.5f;

    readonly Action stop;
    int finger = NoFinger;
    bool hasStopped = true;
    float restX;
    double movedAt, lastFailedTry;
    Note? lastHit;

    public GunInput() => stop = Stop;

    /// <summary>Horizontal position of the sight, in the units of <see cref="Field.LaneX"/>.</summary>
    public float SightX { get; private set; }

    public bool IsPressed => finger != NoFinger;

    protected override float Reach => Judge.SightReach(Lanes.Speed);

    public override void Handle(in LaneTouch touch)
    {
        if (!Aim(touch)) return;
        if (touch.Phase == LaneTouchPhase.Down)
        {
            restX = SightX;
            movedAt = Run.Now;
            hasStopped = true;
            lastHit = null;
        }
        base.Handle(touch);
        if (IsPressed && Math.Abs(SightX - restX) > StopDistance) Move();
    }

    protected internal override void HandlePaused(in LaneTouch touch)
    {
        if (Aim(touch)) base.HandlePaused(touch);
    }

    /// <summary>Moves the sight with the finger that presses, or with a hovering pointer. False for other fingers.</summary>
    bool Aim(in LaneTouch touch)
    {
        if (IsPressed && touch.Finger != finger) return false;
        SightX = touch.X;
        finger = touch.Phase == LaneTouchPhase.Up ? NoFinger : touch.Finger;
        return true;
    }

    void Move()
    {
        var hasTakenThere = lastHit is not null && OffsetX(lastHit, restX) <= Reach;
        if (hasStopped && !hasTakenThere && Run.Now < movedAt + MaxSearchSeconds)
        {
            lastFailedTry = Run.Now;
            lastHit = null;
        }
        restX = SightX;
        movedAt = Run.Now;
        hasStopped = false;
        Run.Schedule(movedAt + Pause, stop);
    }

    void Stop()
    {
        if (!IsPressed || Run.Now < movedAt + Pause) return;
        hasStopped = true;
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            if (note.State != NoteState.Coming || !note.HasReachedLine) continue;
            if (note.Start >= lastFailedTry && IsUnderSight(note)) Shoot(note);
        }
    }

    protected internal override void OnNoteAtLine(Note note)
    {
        var isAimedAt = IsPressed && IsUnderSight(note);
        if (isAimedAt) lastHit = note; // also when the note is hit automatically
        if (isAimedAt && !IsAutoHit(note)) Shoot(note);
        else base.OnNoteAtLine(note);
    }

    /// <summary>Also releases the sight, because the run isn't told when a finger is lifted after a loss.</summary>
    protected internal override void ReleaseAll()
    {
        finger = NoFinger;
        lastFailedTry = 0;
        base.ReleaseAll();
    }

    bool IsUnderSight(Note note) => note.Side == Side.Player && OffsetX(note, SightX) <= (hasStopped ? Reach : ReachInMotion);

    void Shoot(Note note) => Take(note, new(Run.Now, finger, LaneTouchPhase.Moved, note.Side, SightX));

    protected override void Take(Note note, in LaneTouch touch)
    {
        lastHit = note;
        base.Take(note, touch);
    }
}
