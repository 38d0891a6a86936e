namespace Hitline.Rules.Play;

/// <summary>
/// A press anywhere sings the player's next note, however far away that still is: the song leaps to it. Whoever gives a
/// run these hands lets it wait while a note is on the line.
/// </summary>
public sealed class AnyTap : Hands
{
    /// <summary>The finger that holds a note may wander.</summary>
    public override void Handle(in LaneTouch touch)
    {
        if (touch.Phase != LaneTouchPhase.Moved) base.Handle(touch with { Presses = true });
    }

    protected override Note? NoteUnder(in LaneTouch touch)
    {
        while (!Run.IsOver && Next() is { } note) // it may end on the way there
        {
            Run.Advance(note.Start);
            if (note.State == NoteState.Coming) return note;
        }
        return null;
    }

    protected override void TapBeside(in LaneTouch touch)
    {
    }

    /// <summary>The player's next note, also one that hasn't appeared yet; it may turn out to be left out of the run.</summary>
    Note? Next()
    {
        for (var i = 0; i < Run.Notes.Count; i++)
        {
            var note = Run.Notes[i];
            if (note.Side != Side.Player || note.Hurts || note.Data.isSkip || note.Start >= Run.End) continue;
            if (note.State == NoteState.Coming || (note.State == NoteState.Unplayed && note.Start > Run.Now)) return note;
        }
        return null;
    }
}
