using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Settings;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>Shows what a stage does, and plays its sounds. A run without graphics has no view.</summary>
public interface IStageView
{
    /// <summary>Whether the song is playing: not paused, counted in or stopped by a hint.</summary>
    bool IsPlaying { get; }

    /// <summary>Number of the current frame. It also increases while the song stands still.</summary>
    int Frame { get; }

    /// <summary>Calls an operation that can't change the result.</summary>
    /// <exception cref="FormatException">No operation has this name, or the argument doesn't fit.</exception>
    void Call(StageCall call, ScriptedThing? from);

    /// <summary>Carries out the action of an event, which comes in addition to the operations that the event calls.</summary>
    void PerformAction(NoteEventItem item);

    void Show(ScriptedThing thing);
}

/// <summary>
/// Carries out a <see cref="StageScript"/> during its song. Everything is timed by the run, in song time, so that the
/// result doesn't depend on the frame rate.
/// </summary>
public sealed class SongScript
{
    /// <summary>Most calls that may be nested. More mean that a stage keeps triggering itself.</summary>
    const int MaxCallDepth = 20;

    /// <summary>Most calls at one song time. Calls that each trigger several others could otherwise take forever.</summary>
    const int MaxCalls = 2000;

    /// <summary>The fault of an event that never happens, because an earlier one has the same tag.</summary>
    public const string DuplicateTagFault = "an earlier event has the same noteTag, so this one never happens";

    readonly StageScript record;
    readonly HashSet<(string Call, string Fault)> reportedFaults = [];
    /// <summary>Events that have happened. They happen again after a jump back to before their time.</summary>
    readonly List<(double Time, Action Callback)> pastEvents = [];
    int depth, callCount;
    double catchUpTime;
    (double Time, int Frame) moment;
    bool isTooDeep;

    public SongScript(RunSetup setup, Run run, LevelData level, IStageView? view = null)
    {
        (Setup, Run, Level, View, record) = (setup, run, level, view, setup.Stage.script);
        foreach (var thing in record.things) Add(thing, null);
        if (record.playerHealth2 is { } health) PlayerHealth2 = new(health, this);
        if (record.puzzle is { } puzzle) Puzzle = new(puzzle, this);
    }

    public RunSetup Setup { get; }
    public Run Run { get; }
    public LevelData Level { get; }
    public IStageView? View { get; }

    /// <summary>The things of the stage and their parts, each after the thing that holds it.</summary>
    public List<ScriptedThing> Things { get; } = [];

    public PlayerHealth2? PlayerHealth2 { get; }
    public WordPuzzle? Puzzle { get; }

    /// <summary>True while the script catches up after a start in mid-song: only lasting effects are applied.</summary>
    public bool IsCatchingUp { get; private set; }

    /// <summary>Schedules all events of the song. The view must have built the things by then.</summary>
    public void Begin()
    {
        PlayerHealth2?.FireHealthTriggers();
        foreach (var thing in Things)
        {
            foreach (var start in thing.Record.starts)
                if (AppliesToRun(start)) CallAll(start.calls, thing);
            foreach (var trigger in thing.Record.triggers)
                if (!trigger.isSceneTime) Schedule(trigger.time, () => Trigger(trigger, thing));
        }
        foreach (var (noteEvent, from) in Events())
        {
            if (noteEvent.TimeIn(Level.Tempo) is not { } time) continue;
            if (record.Find(noteEvent) is not { } item) continue;
            if (from is not null && from != item) Report(from.DisplayName, DuplicateTagFault);
            Schedule(time + Math.Max(0, item.delayTime), () => TriggerEvent(noteEvent, item));
        }
    }

    /// <summary>Called after a jump of the song. Events after the new time will happen, even those that already have.</summary>
    public void Seek()
    {
        var again = pastEvents.FindAll(Follows);
        pastEvents.RemoveAll(Follows);
        foreach (var (time, what) in again) Schedule(time, what);

        bool Follows((double Time, Action Callback) moment) => moment.Time >= Run.Now;
    }

    /// <summary>Whether a scripted event replaces the usual effect of a note that appears, is touched or is missed.</summary>
    public bool TakesOver(EventTriggerType question, Note note)
    {
        var appears = question == EventTriggerType.GENERATE_NOTE;
        if (!appears && Run.Rules.TwoPlayers) return false;
        var side = appears ? note.Data.mustHitSection : note.Side == Side.Player;
        if (appears) note.IsTrap = record.IsTrap(note.Data);
        if (record.Find(question, note.Data.note_id, note.Data.note_tag, side) is not { } item) return false;
        RunTriggers(item);
        return !appears || item.ignoreGenerateNote;
    }

    /// <summary>Makes the calls of things for which accuracy or health has entered another band.</summary>
    public void OnRunEvent(in RunEvent runEvent)
    {
        switch (runEvent.Type)
        {
            case RunEventType.Health:
                foreach (var thing in Things)
                    if (thing.IsVisible) thing.Health.Enter(Run.Health.Current / Run.Health.Max, this, thing);
                break;
            case RunEventType.Hit or RunEventType.Missed or RunEventType.WrongTap when Run.IsJudged(runEvent.Side):
                foreach (var thing in Things)
                    if (thing.IsVisible) thing.Accuracy.Enter(Run.Tally.Accuracy, this, thing);
                break;
        }
    }

    /// <summary>Carries out an event, and the events that always come with it.</summary>
    public void HandleEvent(NoteEventItem item)
    {
        Execute(item);
        foreach (var along in record.autoEvents)
            if (along.eventName == item.eventName && item.eventName.Length > 0)
                foreach (var made in along.GetMappingNotes(item)) Execute(made);
    }

