using System.Numerics;
using Hitline.Engine;
using Hitline.Rules.Characters;

namespace Hitline.Game.Characters;

/// <summary>
/// Creates the animations of a character from its poses. All clips are one beat long and follow the tempo, except for those that
/// strike a pose.
/// </summary>
static class PuppetMotions
{
    public const string Idle = "Idle", IdleSpeed = "IdleSpeed", DanceLeft = "danceLeft", DanceRight = "danceRight";

    /// <summary>Names by lane. Not every character has all of them.</summary>
    public static readonly string[] Sing = Lanes("Sing"), MissNote = Lanes("MissNote"),
        SingLongStart = Lanes("SingLongStart"), SingLongEnd = Lanes("SingLongEnd"), SingLongSpeed = Lanes("SingLongSpeed");

    static readonly string[] lanes = ["left", "down", "up", "right"];

    /// <summary>Seconds until a pose is reached, at any tempo.</summary>
    const float PoseSeconds = 0.08f;

    /// <summary>
    /// Times in beats: the end of the dip on the beat, the rebound after it and the return to rest, and the end of a held pose's
    /// pulse.
    /// </summary>
    const float DipEnd = 0.15f, Rebound = 0.42f, IdleAgain = 0.85f, SwellEnd = 0.33f;

    /// <summary>
    /// Depth of a held pose's pulse: the scale of the body, and how much remains of the rotation of parts that carry others. In
    /// fast songs the pulse becomes a tremolo, which must not look like shaking.
    /// </summary>
    static readonly Vector2 swell = new(1.05f, 0.95f);
    const float SwellFrom = 0.7f;

    /// <summary>
    /// How far the body, and the parts that hang on it, swing past their rest position after a dip. Hanging parts follow later,
    /// by this fraction of a beat for each part in between.
    /// </summary>
    const float BodySwing = -0.5f, LooseSwing = -0.9f, Lag = 0.06f;

    /// <summary>
    /// For a part that turns over: the time until it is seen edge-on, in beats, and its relative width at that moment.
    /// </summary>
    const float HalfTurnBeats = 0.07f, EdgeWidth = 0.35f;

    /// <summary>
    /// When a pose is sung again: how much of it is left at the start, and for how many seconds the mouth is shut.
    /// </summary>
    const float RepeatFrom = 0.45f, MouthShutSeconds = 0.04f;

    public static StateMachine Of(PuppetRecord puppet)
    {
        List<MotionState> states = [];
        List<MotionTransition> changes = [];
        var maker = new ClipMaker(puppet);
        AddPose(Idle, maker.Dip(Idle, "beat"), IdleSpeed);
        AddDance(DanceLeft, "dance-left");
        AddDance(DanceRight, "dance-right");

        for (var lane = 0; lane < lanes.Length; lane++)
        {
            AddRepeat(Sing[lane], lanes[lane]);
            AddPose(Sing[lane], maker.Still(Sing[lane], lanes[lane]));
            AddReturn(Sing[lane], lanes[lane], SingLongSpeed[lane]);
            AddPose(SingLongStart[lane], maker.Held(SingLongStart[lane], "hold-" + lanes[lane]), SingLongSpeed[lane]);
            AddPose(SingLongEnd[lane], maker.Return(SingLongEnd[lane], "hold-" + lanes[lane]), SingLongSpeed[lane]);
            changes.Add(new(null, MissNote[0], Trigger: MissNote[lane]));
        }
        states.Add(new(MissNote[0], maker.Still(MissNote[0], "miss")) { Blend = PoseSeconds });
        AddReturn(MissNote[0], "miss", SingLongSpeed[0]);
        return new(states, changes);

        void AddPose(string name, MotionClip clip, string? speed = null)
        {
            states.Add(new(name, clip) { Blend = PoseSeconds, SpeedParameter = speed });
            changes.Add(new(null, name, Trigger: name));
        }

        void AddDance(string name, string pose)
        {
            if (!puppet.poses.ContainsKey(pose)) return;
            states.Add(new(name, maker.Dip(name, pose)) { Blend = PoseSeconds, SpeedParameter = IdleSpeed });
        }

        // Repeated notes on one lane would look like a still picture, so the pose relaxes a little before each of them.
        void AddRepeat(string first, string pose)
        {
            var name = first + "Again";
            states.Add(new(name, maker.Repeat(name, pose)) { Blend = MouthShutSeconds });
            foreach (var from in new[] { first, first + "Return", name }) changes.Add(new(from, name, Trigger: first));
            changes.Add(new(name, first + "Return"));
        }

        void AddReturn(string from, string pose, string speed)
        {
            var name = from + "Return";
            states.Add(new(name, maker.Return(name, pose)) { SpeedParameter = speed });
            changes.Add(new(from, name));
        }
    }

    static string[] Lanes(string name) => [.. Enumerable.Range(0, 8).Select(lane => name + lane)];

    /// <summary>A pose at a time within a clip, or a fraction of the way from idle to that pose.</summary>
    readonly record struct Stop(float Time, string Pose, float Weight = 1, Ease Ease = Ease.InOutSine);

