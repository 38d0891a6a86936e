using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>A thing of a stage while a song runs: whether it is there, and what the run's values have brought about on it.</summary>
public sealed class ScriptedThing(StageThing record, ScriptedThing? holder, Run run)
{
    public StageThing Record => record;
    public ScriptedThing? Holder => holder;
    public bool IsShown { get; internal set; } = !record.isHidden;

    /// <summary>It is shown, and so is all that holds it.</summary>
    public bool IsSeen => IsShown && holder?.IsSeen != false;

    /// <summary>Triggers whose time came while the thing was hidden: they wait until it is shown.</summary>
    internal List<TimeMusicTrigger> Overdue = [];

    internal Band Accuracy = new(record.accuracy, run.Tally.Accuracy), Health = new(record.health, run.Health.Current / run.Health.Max);

    /// <summary>Where a value of the run lies among those that mean something to the thing.</summary>
    internal struct Band(List<GameValueChangeEventData> bands, float start)
    {
        int current = bands.FindIndex(band => Holds(band, start));

        public void Enter(float value, SongScript script, ScriptedThing thing)
        {
            if (bands.Count == 0) return;
            var (before, found) = (current, -1);
            for (var i = 0; i < bands.Count && found < 0; i++)
                if (Holds(bands[i], value)) found = i;
            current = found;
            if (found >= 0 && found != before) script.CallAll(bands[found].calls, thing);
        }

        static bool Holds(GameValueChangeEventData band, float value) => band.min <= value && value < band.max;
    }
}
