namespace Hitline.Rules.Stages;

/// <summary>A motion of a thing and its parts.</summary>
public sealed class StageClip
{
    public string name = "";
    public float length = 1;
    public bool loops;
    /// <summary>Seconds in which things come to its start from wherever they stand.</summary>
    public float blend;
    public List<StageTrack> tracks = [];
    /// <summary>Operations to call while it plays, by the second. Clips go by frames, so they can't call what changes the result.</summary>
    public List<TimedCalls> calls = [];
}

/// <summary>What of a thing a track moves.</summary>
public enum StageChannel { Position, Scale, Rotation, Alpha, Tint }

public sealed class StageTrack
{
    /// <summary>Names of parts down to the one that moves, with slashes; empty for the thing itself.</summary>
    public string path = "";
    public StageChannel channel;
    public List<StageKey> keys = [];
}

/// <summary>A value at a second of the clip, reached by an even or an easing motion.</summary>
public sealed class StageKey
{
    public float time;
    /// <summary>As many numbers as the channel has.</summary>
    public List<float> value = [];
    public bool isEased;
}
