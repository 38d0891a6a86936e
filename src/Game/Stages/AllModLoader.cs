using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Characters;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Replaces the stage several times during a song, at given times. The next few stages are loaded in advance.</summary>
public sealed class AllModLoader : Component
{
    const float Fade = 0.1f;

    /// <summary>In world units. Covers even the widest stage and everything on it.</summary>
    const float CurtainSize = 40;
    const int CurtainOrder = Layers.WaterOrder - 1;

    MapData?[] maps = [];
    SpriteView curtain = null!;
    bool isSwitchingMap;

    public required ScriptedStage stage { get; init; }
    public required List<TimingMap> listMapId { get; set; }
    public int mapPoolSize { get; init; } = 5;

    /// <summary>Index of the current stage; −1 while the song's own stage replaces a first one that is missing.</summary>
    public int currentMapIndex { get; private set; }

    GameController controller => stage.Run;

    public TimingMap? GetNextMap() => listMapId.ElementAtOrDefault(currentMapIndex + 1);

    protected override void OnCreate()
    {
        foreach (var missing in listMapId.FindAll(map => !Folder.Content.Has(StageRecord.FileOf(map.mapId))))
            Log.Error($"{StageRecord.FileOf(missing.mapId)} is missing; the previous stage stays");
        if (!Folder.Content.Has(StageRecord.FileOf(listMapId[0].mapId))) currentMapIndex = -1;
        listMapId = listMapId.FindAll(map => Folder.Content.Has(StageRecord.FileOf(map.mapId)));
        maps = new MapData?[listMapId.Count];
        curtain = new Node("curtain", Node) { Layer = Layers.Map }.Add(new SpriteView
        {
            Sprite = Sprite.White, Size = new(CurtainSize), Color = UI.Theme.Deep.Fade(0), Order = CurtainOrder,
        });
        while (LoadNextOfPool()) { }
        SetCurrentMap();
    }

    protected override void OnFrame()
    {
        if (isSwitchingMap) return;
        var isDue = GetNextMap() is { } next && controller.CurrentRun.Now > next.time;
        if (isDue && maps[currentMapIndex + 1] is not null) Run(SwitchToNextMap());
        else LoadNextOfPool(); // at most one per frame
    }

    /// <summary>Builds the first stage that should be loaded and isn't. Returns false if there is none.</summary>
    bool LoadNextOfPool()
    {
        var ready = mapPoolSize > 0 ? Math.Max(2, mapPoolSize) : 0; // the next stage has to be ready in time
        for (var i = Math.Max(0, currentMapIndex); i < Math.Min(listMapId.Count, currentMapIndex + ready); i++)
        {
            if (maps[i] is not null) continue;
            var record = StageRecord.Read(listMapId[i].mapId);
            if (controller.Setup.Stage.HasOtherScenery)
            {
                record.UseSingersOf(controller.Setup.Stage);
                record.touchEffect = controller.Setup.Stage.touchEffect;
            }
            else if (record.isAllowChangeCharacter) CopyChosenSingers(record, controller.Setup.Stage);
            var map = maps[i] = StageBuilder.Build(record);
            if (controller.Setup.Choice.isSwapCharacter) map.SwapCharacter();
            map.Node.Active = false;
            map.Node.SetParent(Node, keepWorldTransform: false);
            stage.AddThings(map, record.script.things, null);
            map.animCustomGameOver = StageScenes.BuildLoss(stage, record.script);
            return true;
        }
        return false;
    }

    /// <summary>Puts the characters that the player has chosen on every stage of the song.</summary>
    static void CopyChosenSingers(StageRecord stage, StageRecord first)
    {
        stage.myPlayer.Replace(first.myPlayer.Chosen);
        stage.opPlayer.Replace(first.opPlayer.Chosen);
        stage.companionPlayer.Replace(first.companionPlayer.Chosen);
    }

    void SetCurrentMap()
    {
        if (maps.ElementAtOrDefault(currentMapIndex) is not { } map) return;
        Log.Info("All mod load map " + listMapId[currentMapIndex].mapId);
        controller.Loader.RemoveTick(controller.mapData);
        map.Node.Active = true;
        controller.mapData.SwitchTo(map);
        controller.Loader.AddTick(controller.mapData);
    }

    /// <summary>Darkens the stage for a moment while it is replaced. The water stays visible.</summary>
    IEnumerator SwitchToNextMap()
    {
        isSwitchingMap = true;
        Tweens.Fade(curtain, 1, Fade);
        yield return Wait.For(Fade);
        var left = maps.ElementAtOrDefault(currentMapIndex);
        currentMapIndex++;
        SetCurrentMap();
        left?.Node.Destroy();
        Tweens.Fade(curtain, 0, Fade);
        isSwitchingMap = false;
    }
}
