using System.Numerics;
using Hitline.Base;

namespace Hitline.Rules.Stages;

/// <summary>What a stage has beside its scenery and its singers, and what happens on it while the song runs.</summary>
public sealed class StageScript
{
    /// <summary>In the order in which they are drawn.</summary>
    public List<StageThing> things = [];

    public List<NoteEventItem> listNoteEvents = [];

    /// <summary>Events of a song from elsewhere, as files of the content folder. They count when no item has a time of its own.</summary>
    public string asset = "", eventJsonV2 = "", eventLua = "";
    public bool isConvertEventV1ToV2;

    /// <summary>What a shake moves.</summary>
    public bool isShakePostion = true, isShakeRotation, isShakeScale;
}

/// <summary>A thing on a stage: a picture, a text, or a place that holds others.</summary>
public sealed class StageThing
{
    public string name = "";
    /// <summary>A page of content/art and one of its pictures; empty for none.</summary>
    public string atlas = "", sprite = "";
    /// <summary>A line of text stands here, empty at first.</summary>
    public StageText? text;
    /// <summary>Units of the world from the middle of the screen, or from the thing that holds it; y up.</summary>
    public Vector2 at;
    public float scale = 1, rotation;
    public Color color = Color.White;
    /// <summary>Above 0 in front of the singers, and higher ones in front of lower.</summary>
    public int order = -1;
    public bool isHidden;
    /// <summary>What hangs on it, and moves with it.</summary>
    public List<StageThing> parts = [];
    /// <summary>The first one plays from the start if it loops.</summary>
    public List<StageClip> clips = [];
    public List<TimeMusicTrigger> triggers = [];
}

/// <summary>How a line of text on a stage looks.</summary>
public sealed class StageText
{
    /// <summary>Letters as large as in headings.</summary>
    public bool isTitle;
    public float size = 44;
    /// <summary>Pixels of an upright screen that it may take.</summary>
    public float width = 960;
    /// <summary>Letters come one after the other.</summary>
    public bool isPlayAnimation;
    /// <summary>Seconds for which the whole line stands.</summary>
    public float timeDisplayBeforeHide = 1;
}

/// <summary>A motion of a thing and its parts.</summary>
public sealed class StageClip
{
    public string name = "";
    public float length = 1;
    public bool loops;
    public List<StageTrack> tracks = [];
    /// <summary>Operations to call while it plays, by the second.</summary>
    public List<TimedCalls> calls = [];
}

/// <summary>What of a thing a track moves.</summary>
public enum StageChannel { Position, Scale, Rotation, Alpha, Tint, Active }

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

public class TimedCalls
{
    public float time;
    public List<string> calls = [];
}

/// <summary>Calls operations at a second of the song, while its thing is shown.</summary>
public sealed class TimeMusicTrigger : TimedCalls
{
    /// <summary>So many of the calls, drawn by the run's dice; below 1 all.</summary>
    public int numTriggerRandom;
}
