using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Shows and plays the script of a stage: its objects, and its events at their times in the song.</summary>
public sealed partial class ScriptedStage : Script, IStageView
{
    readonly Dictionary<ScriptedThing, Node> nodes = [];
    readonly List<Node> ofOtherStages = [];
    SongScript song = null!;

    public GameController Run => Controller;
    public StageCamera Camera => Controller.StageCamera;
    public MapData Stage => Controller.mapData;
    public CameraShake Shaker { get; private set; } = null!;
    public bool IsCatchingUp => song.IsCatchingUp;

    public override void Begin()
    {
        song = new(Controller.Setup, Controller.CurrentRun, Controller.musicController.levelData, this);
        Shaker = Controller.mapCamera.Node.Add<CameraShake>();
        foreach (var thing in song.Things)
        {
            var holder = thing.Parent is { } parent ? nodes[parent] : null;
            nodes[thing] = StageThings.Build(thing.Record, holder, Stage);
        }
        foreach (var (thing, node) in nodes) StageThings.Equip(node, thing.Record, this, startsStill: true);
        foreach (var (thing, node) in nodes)
        {
            if (thing.Record.button is not { } button) continue;
            node.Add(new OnTapSprite
            {
                stage = this, record = button,
                onTap = () => CallAll(button.onTap, thing), onTapUp = () => CallAll(button.onTapUp, thing),
            });
        }
        Stage.Node.Add(new StageClipSync { Song = Controller, Things = nodes.Values.Concat(ofOtherStages) });
        if (song.Puzzle is { } puzzle) TextGameController.AddTo(this, puzzle);
        ShowTexts(true);
        var script = Controller.Setup.Stage.script;
        StageScenes.Build(this, script);
        if (script.listMapId.Count > 0)
        {
            Stage.Node.Add(new AllModLoader
            {
                stage = this, listMapId = script.listMapId, mapPoolSize = script.mapPoolSize,
            });
        }
        song.Begin();
    }

    public override void HandleEvent(NoteEventItem item) => song.HandleEvent(item);

    public override bool TakesOver(EventTriggerType question, Note note) => song.TakesOver(question, note);

    public override void OnRunEvent(in RunEvent runEvent)
    {
        song.OnRunEvent(runEvent);
        if (runEvent.Type is RunEventType.Over or RunEventType.Died) ShowTexts(false); // keeps the outcome readable
    }

    public override void Seek() => song.Seek();

    public override void Revive()
    {
        song.PlayerHealth2?.RecoverFull();
        ShowTexts(true);
    }

    /// <summary>Shows or hides the texts of the stage. Two players never see them, as their bar is there.</summary>
    void ShowTexts(bool isShown)
    {
        var isEnabled = isShown && !Controller.CurrentRun.Rules.TwoPlayers;
        foreach (var thing in nodes.Values.Concat(ofOtherStages))
            if (thing.Exists() && thing.Get<TextAnimation>() is { } words) words.textUI.Enabled = isEnabled;
    }

    /// <summary>Calls operations at the exact time of the run, which allows them to change its result.</summary>
    public void CallAll(List<string> calls, ScriptedThing? from = null) => song.CallAll(calls, from);

    /// <summary>Calls operations at a frame. They can't change the result, as it would depend on the frame rate.</summary>
    /// <param name="self">The calling object, for operations that act on it.</param>
    public void CallVisual(List<string> calls, Node self) => song.CallAll(calls, call => Call(call, self));

    /// <summary>Plays the sound of a vanished object, except before the song and while the script catches up.</summary>
    public void PlayHideSound(string sound)
    {
        if (Controller.isPlaying && !IsCatchingUp && !Scenes.IsUnloading) AudioManager2.Instance.PlaySFX(sound);
    }

    void IStageView.Call(StageCall call, ScriptedThing? from) => Call(call, from is null ? Stage.Node : nodes[from]);

    bool IStageView.IsPlaying => Controller.isPlaying;

    int IStageView.Frame => GameTime.Frame;

    void IStageView.Show(ScriptedThing thing) => nodes[thing].Active = thing.IsShown;

    /// <summary>Creates the objects of another stage of the song, as decoration. All events come from the first stage.</summary>
    public void AddThings(MapData other, List<StageThing> things, Node? holder)
    {
        foreach (var thing in things)
        {
            var node = StageThings.Build(thing, holder, other);
            ofOtherStages.Add(node);
            AddThings(other, thing.parts, node);
            StageThings.Equip(node, thing, this, startsStill: true);
        }
        ShowTexts(!Controller.CurrentRun.IsOver);
    }

    /// <summary>
    /// Finds a scripted object by name, or else any part of the stage by name or path, first on the current stage.
    /// </summary>
    public Node? Find(string name)
    {
        foreach (var (thing, node) in nodes)
            if (thing.Record.name == name) return node;
        return ofOtherStages.Find(node => node.Exists() && node.Name == name)
            ?? Stage.CurrentNode.Child(name)
            ?? Stage.Node.Child(name);
    }

    void Call(StageCall call, Node self)
    {
        if (!StageOperations.All.Has(call.Name)) throw StageOperations.Unknown(call.Name);
        if (call.Thing.Length > 0)
        {
            if (Find(call.Thing) is { } thing) self = thing;
            else if (Controller.Setup.Stage.HasOtherScenery) return; // a borrowed stage has replaced the object's scenery
            else throw StageCall.Missing(call.Thing);
        }
        StageOperations.All.Call(call, new(this, self));
    }
}
