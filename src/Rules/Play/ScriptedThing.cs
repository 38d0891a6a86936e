using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>The state of a thing during a song: whether it is shown, and which of its calls have been triggered.</summary>
public sealed class ScriptedThing(StageThing record, ScriptedThing? parent, Run run)
{
    public StageThing Record => record;
    public ScriptedThing? Parent => parent;
    public bool IsShown { get; internal set; } = !record.isHidden;

    /// <summary>Whether the thing is shown, and so is everything that holds it.</summary>
    public bool IsVisible => IsShown && parent?.IsVisible != false;

    /// <summary>Triggers whose time came while the thing was hidden. They wait until it is shown.</summary>
    internal List<TimeMusicTrigger> PendingTriggers = [];

    internal Band Accuracy = new(record.accuracy, run.Tally.Accuracy);
    internal Band Health = new(record.health, run.Health.Current / run.Health.Max);

    /// <summary>Makes a thing's calls when a value of the run enters one of the thing's bands.</summary>
    internal struct Band(List<GameValueChangeEventData> bands, float start)
    {
        int current = bands.FindIndex(band => Holds(band, start));

        public void Enter(float value, SongScript script, ScriptedThing thing)
        {
            if (bands.Count == 0) return;
            var before = current;
            var found = -1;
            for (var i = 0; i < bands.Count && found < 0; i++)
                if (Holds(bands[i], value)) found = i;
            current = found;
            if (found >= 0 && found != before) script.CallAll(bands[found].calls, thing);
        }

        static bool Holds(GameValueChangeEventData band, float value) => band.min <= value && value < band.max;
    }
}
