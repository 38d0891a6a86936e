using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Plays the script of a stage: its things, and its events at their moments of the song.</summary>
public sealed class ScriptedStage : Script
{
    public GameController Run => Controller;
    public StageCamera Camera => Controller.StageCamera;
    public MapData Stage => Controller.mapData;

    public override void Begin()
    {
        var script = Controller.Setup.Stage.script;
        foreach (var thing in script.things) StageThings.Build(thing, Stage, this);
        foreach (var item in script.listNoteEvents)
            if (item.eventType == EventTriggerType.DATA_MUSIC_TRIGGER)
                foreach (var time in TimesOf(item)) Controller.CurrentRun.At(time + Math.Max(0, item.delayTime), () => HandleEvent(item));
    }

    public override void HandleEvent(NoteEventItem item) => CallAll(item.onTrigger);

    /// <summary>Calls operations by name. One that can't be called is told in the log, and the others follow.</summary>
    /// <param name="self">The thing that asks, for operations that are done with it.</param>
    public void CallAll(List<string> calls, Node? self = null)
    {
        foreach (var call in calls) Operations.Call(call, this, self);
    }

    /// <summary>A thing or a character of the stage, by its name or its path.</summary>
    public Node? Find(string name) => Stage.Node.Child(name);

    IEnumerable<double> TimesOf(NoteEventItem item)
    {
        var tempo = Controller.musicController.levelData.Tempo;
        return item.startTimes.Select(time => (double)time)
            .Concat(item.curSteps.Select(step => tempo.TimeOfBeat(step / 4.0)))
            .Concat(item.curBeats.Select(beat => tempo.TimeOfBeat(beat)));
    }
}