    /// <summary>Calls operations, one after the other. One that can't be called is logged, and the others follow.</summary>
    /// <param name="from">The thing that makes the calls, for operations that act on it.</param>
    public void CallAll(List<string> calls, ScriptedThing? from = null) => CallAll(calls, call =>
    {
        if (RunOperations.All.Has(call.Name)) RunOperations.All.Call(call, this);
        else View?.Call(call, from);
    });

    /// <summary>Reads calls, one after the other, and hands each to a callback that decides what to do with it.</summary>
    public void CallAll(List<string> calls, Action<StageCall> action)
    {
        foreach (var text in calls)
        {
            if (isTooDeep || ExceedsCallLimit(text)) break;
            if (depth == MaxCallDepth)
            {
                isTooDeep = true;
                Report(text, "it leads to an endless chain of calls");
                break;
            }
            depth++;
            try
            {
                action(StageCall.Read(text));
            }
            catch (FormatException error)
            {
                Report(text, error.Message);
            }
            finally
            {
                depth--;
            }
        }
        if (depth == 0) isTooDeep = false;
    }

    bool ExceedsCallLimit(string call)
    {
        var now = (IsCatchingUp ? catchUpTime : Run.Now, View?.Frame ?? 0);
        if (now != moment)
        {
            moment = now;
            callCount = 0;
        }
        if (++callCount <= MaxCalls) return false;
        if (callCount == MaxCalls + 1) Report(call, $"more than {MaxCalls} calls at the same time; the rest are skipped");
        return true;
    }

    /// <summary>Logs what is wrong with a call, and where in the stage's file the call is. Each fault is logged once.</summary>
    public void Report(string call, string fault)
    {
        if (reportedFaults.Add((call, fault))) Log.ErrorOnce($"{Setup.Stage.LocationOf(call)}: {call}: {fault}");
    }

    public void Show(string name, bool isShown)
    {
        var thing = Things.Find(thing => thing.Record.name == name) ?? throw StageCall.Missing(name);
        var leaving = isShown ? [] : Things.FindAll(part => part.Record.staysHidden && part.IsVisible);
        Set(thing, isShown);
        foreach (var part in leaving)
            if (!part.IsVisible) Set(part, isShown: false);
        foreach (var seen in Things.FindAll(seen => seen.PendingTriggers.Count > 0 && seen.IsVisible))
        {
            var overdue = seen.PendingTriggers;
            seen.PendingTriggers = [];
            foreach (var trigger in overdue) Trigger(trigger, seen);
        }
    }

    void Set(ScriptedThing thing, bool isShown)
    {
        thing.IsShown = isShown;
        View?.Show(thing);
    }

    void Add(StageThing thing, ScriptedThing? holder)
    {
        var added = new ScriptedThing(thing, holder, Run);
        Things.Add(added);
        foreach (var part in thing.parts) Add(part, added);
    }

    bool AppliesToRun(StartTrigger start) =>
        (start.gameModes.Count == 0 || start.gameModes.Contains(Setup.Mode.Id))
        && (start.difficultyLevels.Count == 0 || start.difficultyLevels.Contains(Setup.Difficulty))
        && (start.qualityLevels.Count == 0 || start.qualityLevels.Contains(SettingController.Quality));

    void Trigger(TimeMusicTrigger trigger, ScriptedThing thing)
    {
        if (!thing.IsVisible)
        {
            if (!thing.PendingTriggers.Contains(trigger)) thing.PendingTriggers.Add(trigger);
            return;
        }
        CallAll(trigger.PickCalls(Setup.Dice), thing);
    }

    /// <summary>Returns all events, each with the item that it comes from; null for events from a file.</summary>
    IEnumerable<(NoteEventData, NoteEventItem?)> Events()
    {
        List<(NoteEventData, NoteEventItem?)> events = [];
        foreach (var item in record.listNoteEvents)
            foreach (var noteEvent in item.Events()) events.Add((noteEvent, item));
        if (events.Count > 0) return events;
        return new StageEventFiles(record).Read().Select(noteEvent => (noteEvent, (NoteEventItem?)null));
    }

    void Schedule(double time, Action what) => Run.Schedule(time, () =>
    {
        IsCatchingUp = time < Run.Now;
        catchUpTime = time;
        what();
        IsCatchingUp = false;
        pastEvents.Add((time, what));
    });

    void TriggerEvent(NoteEventData noteEvent, NoteEventItem item)
    {
        var flashes = noteEvent.EventName.Contains("flash", StringComparison.OrdinalIgnoreCase);
        if (!flashes || SettingController.isFlashLightEnable) HandleEvent(item);
    }

    void RunTriggers(NoteEventItem item)
    {
        if (item.delayTime > 0) Run.Schedule(Run.Now + item.delayTime, () => CallAll(item.onTrigger));
        else CallAll(item.onTrigger);
    }

    void Execute(NoteEventItem item)
    {
        var flashes = item.noteTag.Contains("flash", StringComparison.OrdinalIgnoreCase);
        if (!flashes || SettingController.IsShowNoteSplash) CallAll(item.onTrigger);
        if (item.triggerType == EventActionType.Change_Scroll_Speed)
        {
            var speed = TextFormat.ReadNumber(item.mappingEventData1) ?? 1;
            var seconds = TextFormat.ReadNumber(item.mappingEventData2) ?? 0;
            Run.ChangeScrollSpeed(speed, seconds);
        }
        else View?.PerformAction(item);
    }
}
