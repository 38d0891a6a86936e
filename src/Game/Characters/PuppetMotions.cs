using System.Numerics;
using Hitline.Engine;
using Hitline.Rules.Characters;

namespace Hitline.Game.Characters;

/// <summary>
/// Makes the motions of a character from its poses. All clips but the strikes are one beat long, and the tempo sets
/// their speeds.
/// </summary>
static class PuppetMotions
{
    public const string Idle = "Idle", IdleSpeed = "IdleSpeed", DanceLeft = "danceLeft", DanceRight = "danceRight";

    /// <summary>By lane, as far as a character has them.</summary>
    public static readonly string[] Sing = Lanes("Sing"), SingLongStart = Lanes("SingLongStart"), SingLongEnd = Lanes("SingLongEnd"),
        SingLongSpeed = Lanes("SingLongSpeed"), MissNote = Lanes("MissNote");

    static readonly string[] lanes = ["left", "down", "up", "right"];

    /// <summary>Seconds in which a pose is reached, at any tempo.</summary>
    const float Strike = 0.08f;

    /// <summary>Shares of a beat: the dip on the beat and back, and the swell of a held pose.</summary>
    const float DipEnd = 0.15f, IdleAgain = 0.5f, SwellEnd = 0.33f;
    const float Swell = 1.02f;

    public static MotionSet Of(PuppetRecord puppet)
    {
        List<MotionState> states = [];
        List<MotionChange> changes = [];
        var maker = new ClipMaker(puppet);
        AddPose(Idle, maker.Dip(Idle, "beat"), IdleSpeed);
        foreach (var (name, pose) in new[] { (DanceLeft, "dance-left"), (DanceRight, "dance-right") })
            if (puppet.poses.ContainsKey(pose)) states.Add(new(name, maker.Dip(name, pose)) { Blend = Strike, SpeedParameter = IdleSpeed });

        for (var lane = 0; lane < lanes.Length; lane++)
        {
            AddPose(Sing[lane], maker.Still(Sing[lane], lanes[lane]));
            AddReturn(Sing[lane], lanes[lane], SingLongSpeed[lane]);
            AddPose(SingLongStart[lane], maker.Held(SingLongStart[lane], "hold-" + lanes[lane]), SingLongSpeed[lane]);
            AddPose(SingLongEnd[lane], maker.Return(SingLongEnd[lane], "hold-" + lanes[lane]), SingLongSpeed[lane]);
            changes.Add(new(null, MissNote[0], Trigger: MissNote[lane]));
        }
        states.Add(new(MissNote[0], maker.Still(MissNote[0], "miss")) { Blend = Strike });
        AddReturn(MissNote[0], "miss", SingLongSpeed[0]);
        return new(states, changes);

        void AddPose(string name, MotionClip clip, string? speed = null)
        {
            states.Add(new(name, clip) { Blend = Strike, SpeedParameter = speed });
            changes.Add(new(null, name, Trigger: name));
        }

        void AddReturn(string from, string pose, string speed)
        {
            var name = from + "Return";
            states.Add(new(name, maker.Return(name, pose)) { SpeedParameter = speed });
            changes.Add(new(from, name));
        }
    }

    static string[] Lanes(string name) => [.. Enumerable.Range(0, 8).Select(lane => name + lane)];

    sealed class ClipMaker(PuppetRecord puppet)
    {
        readonly PuppetPose idle = puppet.poses.GetValueOrDefault("idle", new());
        readonly List<PuppetPart> moving =
            [.. puppet.parts.Where(part => !part.face && puppet.poses.Values.Any(pose => pose.parts.ContainsKey(part.name)))];
        readonly List<PuppetPart> faces = [.. puppet.parts.Where(part => part.face)];

        public MotionClip Still(string name, string pose) => Make(name, Strike, (0, pose));

        public MotionClip Dip(string name, string pose) => Make(name, 1, (0, pose), (DipEnd, pose), (IdleAgain, "idle"));

        /// <summary>The face stays until the character stands again.</summary>
        public MotionClip Return(string name, string pose) => Make(name, 1, (0, pose), (1, "idle"));

        public MotionClip Held(string name, string pose)
        {
            var clip = Make(name, 1, (0, pose));
            var body = Array.FindIndex(clip.Tracks, track => track.Channel == Channel.Scale && track.Path == "body");
            if (body < 0) return clip;
            var scale = clip.Tracks[body].Keys[0].Value;
            clip.Tracks[body] = clip.Tracks[body] with { Keys = [new(0, scale * Swell), new(SwellEnd, scale, Ease.OutQuad)] };
            return clip;
        }

        MotionClip Make(string name, float length, params (float Time, string Pose)[] stops)
        {
            List<Track> tracks = [];
            var poses = stops.Select(stop => (stop.Time, Pose: puppet.poses.GetValueOrDefault(stop.Pose, idle))).ToList();
            foreach (var part in moving)
            {
                var path = PathOf(part);
                tracks.Add(new(path, Channel.Rotation, Keys(part, place => new(place.turn, 0))));
                tracks.Add(new(path, Channel.Position, Keys(part, place => part.at + new Vector2(place.x, place.y))));
                tracks.Add(new(path, Channel.Scale, Keys(part, place => new(place.scaleX, place.scaleY))));
            }
            foreach (var face in faces)
                tracks.Add(new(PathOf(face), Channel.Active, [.. poses.Select(stop => new KeyFrame(stop.Time, stop.Pose.faces.Contains(face.name) ? 1 : 0))]));
            return new(name, length, false, [.. tracks]);

            // A part that is mirrored on the way jumps half-way through, with all its values at once.
            KeyFrame[] Keys(PuppetPart part, Func<PartPlace, Vector2> value)
            {
                List<KeyFrame> keys = [];
                for (var i = 0; i < poses.Count; i++)
                {
                    var (time, place) = (poses[i].Time, poses[i].Pose.PlaceOf(part.name));
                    if (i > 0 && poses[i - 1].Pose.PlaceOf(part.name) is var last && last.scaleX * place.scaleX < 0)
                    {
                        var middle = (poses[i - 1].Time + time) / 2;
                        keys.Add(new(middle, value(last)));
                        keys.Add(new(middle, value(place)));
                    }
                    keys.Add(new(time, value(place), Ease.InOutSine));
                }
                return [.. keys];
            }
        }

        string PathOf(PuppetPart part) =>
            puppet.parts.Find(other => other.name == part.parent) is { } parent ? $"{PathOf(parent)}/{part.name}" : part.name;
    }
}
