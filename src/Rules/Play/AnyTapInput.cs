namespace Hitline.Rules.Play;

/// <summary>
/// Input for modes with a single singer: a press anywhere sings the player's next note, and the run advances to that
/// note if it is still ahead. Needs <see cref="RunRules.WaitsForSinger"/>, so that the run waits while a note is on
/// the hit line.
/// </summary>
public sealed class AnyTapInput : LaneInput
{
    /// <summary>Ignores where the finger is and how it moves: only pressing and lifting count.</summary>
    public override void Handle(in LaneTouch touch)
    {
        if (touch.Phase != LaneTouchPhase.Moved) base.Handle(touch with { CanPress = true });
    }

    protected override Note? NoteUnder(in LaneTouch touch)
    {
        while (!Run.IsOver && Next() is { } note) // a note on the way may end the run
        {
            Run.Advance(note.Start);
            if (note.State == NoteState.Coming) return note;
        }
        return null;
    }

    protected override void HandleStrayTap(in LaneTouch touch)
    {
    }

    /// <summary>Returns the player's next note, even one that hasn't appeared yet or that the run will leave out.</summary>
    Note? Next()
    {
        for (var i = 0; i < Run.Notes.Count; i++)
        {
            var note = Run.Notes[i];
            if (note.Side != Side.Player || note.IsTrap || note.Data.isSkip || note.Start >= Run.End) continue;
            if (note.State == NoteState.Coming || (note.State == NoteState.Unplayed && note.Start > Run.Now)) return note;
        }
        return null;
    }
}
