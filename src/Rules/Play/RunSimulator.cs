using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>Plays a whole run without window and sound, from a prepared list of touches, as fast as possible.</summary>
public sealed class RunSimulator : IRunOwner
{
    readonly List<(double Time, int Lane)> wrongPresses = [];
    RunClock? clock;

    /// <summary>Wrong presses that had a cost, in order of time.</summary>
    public IReadOnlyList<(double Time, int Lane)> WrongPresses => wrongPresses;

    /// <param name="touches">In order of time.</param>
    /// <param name="framesPerSecond">How often the run is advanced. The result doesn't depend on this.</param>
    public static void Play(Run run, PlayRange range, IReadOnlyList<LaneTouch> touches, double framesPerSecond)
    {
        var music = new SilentMusic();
        var clock = new RunClock(run, music);
        if (run.Owner is RunSimulator simulator) simulator.clock = clock;
        clock.Begin(range, delay: 0);
        clock.Start();
        var replay = new TouchReplay(touches);
        while (!run.IsOver)
        {
            music.Advance(1 / framesPerSecond);
            replay.Advance(run, clock.Read(1 / framesPerSecond));
            clock.FinishFrame();
        }
    }

    /// <summary>The script of the stage; null to play without it.</summary>
    public SongScript? Script { get; set; }

    public PowerUps? PowerUps { get; set; }

    public bool TakesOver(EventTriggerType question, Note note) => Script?.TakesOver(question, note) == true;

    public bool TryCollect(in LaneTouch touch) => PowerUps?.TryCatchStar(touch) == true;

    public void OnRunEvent(in RunEvent runEvent)
    {
        Script?.OnRunEvent(runEvent);
        PowerUps?.OnRunEvent(runEvent);
        clock?.OnRunEvent(runEvent);
        if (runEvent.Type == RunEventType.WrongTap) wrongPresses.Add((runEvent.Time, runEvent.Lane));
    }
}
