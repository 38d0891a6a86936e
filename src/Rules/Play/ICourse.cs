namespace Hitline.Rules.Play;

/// <summary>How a run comes to another time.</summary>
public enum Leap
{
    /// <summary>To the start, or back after a loss; what was judged stays judged.</summary>
    Back,
    /// <summary>Ahead; what lies between is left out.</summary>
    Skip,
    /// <summary>Anywhere; all that follows comes, also what was played before.</summary>
    Seek,
}

/// <summary>What a run leads over, notes on lanes or something else to be met in time. The run asks nothing more of it.</summary>
public interface ICourse
{
    void Join(Run run);

    /// <summary>Notes of the chart, in its order; what became of each stands in them.</summary>
    IReadOnlyList<Note> All { get; }

    /// <summary>Seconds for which one sees coming what comes.</summary>
    double Lead { get; }

    /// <summary>Song time of the next moment at which something happens.</summary>
    double Next();

    /// <summary>Lets it happen; the run stands there now.</summary>
    void Do();

    void Handle(in LaneTouch touch);

    /// <summary>A touch while the run stands still. Where nothing is held, it means nothing.</summary>
    void Rest(in LaneTouch touch)
    {
    }

    /// <summary>The run moves again after a rest.</summary>
    void GoOn()
    {
    }

    /// <summary>The last moment up to a time at which the run can go on after a stop.</summary>
    double Foothold(double time) => time;

    /// <summary>Gets ready for another time, and answers from where the run goes on.</summary>
    double Go(double to, Leap leap);
}