    sealed class ClipMaker(PuppetRecord puppet)
    {
        readonly PuppetPose idle = puppet.poses.GetValueOrDefault("idle", new());
        readonly List<PuppetPart> moving =
            [.. puppet.parts.Where(part => !part.face && puppet.poses.Values.Any(pose => pose.parts.ContainsKey(part.name)))];
        readonly List<PuppetPart> faces = [.. puppet.parts.Where(part => part.face)];

        public MotionClip Still(string name, string pose) => Make(name, PoseSeconds, new Stop(0, pose));

        public MotionClip Repeat(string name, string pose) => Make(name, PoseSeconds,
            new(0, pose, RepeatFrom),
            new(MouthShutSeconds, pose, (RepeatFrom + 1) / 2, Ease.InQuad),
            new(PoseSeconds, pose, 1, Ease.OutQuad));

        public MotionClip Dip(string name, string pose) => Make(name, 1,
            new(0, pose),
            new(DipEnd, pose),
            new(Rebound, pose, BodySwing),
            new(IdleAgain, "idle"));

        /// <summary>Returns to idle. The mouth closes half-way; the eyes change only at the end.</summary>
        public MotionClip Return(string name, string pose) => Make(name, 1,
            new(0, pose),
            new(0.5f, pose, 0.5f, Ease.InQuad),
            new(1, "idle", 1, Ease.OutQuad));

        public MotionClip Held(string name, string pose)
        {
            var clip = Make(name, 1, new Stop(0, pose));
            for (var i = 0; i < clip.Tracks.Length; i++)
            {
                var track = clip.Tracks[i];
                var held = track.Keys[0].Value;
                if (track.Channel == Channel.Scale && track.Path == "body") Swing(held * new Vector4(swell, 0, 0));
                else if (track.Channel == Channel.Rotation && CarriesOthers(track.Path)) Swing(held * SwellFrom);

                void Swing(Vector4 low) => clip.Tracks[i] = track with
                {
                    Keys = [new(0, held), new(SwellEnd * 0.4f, low, Ease.InOutSine), new(SwellEnd, held, Ease.InOutSine)],
                };
            }
            return clip;

            bool CarriesOthers(string path)
            {
                var name = path.Split('/')[^1];
                return moving.Exists(part => part.parent == name);
            }
        }

        MotionClip Make(string name, float length, params Stop[] stops)
        {
            List<Track> tracks = [];
            foreach (var part in moving)
            {
                var path = PathOf(part);
                tracks.Add(new(path, Channel.Rotation, Keys(part, transform => new(transform.turn, 0))));
                tracks.Add(new(path, Channel.Position, Keys(part, transform => part.at + new Vector2(transform.x, transform.y))));
                tracks.Add(new(path, Channel.Scale, Keys(part, transform => new(transform.scaleX, transform.scaleY))));
            }
            foreach (var face in faces)
                tracks.Add(new(PathOf(face), Channel.Active, [.. stops.Select(stop => Visibility(face.name, stop))]));
            return new(name, length, false, [.. tracks]);

            KeyFrame Visibility(string face, Stop stop) => new(stop.Time, FaceOf(stop, face).Contains(face) ? 1 : 0);

            // A part that is mirrored between two poses turns over like a sheet of paper: its values change while it is narrow.
            KeyFrame[] Keys(PuppetPart part, Func<PartTransform, Vector2> value)
            {
                List<KeyFrame> keys = [];
                for (var i = 0; i < stops.Length; i++)
                {
                    var stop = stops[i];
                    var time = stop.Time;
                    var weight = stop.Weight;
                    var transform = PoseOf(stop).TransformOf(part.name);
                    var last = i > 0 ? PoseOf(stops[i - 1]).TransformOf(part.name) : transform;
                    if (last.scaleX * transform.scaleX < 0)
                    {
                        var middle = stops[i - 1].Time + HalfTurnBeats;
                        var x = (last.x + transform.x) / 2;
                        keys.Add(new(middle, value(last with { x = x, scaleX = last.scaleX * EdgeWidth }), Ease.InQuad));
                        keys.Add(new(middle, value(transform with { x = x, scaleX = transform.scaleX * EdgeWidth })));
                        keys.Add(new(middle + HalfTurnBeats, value(transform), Ease.OutQuad));
                    }
                    var rest = idle.TransformOf(part.name);
                    if (rest.scaleX * transform.scaleX < 0) weight = 1; // a part can't be half mirrored
                    else if (weight < 0 && DepthOf(part) > 0)
                    {
                        time += Lag * DepthOf(part);
                        weight = transform.scaleX == 1 ? LooseSwing : 0; // a swollen throat must not shrink below its normal size
                    }
                    keys.Add(new(time, Vector2.Lerp(value(rest), value(transform), weight), stop.Ease));
                }
                return [.. keys];
            }
        }

        PuppetPose PoseOf(Stop stop) => puppet.poses.GetValueOrDefault(stop.Pose, idle);

        List<string> FaceOf(Stop stop, string face)
        {
            var isMouthShut = stop.Weight <= 0.5f && face.StartsWith("mouth", StringComparison.Ordinal);
            return isMouthShut ? idle.faces : PoseOf(stop).faces;
        }

        int DepthOf(PuppetPart part) => PathOf(part).Count(letter => letter == '/');

        string PathOf(PuppetPart part)
        {
            var parent = puppet.parts.Find(other => other.name == part.parent);
            return parent is null ? part.name : $"{PathOf(parent)}/{part.name}";
        }
    }
}
