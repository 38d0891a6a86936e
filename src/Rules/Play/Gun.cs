namespace Hitline.Rules.Play;

/// <summary>
/// One sight for all lanes. While it is pressed it takes each note that it covers when the note comes to the line. One that it
/// comes to late, it takes when it stops there, unless it has tried another place in vain since: who sweeps or jumps blindly
/// over the lanes wins no song. A new press is one on the lanes, and may be a wrong one.
/// </summary>
public sealed class Gun : Hands
{
    const int Nobody = int.MinValue;

    /// <summary>A sight that strays no further than this in so many seconds has stopped.</summary>
    const float Stray = 0.05f;
    const double Pause = 0.02;

    /// <summary>Who rests somewhere for longer isn't trying places.</summary>
    const double Trial = 2;

    /// <summary>In motion it has to meet a note in its middle.</summary>
    const float ReachInMotion = 0.5f;

    readonly Action stop;
    int finger = Nobody;
    bool hasStopped = true;
    float place;
    double cameAt, leftInVain;
    Note? taken;

    public Gun() => stop = Stop;

    /// <summary>Where the sight is across the lanes.</summary>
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

    /// <summary>The sight follows the first finger, and a pointer that is up.</summary>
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
        if (isAimedAt) taken = note; // also when it takes itself
        if (isAimedAt && !TakesItself(note)) Shoot(note);
        else base.Meet(note);
    }

    /// <summary>Nobody tells of a finger that leaves after a loss.</summary>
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
