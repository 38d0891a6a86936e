using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Events;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Builds the objects of a stage: pictures, texts, animations, and what the objects do by themselves.</summary>
static class StageThings
{
    /// <summary>Width of the dark outline of all texts on a stage.</summary>
    const float Border = 6;

    const string Mirror = "mirror";

    /// <summary>Places an object on the stage or on its parent object, behind the singers or in front of them.</summary>
    public static Node Build(StageThing record, Node? holder, MapData stage)
    {
        var isAtEdge = record.anchor != ScreenAnchor.MIDDLE_CENTER;
        if (holder is null && (isAtEdge || record.share != 1))
        {
            holder = new Node(record.name, stage.Node) { LocalPosition = PositionOf(record.anchor) };
            stage.Backdrop.Add(holder, isAtEdge ? 0 : record.share, isZoomed: true);
        }
        // On a wide screen the singers swap sides, and the objects that belong to them move along
        else if (holder is null && View.IsStageMirrored && record.text is null)
        {
            holder = new Node(Mirror, stage.Node) { LocalScale = new(-1, 1) };
        }
        var node = Build(record, holder ?? stage.Node, OrderOf(record));
        node.SetLayer(stage.Node.Layer);
        return node;
    }

    static int OrderOf(StageThing record)
    {
        if (record.layer >= 0) return Layers.BackdropOrder + record.layer;
        return record.order > 0 ? Layers.PlayerOrder + record.order : Layers.CompanionOrder + record.order;
    }

    static Vector2 PositionOf(ScreenAnchor anchor)
    {
        var (column, row) = ((int)anchor % 3 - 1, 1 - (int)anchor / 3);
        var view = View.Stage;
        return new(column * view.HalfHeight * Screen.Width / Screen.Height, row == 0 ? 0 : view.Middle + row * view.HalfHeight);
    }

    /// <summary>The factor for positions that the stage's file gives for an object: −1 for x if the object is mirrored.</summary>
    public static Vector2 MirrorOf(Node thing)
    {
        var holder = thing;
        while (holder is not null && holder.Name != Mirror) holder = holder.Parent;
        return new(holder is null ? 1 : -1, 1);
    }

    /// <summary>Places an object with its parts. Their drawing orders count from the given one.</summary>
    public static Node BuildWithParts(StageThing record, Node parent, int order, int layer)
    {
        var node = Build(record, parent, order + record.order);
        foreach (var part in record.parts) BuildWithParts(part, node, order, layer);
        node.SetLayer(layer);
        return node;
    }

    /// <summary>Adds the animations of an object and its parts, which play as soon as the object is shown.</summary>
    public static void EquipWithParts(Node node, StageThing record, ScriptedStage stage)
    {
        foreach (var part in record.parts) EquipWithParts(node.Child(part.name)!, part, stage);
        Equip(node, record, stage, startsStill: false);
    }

    static Node Build(StageThing record, Node parent, int order)
    {
        var node = new Node(record.name, parent)
        {
            LocalPosition = record.at, LocalScale = new(record.scale), LocalRotation = record.rotation, Active = !record.isHidden,
        };
        var picture = record.sprite.Length > 0 ? Atlas.Get(record.atlas)[record.sprite] : null;
        if (picture == Sprite.Missing) picture = null; // this has been logged, and players needn't see a gap
        if (picture is not null) AddPicture(node, picture, record, order);
        else if (record.size != Vector2.Zero)
            node.Add(new SpriteView { Sprite = Sprite.White, Size = record.size, Color = record.color, Order = order });
        if (record.text is { } text) AddText(node, text, record, order);
        return node;
    }

    static void AddPicture(Node node, Sprite picture, StageThing record, int order)
    {
        if (record.sparks is { } sparks)
        {
            node.Add(new Sparks(StyleOf(sparks, picture)) { Color = record.color, Order = order });
            return;
        }
        node.Add(new SpriteView { Sprite = picture, Color = record.color, Order = order });
        if (record.frames is { } frames) FrameAnimation.Play(node, picture, frames.animTime, frames.loops);
    }

    static SparkStyle StyleOf(SparksRecord sparks, Sprite picture) => new(picture)
    {
        Count = sparks.count, Life = (sparks.life.X, sparks.life.Y), Speed = (sparks.speed.X, sparks.speed.Y),
        Direction = (sparks.direction.X, sparks.direction.Y), Size = (sparks.size.X, sparks.size.Y),
        Gravity = sparks.gravity, EmitSeconds = sparks.over, Loops = sparks.loops,
    };

