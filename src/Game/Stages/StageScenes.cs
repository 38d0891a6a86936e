using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Builds the cutscenes of a stage, before its song, after it and after a loss. They are hidden at first.</summary>
static class StageScenes
{
    /// <summary>The game-over animation covers notes and stage.</summary>
    const int LossOrder = DrawOrders.Keys + 100;

    public static void Build(ScriptedStage stage, StageScript script)
    {
        var map = stage.Stage;
        map.listStartAnimation = Scenes(script.listStartAnimation);
        map.listEndAnimation = Scenes(script.listEndAnimation);
        map.listLoseAnimation = Scenes(script.listLoseAnimation);
        map.animCustomGameOver = BuildLoss(stage, script);

        List<Node> Scenes(List<StageThing> records) => records.ConvertAll(Scene);

        Node Scene(StageThing record)
        {
            if (record.film.Length > 0) return BuildFilm(stage, record);
            var node = record.dialogue.Length > 0
                ? DialogBox.BuildCanvas(stage.Run.Node.Parent!, record)
                : StageThings.BuildWithParts(record, map.Node, Layers.PlayerOrder, Layers.Map);
            return Hidden(stage, record, node);
        }
    }

    /// <summary>Places a film on its own canvas, with the objects that lie over it.</summary>
    static Node BuildFilm(ScriptedStage stage, StageThing record)
    {
        var canvas = stage.Run.Node.Parent!.Canvas(record.film, PanelOrders.Dialogue);
        canvas.Active = false;
        var screen = canvas.Add(new FilmScreen(canvas, stage.Run.SkipAnimation) { Name = record.film });
        foreach (var part in record.parts)
        {
            var thing = StageThings.BuildWithParts(part, screen.Things, 0, canvas.Layer);
            StageThings.EquipWithParts(thing, part, stage);
        }
        return canvas;
    }

    /// <summary>Builds the stage's own game-over animation; null if it has none.</summary>
    public static Animator? BuildLoss(ScriptedStage stage, StageScript script)
    {
        if (script.animCustomGameOver is not { } loss) return null;
        var node = StageThings.BuildWithParts(loss, stage.Run.Node, LossOrder, Layers.Field);
        return Hidden(stage, loss, node).Get<Animator>();
    }

    static Node Hidden(ScriptedStage stage, StageThing record, Node node)
    {
        node.Active = false;
        StageThings.EquipWithParts(node, record, stage);
        return node;
    }
}
