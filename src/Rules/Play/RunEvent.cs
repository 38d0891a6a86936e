using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

public enum RunEventType
{
    /// <summary>A note has appeared on its lane.</summary>
    Appeared,
    /// <summary>A note's head has reached the hit line, whether or not the note was touched.</summary>
    AtLine,
    /// <summary>A note was hit, by the player or the opponent.</summary>
    Hit,
    /// <summary>A long note was released, or held to its end.</summary>
    HoldEnded,
    Missed,
    /// <summary>The player touched a note that must be avoided.</summary>
    TrapHit,
    /// <summary>A stage event has changed the player's health.</summary>
    StageChangedHealth,
    /// <summary>A note has left the lane.</summary>
    LeftLane,
    /// <summary>A press that hit no note and counts as a miss.</summary>
    WrongTap,
    /// <summary>A press that hit no note and costs nothing, because no note is near or wrong presses are free.</summary>
    FreeTap,
    Score,
    Health,
    /// <summary>A miss, a wrong press or an event has cost health. Damage by the opponent's notes isn't reported.</summary>
    Damage,
    /// <summary>The run is lost, and stands still.</summary>
    Died,
    /// <summary>The song has ended.</summary>
    Over,
}

/// <summary>An event in the run, reported in order of time.</summary>
/// <param name="Judgement">Judgement of the note that the player has hit.</param>
public readonly record struct RunEvent(
    RunEventType Type, double Time, Side Side, int Lane, Note? Note = null, JudgementKind Judgement = default);

/// <summary>
/// The owner of a run, which is told all its events and answers its questions. In doing so it may change speed,
/// health and score or stop the run, but never move it to another time.
/// </summary>
public interface IRunOwner
{
    /// <summary>Whether a scripted event replaces the usual effect of a note that appears, is touched or is missed.</summary>
    bool TakesOver(EventTriggerType question, Note note);

    /// <summary>Whether a press has caught something other than a note, such as a falling star.</summary>
    bool TryCollect(in LaneTouch touch);

    void OnRunEvent(in RunEvent runEvent);
}
