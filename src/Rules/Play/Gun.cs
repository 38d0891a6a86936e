namespace Hitline.Rules.Play;

/// <summary>
/// Hands for the shooting mode: one sight covers all lanes. While pressed, the sight hits each note that it covers
/// when the note reaches the hit line. A note that has already crossed the line is hit when the sight stops on it,
/// unless the sight has left another place without a hit since then; otherwise sweeping blindly over the lanes would
/// win any song. A new press counts as a press on the lanes, and can be a wrong one.
/// </summary>
public sealed class Gun : Hands
{
    const int Nobody = int.MinValue;

    /// <summary>The sight has stopped if it moves no further than this distance within this time in seconds.</summary>
    const float Stray = 0.05f;
    const double Pause = 0.02;

    /// <summary>Seconds after which leaving a place without a hit no longer counts as a blind try.</summary>
    const double Trial = 2;

    /// <summary>How far from a note's centre a moving sight still covers the note.</summary>
    const float ReachInMotion = 0.5f;

    readonly Action stop;
    int finger = Nobody;
    bool hasStopped = true;
    float place;
    double cameAt, leftInVain;
    Note? taken;

    public Gun() => stop = Stop;

    /// <summary>Horizontal position of the sight, in the units of <see cref="Field.LaneX"/>.</summary>
    public float SightX { get; private set; }

    public bool IsPressed => finger != Nobody;

    protected override float Reach => Judge.SightReach(Lanes.Speed);

    public override void Handle(in LaneTouch touch)
    {
        if (!Aim(touch)) return;
        if (touch.Phase == LaneTouchPhase.Down) (place, cameAt, hasStopped, taken) = (SightX, Run.Now, true, null);
        base.Handle(touch);
        if (IsPressed && Math.Abs(SightX - place) > Stray) Move();
    }

    protected internal override void Rest(in LaneTouch touch)
    {
        if (Aim(touch)) base.Rest(touch);
    }

    /// <summary>Moves the sight with the finger that presses, or with a hovering pointer. False for other fingers.</summary>
    bool Aim(in LaneTouch touch)
    {
        if (IsPressed && touch.Finger != finger) return false;
        SightX = touch.X;
        finger = touch.Phase == LaneTouchPhase.Up ? Nobody : touch.Finger;
        return true;
    }

    void Move()
    {
        var hasTakenThere = taken is not null && Across(taken, place) <= Reach;
        if (hasStopped && !hasTakenThere && Run.Now < cameAt + Trial) (leftInVain, taken) = (Run.Now, null);
        (place, cameAt, hasStopped) = (SightX, Run.Now, false);
        Run.At(cameAt + Pause, stop);
    }

    void Stop()
    {
        if (!IsPressed || Run.Now < cameAt + Pause) return;
        hasStopped = true;
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i] is { State: NoteState.Coming, Crossed: true } note && note.Start >= leftInVain && IsUnderSight(note)) Shoot(note);
    }

    protected internal override void Meet(Note note)
    {
        var isAimedAt = IsPressed && IsUnderSight(note);
        if (isAimedAt) taken = note; // also when the note is hit automatically
        if (isAimedAt && !TakesItself(note)) Shoot(note);
        else base.Meet(note);
    }

    /// <summary>Also releases the sight, because the run isn't told when a finger is lifted after a loss.</summary>
    protected internal override void LetGoAll()
    {
        (finger, leftInVain) = (Nobody, 0);
        base.LetGoAll();
    }

    bool IsUnderSight(Note note) => note.Side == Side.Player && Across(note, SightX) <= (hasStopped ? Reach : ReachInMotion);

    void Shoot(Note note) => Take(note, new(Run.Now, finger, LaneTouchPhase.Moved, note.Side, SightX));

    protected override void Take(Note note, in LaneTouch touch)
    {
        taken = note;
        base.Take(note, touch);
    }
}
