namespace Hitline.Rules.Play;

/// <summary>How a run moves to another time.</summary>
public enum JumpKind
{
    /// <summary>To the start, or back after a loss. Notes that were judged stay judged.</summary>
    Back,
    /// <summary>Forward. The notes in between are left out.</summary>
    Skip,
    /// <summary>To any time. All notes after it come, even those already played.</summary>
    Seek,
}

/// <summary>What is played in a run, such as notes on lanes. This is all that the run needs to know about it.</summary>
public interface ICourse
{
    void Attach(Run run);

    /// <summary>All notes of the chart, in its order, each with its current state.</summary>
    IReadOnlyList<Note> All { get; }

    /// <summary>Seconds for which a note is visible before its time.</summary>
    double LeadSeconds { get; }

    /// <summary>Returns the song time of the next step; infinity if there is none.</summary>
    double Next();

    /// <summary>Carries out the step that <see cref="Next"/> has found. The run has reached its time.</summary>
    void ProcessNext();

    void Handle(in LaneTouch touch);

    /// <summary>Handles a touch while the run stands still. Courses without held notes can ignore such touches.</summary>
    void HandlePaused(in LaneTouch touch)
    {
    }

    /// <summary>Called when the run moves again after standing still.</summary>
    void Resume()
    {
    }

    /// <summary>Returns the latest time, up to the given one, from which the run can resume.</summary>
    double ResumePoint(double time) => time;

    /// <summary>Prepares for a move to another time, and returns the time from which the run continues.</summary>
    double MoveTo(double to, JumpKind kind);
}