    /// <summary>Adds the animations and behaviour of an object, once its parts exist.</summary>
    /// <param name="startsStill">Whether the first clip only plays from the start if it loops.</param>
    public static void Equip(Node node, StageThing record, ScriptedStage stage, bool startsStill)
    {
        if (record.clips.Count > 0) node.Add(new Animator { StateMachine = Motions(record, stage, startsStill) });
        foreach (var trigger in record.triggers.Where(trigger => trigger.isSceneTime))
            Tweens.After(stage.Stage, trigger.time, () =>
            {
                if (node.Exists()) node.Add(new RunWhenShown(() => stage.CallVisual(trigger.PickCalls(Dice.Shared), node)));
            });
        if (record.sparks is { loops: true }) node.Get<Sparks>()?.Play();
        if (record.timeMove > 0) node.Add(new MoveToLane { timeMove = record.timeMove });
        if (record.deltaColorChange > 0)
        {
            var film = (node.FindAbove<MapData>() ?? stage.Stage).Film;
            var picture = node.Get<SpriteView>();
            if (film is not null && picture is not null)
                node.Add(new ColorFromVideo { film = film, picture = picture, deltaColorChange = record.deltaColorChange });
        }
        if (record.echo is { } echo) node.Add(new EchoFX { record = echo });
        if (record.gauge is { } gauge && HasClip(record, gauge.animationName))
            node.Add(new HealthBarAnimation { record = gauge, game = stage.Run });
        if (record.counter is { } counter)
        {
            var clip = record.clips.FirstOrDefault()?.name ?? "";
            node.Add(new GameCounter { record = counter, clip = clip, stage = stage });
        }
        if (record.shake is { } shake) node.Add(new ShakeRandom { record = shake });
        if (record.swing is { } swing) node.Add(new MovingLoop { record = swing });
        if (record.timePerLoop != 0) node.Add(new RotationLoop { timePerLoop = record.timePerLoop });
        if (record.follows.Length > 0) node.Add(new Follower { stage = stage, target = record.follows });
        if (record.onBeat.Count > 0)
        {
            var listener = node.Add(new OnBeat { stage = stage, calls = record.onBeat });
            stage.Run.musicController.Add(listener.Node);
        }
        if (record.hideSound.Length > 0)
            node.Add(new LogicTrigger { OnDisableEvent = () => stage.PlayHideSound(record.hideSound) });
    }

    static bool HasClip(StageThing record, string name)
    {
        if (record.clips.Exists(clip => clip.name == name)) return true;
        Log.ErrorOnce($"{record.name} has no clip '{name}' to show health with");
        return false;
    }

    static void AddText(Node node, StageText text, StageThing record, int order)
    {
        var line = new Node("text", node) { LocalScale = MirrorOf(node) / Metrics.PixelsPerUnit }; // texts must not be mirrored
        line.Sized(text.width, text.size * 1.4f);
        var font = text.isTitle ? Theme.Title : Theme.Text;
        var label = line.Add(new Label(font, text.size)
        {
            Color = record.color, Align = Align.Center, Order = order, MinScale = 0.8f,
            Outline = Border, OutlineColor = Theme.Deep,
        });
        node.Add(new TextAnimation
        {
            textUI = label, font = font, isPlayAnimation = text.isPlayAnimation, autoHideWhenFinish = text.autoHideWhenFinish,
            timeDisplayBeforeHide = text.timeDisplayBeforeHide,
        });
    }

    static StateMachine Motions(StageThing record, ScriptedStage stage, bool startsStill)
    {
        var states = record.clips.Select(clip => new MotionState(clip.name, Motion(clip, stage)) { Blend = clip.blend });
        if (startsStill && !record.clips[0].loops) states = states.Prepend(new("", new("", 0, false)));
        var transitions = record.clips.Select(clip => new MotionTransition(null, clip.name, clip.name));
        return new([.. states.DistinctBy(state => state.Name)], [.. transitions]);
    }

    static MotionClip Motion(StageClip clip, ScriptedStage stage) =>
        new(clip.name, clip.length, clip.loops, [.. clip.tracks.Where(track => track.keys.Count > 0).Select(Track)])
        {
            Events = [.. clip.calls.Select(moment => new ClipEvent(moment.time, node => stage.CallVisual(moment.calls, node)))],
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
        _ => Channel.Tint,
    };
}

/// <summary>Runs an action as soon as its object is visible.</summary>
sealed class RunWhenShown(Action what) : Component
{
    protected override void OnStart() => what();
}
