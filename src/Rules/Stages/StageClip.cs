namespace Hitline.Rules.Stages;

/// <summary>An animation clip for a thing and its parts.</summary>
public sealed class StageClip
{
    public string name = "";
    public float length = 1;
    public bool loops;
    /// <summary>Seconds for the transition from the current state to the start of the clip.</summary>
    public float blend;
    public List<StageTrack> tracks = [];
    /// <summary>Operations to call during the clip. It is timed by frames, so they can't be any that change the result.</summary>
    public List<TimedCalls> calls = [];
}

/// <summary>The property of a thing that a track animates.</summary>
public enum StageChannel { Position, Scale, Rotation, Alpha, Tint }

public sealed class StageTrack
{
    /// <summary>Names of parts down to the animated one, separated by slashes; empty for the thing itself.</summary>
    public string path = "";
    public StageChannel channel;
    public List<StageKey> keys = [];
}

/// <summary>A keyframe: a value at a time of the clip, reached linearly or with easing.</summary>
public sealed class StageKey
{
    public float time;
    /// <summary>As many numbers as the channel needs.</summary>
    public List<float> value = [];
    public bool isEased;
}
