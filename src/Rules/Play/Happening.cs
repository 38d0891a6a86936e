using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

public enum What
{
    /// <summary>A note starts on its way.</summary>
    Appeared,
    /// <summary>A note's head is on the hit line, touched or not.</summary>
    AtLine,
    /// <summary>A note was touched; the player's is judged.</summary>
    Hit,
    /// <summary>A long note was let go, or has passed whole.</summary>
    HoldEnded,
    Missed,
    /// <summary>The player touched a note that should have been let pass.</summary>
    Hurt,
    /// <summary>An event of the stage has changed health.</summary>
    Struck,
    /// <summary>A note has left the lane.</summary>
    Gone,
    /// <summary>A press beside the notes that counts as a miss.</summary>
    WrongTap,
    /// <summary>A press that costs nothing: no note is near, or wrong presses are free.</summary>
    FreeTap,
    Score,
    Health,
    /// <summary>A miss, a wrong press or an event has cost health; the opponent's notes don't tell of theirs.</summary>
    Damage,
    /// <summary>Health is gone; the run stands still.</summary>
    Died,
    /// <summary>The song has ended.</summary>
    Over,
}

/// <summary>What the run tells, in order of time.</summary>
/// <param name="Kind">Of a hit by the player.</param>
public readonly record struct Happening(What What, double Time, Side Side, int Lane, Note? Note = null, JudgementKind Kind = default);

/// <summary>Who conducts a run. Answers and reactions may change speed, health and score or stop the run, never its time.</summary>
public interface IRunOwner
{
    /// <summary>A scripted event takes the note's appearing, touch or miss upon itself.</summary>
    bool TakesOver(EventTriggerType question, Note note);

    /// <summary>A press that collects something else than notes.</summary>
    bool Catches(in LaneTouch touch);

    void Tell(in Happening happening);
}
