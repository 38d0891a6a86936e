namespace Hitline.Rules.Play;

/// <summary>
/// One sight for all lanes. While it is pressed it takes each note that it covers when the note comes to the line; a note
/// that it comes to late, it takes late. A new press takes a note at once, as a finger on the lanes does, and costs nothing
/// where there is none.
/// </summary>
public sealed class Gun : Hands
{
    const int Nobody = int.MinValue;
    int finger = Nobody;

    /// <summary>Where the sight is across the lanes.</summary>
    public float SightX { get; private set; }

    public bool IsPressed => finger != Nobody;

    public override void Handle(in Touch touch)
    {
        if (!Aim(touch)) return;
        base.Handle(touch);
        if (IsPressed) TakeLate();
    }

    protected internal override void Rest(in Touch touch)
    {
        if (Aim(touch)) base.Rest(touch);
    }

    /// <summary>The sight follows the first finger, and a pointer that is up.</summary>
    bool Aim(in Touch touch)
    {
        if (IsPressed && touch.Finger != finger) return false;
        SightX = touch.X;
        finger = touch.Phase == TouchPhase.Up ? Nobody : touch.Finger;
        return true;
    }

    protected internal override void Meet(Note note)
    {
        if (IsPressed && !TakesItself(note) && IsUnderSight(note)) Shoot(note);
        else base.Meet(note);
    }

    protected override void TapBeside(in Touch touch)
    {
    }

    /// <summary>Nobody tells of a finger that leaves after a loss.</summary>
    protected internal override void LetGoAll()
    {
        finger = Nobody;
        base.LetGoAll();
    }

    void TakeLate()
    {
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i] is { State: NoteState.Coming, Crossed: true } note && IsUnderSight(note)) Shoot(note);
    }

    bool IsUnderSight(Note note) => note.Side == Side.Player && Judge.StaysOnLane(Across(note, SightX), 0);

    void Shoot(Note note) => Take(note, new(Run.Now, finger, TouchPhase.Moved, note.Side, SightX));
}
