using System.Globalization;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Play;

/// <summary>
/// A run made from a line of notes: "2.5:1" is the player's note at 2.5 s in lane 1, "2.5:1~0.8" is held for 0.8 s, and "op2.5:1"
/// is the opponent's.
/// </summary>
sealed class TestRun : IRunOwner
{
    /// <param name="course">The course to play; null for lanes with the given notes.</param>
    public TestRun(string notes, RunRules? rules = null, Health? health = null, ICourse? course = null, LaneInput? input = null)
    {
        Field = Field.Portrait(-3.6f);
        course ??= new Lanes(Level(notes), Field, Field, input);
        Run = new Run(course, rules ?? new RunRules(), health ?? new Health(30), new PlayResult(), this);
        Run.Begin(0, 1000);
    }

    public Run Run { get; }
    public Field Field { get; }
    public List<RunEvent> Events { get; } = [];
    public Func<EventTriggerType, Note, bool> ShouldTakeOver { get; set; } = (_, _) => false;
    public Action<RunEvent> React { get; set; } = _ => { };

    /// <summary>The names of all events so far that have to do with judging.</summary>
    public string Story => string.Join(' ', Events.Select(runEvent => runEvent.Type).Where(type => type
        is RunEventType.Hit or RunEventType.HoldEnded or RunEventType.Missed
        or RunEventType.WrongTap or RunEventType.FreeTap or RunEventType.Died or RunEventType.Over));

    public static LevelData Level(string notes)
    {
        var level = new LevelData();
        level.Init(Chart(notes));
        return level;
    }

    public static SongChart Chart(string notes)
    {
        var boxes = notes.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Box).ToList();
        return new()
        {
            Bpm = 120, OffsetSpeed = 0, NumNote = boxes.Count, Notes = boxes, Tempo = TempoTimeline.FromSections(120, []),
        };
    }

    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    static BoxBaseData Box(string note)
    {
        var parts = note.Replace("op", "").Split(':', '~');
        return new BoxBaseData
        {
            start_time = Number(parts[0]),
            note_id = int.Parse(parts[1], CultureInfo.InvariantCulture),
            length = parts.Length > 2 ? Number(parts[2]) : 0,
            mustHitSection = !note.StartsWith("op"),
        };
    }

    public void Down(double time, int lane, int finger = 0, bool presses = true) =>
        Touch(time, Field.LaneX[lane], finger, LaneTouchPhase.Down, presses);
    public void Up(double time, int finger = 0) => Touch(time, 0, finger, LaneTouchPhase.Up);
    public void Move(double time, float x, int finger = 0) => Touch(time, x, finger, LaneTouchPhase.Moved);
    public void Touch(double time, float x, int finger, LaneTouchPhase phase, bool presses = true) =>
        Run.Handle(new LaneTouch(time, finger, phase, Side.Player, x, presses));

    public void Tap(double time, int lane, int finger = 0)
    {
        Down(time, lane, finger);
        Up(time, finger);
    }

    public bool TakesOver(EventTriggerType question, Note note) => ShouldTakeOver(question, note);
    public bool TryCollect(in LaneTouch touch) => false;

    public void OnRunEvent(in RunEvent runEvent)
    {
        Events.Add(runEvent);
        React(runEvent);
    }
}
