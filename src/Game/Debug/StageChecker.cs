using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Stages;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Debug;

/// <summary>
/// Checks all calls in a stage's script and reports the invalid ones. The calls aren't made, as some unlock weeks or leave the
/// scene. The stage is built for the check, but never shown.
/// </summary>
public sealed class StageChecker : IStageNames
{
    readonly StageRecord record;
    readonly Node stage;
    /// <summary>The stage itself, and the stages that replace it during the song.</summary>
    readonly List<MapData> stages = [];
    readonly Dictionary<Node, StageThing> things = [];
    readonly List<string> faults = [];

    /// <summary>The node on which the current call would act.</summary>
    Node actor;

    StageChecker(string name)
    {
        record = StageRecord.Read(name);
        actor = stage = Build(record, Script.Everything);
    }

    public StageScript Script => record.script;

    /// <summary>Returns a line for each invalid call in any stage.</summary>
    public static List<string> FindFaults()
    {
        var files = Folder.Content.List("maps", ".json");
        var found = files.SelectMany(file => new StageChecker(Path.GetFileNameWithoutExtension(file)).CheckCalls());
        return [.. found.Distinct()];
    }

    public bool Has(string part) => Find(part) is not null;

    public bool HasClip(string name)
    {
        var animations = actor.Get<Animator>()?.StateMachine?.States.Select(state => state.Name) ?? [];
        var clips = things.TryGetValue(actor, out var thing) ? thing.clips.Select(clip => clip.name) : animations;
        return actor.Get<Sparks>() is not null || clips.Any(clip => name.Length == 0 || clip == name);
    }

    Node? Find(string name)
    {
        var thing = things.Keys.FirstOrDefault(node => node.Name == name);
        return thing ?? stages.Select(stage => stage.Node.Child(name)).FirstOrDefault(found => found is not null);
    }

    Node Build(StageRecord built, IEnumerable<StageThing> furniture)
    {
        built.videoPlayer = ""; // no call refers to the film
        var map = StageBuilder.Build(built);
        stages.Add(map);
        foreach (var thing in furniture) Add(thing, null);
        return map.Node;

        void Add(StageThing thing, Node? holder)
        {
            var node = StageThings.Build(thing, holder, map);
            things[node] = thing;
            foreach (var part in thing.parts) Add(part, node);
        }
    }

    List<string> CheckCalls()
    {
        var onFirstStage = things.ToList();
        foreach (var map in Script.listMapId)
        {
            if (!Folder.Content.Has(StageRecord.FileOf(map.mapId))) continue;
            var later = StageRecord.Read(map.mapId);
            Build(later, later.script.things);
        }
        foreach (var (node, thing) in onFirstStage) CheckCalls(thing, node);
        foreach (var item in Script.listNoteEvents)
        {
            if (item.Events().Any(stageEvent => Script.Find(stageEvent) is { } earlier && earlier != item))
                AddFault(item.DisplayName, SongScript.DuplicateTagFault);
            var (first, second) = (item.mappingEventData1, item.mappingEventData2);
            var missing = item.triggerType switch
            {
                EventActionType.Change_Character when !HasCharacter(first, second) => second,
                EventActionType.Play_Animation when !HasPose(first) => first,
                EventActionType.Lyric when first.Length > 0 && !Has(first) => first,
                _ => null,
            };
            if (missing is not null) AddFault(missing, StageCall.Missing(missing).Message);
        }
        var automatic = Script.autoEvents.SelectMany(auto => auto.mappingEventItems);
        foreach (var item in Script.listNoteEvents.Concat(automatic)) Check(item.onTrigger);
        foreach (var change in Script.playerHealth2?.listHealthChangeTrigger ?? []) Check(change.calls);
        if (Script.puzzle is { } puzzle)
        {
            Check([.. puzzle.onTrueText, .. puzzle.onCompleteText, .. puzzle.onWrongText]);
            Check([.. puzzle.onOutOfTime, .. puzzle.onClose]);
        }
        return faults;
    }

    bool HasCharacter(string role, string name) =>
        stages.Exists(stage => stage.ByRole(Character.GetCharacterType(role), name) is not null);

    bool HasPose(string name) => stages
        .SelectMany(stage => stage.Node.FindAll<Character>(withHidden: true))
        .SelectMany(singer => singer.Get<Animator>()?.StateMachine?.States ?? [])
        .Any(state => state.Name.Contains(name));

    void CheckCalls(StageThing thing, Node node)
    {
        foreach (var start in thing.starts) Check(start.calls, node);
        foreach (var trigger in thing.triggers) Check(trigger.calls, node, goesByFrames: trigger.isSceneTime);
        foreach (var band in thing.accuracy.Concat(thing.health)) Check(band.calls, node);
        if (thing.button is { } button) Check([.. button.onTap, .. button.onTapUp], node);
        foreach (var range in thing.counter?.listEvents ?? []) Check(range.calls, node, goesByFrames: true);
        foreach (var moment in thing.clips.SelectMany(clip => clip.calls)) Check(moment.calls, node, goesByFrames: true);
        Check(thing.onBeat, node, goesByFrames: true);
    }

    void Check(List<string> calls, Node? from = null, bool goesByFrames = false)
    {
        foreach (var text in calls)
            try
            {
                var call = StageCall.Read(text);
                if (call.Thing.Length == 0) actor = from ?? stage;
                else actor = Find(call.Thing) ?? throw StageCall.Missing(call.Thing);
                if (!goesByFrames && RunOperations.All.Has(call.Name)) RunOperations.All.Check(call, this);
                else if (StageOperations.All.Has(call.Name)) StageOperations.All.Check(call, this);
                else throw StageOperations.Unknown(call.Name);
            }
            catch (FormatException error)
            {
                AddFault(text, error.Message);
            }
    }

    void AddFault(string text, string fault) => faults.Add($"{record.LocationOf(text)}: {text}: {fault}");
}
