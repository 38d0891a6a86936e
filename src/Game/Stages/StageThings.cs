using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Builds the things of a stage: pictures, texts, their motions, and what they call at moments of the song.</summary>
static class StageThings
{
    /// <summary>Hangs a thing on the stage, behind the singers or in front of them.</summary>
    public static void Build(StageThing record, MapData stage, ScriptedStage script)
    {
        var node = Build(record, stage.Node, script);
        node.SetLayer(stage.Node.Layer);
    }

    static Node Build(StageThing record, Node parent, ScriptedStage script)
    {
        var node = new Node(record.name, parent)
        {
            LocalPosition = record.at, LocalScale = new(record.scale), LocalRotation = record.rotation, Active = !record.isHidden,
        };
        var order = record.order > 0 ? Layers.PlayerOrder + record.order : Layers.CompanionOrder + record.order;
        if (record.sprite.Length > 0) node.Add(new SpriteView { Sprite = Atlas.Get(record.atlas)[record.sprite], Color = record.color, Order = order });
        if (record.text is { } text) AddText(node, text, record.color, order);
        foreach (var part in record.parts) Build(part, node, script);
        if (record.clips.Count > 0) node.Add(new Animator { Motions = new([.. record.clips.Select(clip => new MotionState(clip.name, Motion(clip, script)))], []) });
        foreach (var trigger in record.triggers)
            script.Run.CurrentRun.At(trigger.time, () =>
            {
                if (!node.Exists() || !node.IsActive) return;
                script.CallAll(trigger.numTriggerRandom < 1 ? trigger.calls : [.. trigger.calls.TakeRandom(trigger.numTriggerRandom, script.Run.Setup.Dice)], node);
            });
        return node;
    }

    static void AddText(Node node, StageText text, Color color, int order)
    {
        var line = new Node("text", node) { LocalScale = new(1 / Measures.PixelsPerUnit) };
        line.Sized(text.width, text.size * 1.4f);
        line.Add(new Label(text.isTitle ? Look.Title : Look.Text, text.size) { Color = color, Align = Align.Center, Order = order });
    }

    static MotionClip Motion(StageClip clip, ScriptedStage script) =>
        new(clip.name, clip.length, clip.loops, [.. clip.tracks.Where(track => track.keys.Count > 0).Select(Track)])
        {
            Events = [.. clip.calls.Select(moment => new ClipEvent(moment.time, node => script.CallAll(moment.calls, node)))],
        };

    static Track Track(StageTrack track) => new(track.path, ChannelOf(track.channel),
        [.. track.keys.Select(key => new KeyFrame(key.time, ValueOf(key.value), key.isEased ? Ease.InOutCubic : Ease.Linear))]);

    static Vector4 ValueOf(List<float> numbers)
    {
        var value = Vector4.Zero;
        for (var i = 0; i < Math.Min(4, numbers.Count); i++) value[i] = numbers[i];
        return value;
    }

    static Channel ChannelOf(StageChannel channel) => channel switch
    {
        StageChannel.Position => Channel.Position,
        StageChannel.Scale => Channel.Scale,
        StageChannel.Rotation => Channel.Rotation,
        StageChannel.Alpha => Channel.Alpha,
        StageChannel.Tint => Channel.Tint,
        _ => Channel.Active,
    };
}
