using System.Numerics;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Stages;

/// <summary>A thing on a stage: a picture, a text, or a place that holds others.</summary>
public sealed class StageThing
{
    public string name = "";
    /// <summary>A page of content/art and one of its pictures; empty for none.</summary>
    public string atlas = "", sprite = "";
    /// <summary>The picture is the first of several, drawn frame by frame.</summary>
    public FramesRecord? frames;
    /// <summary>A plain rectangle of this width and height, in units of the world.</summary>
    public Vector2 size;
    /// <summary>A line of text stands here, empty at first.</summary>
    public StageText? text;
    /// <summary>A talk, as a file of content/maps without its ending. Only in what is shown before and after a song.</summary>
    public string dialogue = "";
    /// <summary>One line of the talk, drawn at random; and whether it goes on by itself, a second after each line.</summary>
    public bool isRandomText, autoRun;
    /// <summary>Files of Audio/ that lines of the talk can name as the speaker's voice.</summary>
    public List<string> listCustomSound = [];
    /// <summary>A file of content/films without its ending, which covers the screen, with the parts over it. Only there, too, and only in the story.</summary>
    public string film = "";
    /// <summary>Units of the world from the middle of the screen, or from the thing that holds it; y up.</summary>
    public Vector2 at;
    /// <summary>Where <see cref="at"/> counts from. At an edge of the screen, whatever its shape, it stays there when the camera moves; not for parts.</summary>
    public ScreenAnchor anchor = ScreenAnchor.MIDDLE_CENTER;
    public float scale = 1, rotation;
    public Color color = Color.White;
    /// <summary>Above 0 in front of the singers, and higher ones in front of lower.</summary>
    public int order = -1;
    /// <summary>Right before that layer of the backdrop, counted from 0; below 0 before all of it.</summary>
    public int layer = -1;
    /// <summary>How much of the camera's movement it shows: 1 stands in the world, 0 always at the same place of the screen.</summary>
    public float share = 1;
    /// <summary>Until an event shows it. What is hidden triggers nothing until then.</summary>
    public bool isHidden;
    /// <summary>Once what holds it was hidden, it doesn't come back with it; only an event shows it again.</summary>
    public bool staysHidden;
    /// <summary>What hangs on it, and moves with it.</summary>
    public List<StageThing> parts = [];
    /// <summary>The first one plays from the start if it loops.</summary>
    public List<StageClip> clips = [];

    // When it calls operations
    public List<TimeMusicTrigger> triggers = [];
    public List<StartTrigger> starts = [];
    /// <summary>When the accuracy in percent, or the share of health that is left, enters a band.</summary>
    public List<GameValueChangeEventData> accuracy = [], health = [];
    public StageButton? button;
    public CounterRecord? counter;
    /// <summary>Called on every beat, in the time of frames: what changes the result can't be called then.</summary>
    public List<string> onBeat = [];
    /// <summary>A file of Audio/ that is heard when the thing goes out of sight while the song plays.</summary>
    public string hideSound = "";

    // How it moves by itself
    public EchoRecord? echo;
    public GaugeRecord? gauge;
    public ShakeRecord? shake;
    public SwingRecord? swing;
    public SparksRecord? sparks;
    /// <summary>Seconds of a full turn, against the clock, again and again; below 0 the other way round.</summary>
    public float timePerLoop;
    /// <summary>A thing or a singer beside which it stays, a little late.</summary>
    public string follows = "";
    /// <summary>Above 0 it takes the colour of the stage's film, whenever a part of it has changed by more than this, of 255.</summary>
    public int deltaColorChange;
    /// <summary>Seconds in which it goes to a lane.</summary>
    public float timeMove;

    /// <summary>Itself and all its parts.</summary>
    public IEnumerable<StageThing> Whole => parts.SelectMany(part => part.Whole).Prepend(this);
}

/// <summary>A point of the screen.</summary>
public enum ScreenAnchor
{
    TOP_LEFT = 0, TOP_CENTER = 1, TOP_RIGHT = 2,
    MIDDLE_LEFT = 3, MIDDLE_CENTER = 4, MIDDLE_RIGHT = 5,
    BOTTOM_LEFT = 6, BOTTOM_CENTER = 7, BOTTOM_RIGHT = 8,
}

/// <summary>How pictures follow each other, from the first on whenever they come into sight.</summary>
public sealed class FramesRecord : IChecked
{
    const float Shortest = 0.01f;

    /// <summary>Seconds for which each is seen.</summary>
    public float animTime = 0.1f;
    /// <summary>They begin anew after the last one; else that one stays.</summary>
    public bool loops;

    public void Check(Action<string> report)
    {
        if (animTime >= Shortest) return;
        report($"shows pictures for {animTime} seconds, and {Shortest} are the least");
        animTime = Shortest;
    }
}

/// <summary>How a line of text on a stage looks.</summary>
public sealed class StageText : IChecked
{
    const float Largest = 400;

    /// <summary>Letters as large as in headings.</summary>
    public bool isTitle;
    public float size = 44;
    /// <summary>Pixels of an upright screen that it may take.</summary>
    public float width = 960;
    /// <summary>Letters come one after the other.</summary>
    public bool isPlayAnimation = true;
    /// <summary>The line goes once it has stood for so many seconds.</summary>
    public bool autoHideWhenFinish = true;
    public int timeDisplayBeforeHide = 1;

    // Every letter is drawn once in its size
    public void Check(Action<string> report)
    {
        if (size is > 0 and <= Largest) return;
        report($"has letters of size {size}, and {Largest} is the most");
        size = Math.Clamp(size, 1, Largest);
    }
}

public class TimedCalls
{
    public float time;
    public List<string> calls = [];
}

/// <summary>Calls operations at a second of the song, or as soon as its thing is shown after that.</summary>
public sealed class TimeMusicTrigger : TimedCalls
{
    /// <summary>So many of the calls, drawn anew each time; below 1 all.</summary>
    public int numTriggerRandom;
    /// <summary>Seconds since the scene was opened, in the time of frames: what changes the result can't be called then.</summary>
    public bool isSceneTime;

    public List<string> Drawn(Dice dice) => numTriggerRandom < 1 ? calls : [.. calls.TakeRandom(numTriggerRandom, dice)];
}

/// <summary>Calls operations before the song, in these modes, at these difficulties and qualities of the picture; empty lists mean all.</summary>
public sealed class StartTrigger
{
    public List<GameMode> gameModes = [];
    public List<Difficulty> difficultyLevels = [];
    public List<int> qualityLevels = [];
    public List<string> calls = [];
}

/// <summary>Calls operations when a value of the run comes to lie from one bound up to, but without, the other.</summary>
public sealed class GameValueChangeEventData
{
    public float min, max;
    public List<string> calls = [];
}

/// <summary>The thing can be pressed.</summary>
public sealed class StageButton
{
    public List<string> onTap = [], onTapUp = [];
    /// <summary>The press isn't for the notes behind it.</summary>
    public bool isPreventTouchNoteBehide = true;
    public bool ignoreWhenPauseGame = true, ignoreWhenGameOver = true;
}

/// <summary>The thing counts, and shows how far it has come: its first clip stands still at the share of the way.</summary>
public sealed class CounterRecord
{
    /// <summary>Where the clip begins and ends.</summary>
    public float minCount, maxCount;
    /// <summary>What a thing with a text says at each new count, such as "{0} left".</summary>
    public string text = "";
    /// <summary>The first range that holds a new count, bounds included, calls its operations.</summary>
    public List<GameCounterEvent> listEvents = [];
}

public sealed class GameCounterEvent
{
    public float countMin, countMax;
    public List<string> calls = [];
}

/// <summary>The thing leaves fading pictures of itself behind.</summary>
public sealed class EchoRecord
{
    /// <summary>Seconds between two, and until one has faded.</summary>
    public float timeBtwSpawns = 0.1f, timeExist = 0.5f;
    public Color colorChange = Color.White;
}

/// <summary>A clip stands still at the share of health that is left.</summary>
public sealed class GaugeRecord
{
    public string animationName = "";
    public bool runWhenIncrease = true, runWhenDescrease = true, isReverse;
}

/// <summary>The thing trembles, waits, and trembles again.</summary>
public sealed class ShakeRecord
{
    /// <summary>Seconds of the pause, drawn once between the two, and of the trembling.</summary>
    public float minTime = 3, maxTime = 6, timeShake = 1;
    /// <summary>Degrees.</summary>
    public float strengthRotate = 70;
}

/// <summary>The thing swings from side to side.</summary>
public sealed class SwingRecord
{
    /// <summary>Units to each side, and radians a second: 2 is a swing to and fro in 3.14 seconds.</summary>
    public float range = 3, speed = 2;
}

/// <summary>The thing's picture flies about in small pieces, such as steam. Pairs are the least and the most.</summary>
public sealed class SparksRecord : IChecked
{
    const int MostPieces = 1000;

    public int count = 12;
    /// <summary>Seconds of a piece, units a second, degrees against the clock from the right, shares of the picture's size from start to end.</summary>
    public Vector2 life = new(1, 2), speed = new(0.2f, 0.5f), direction = new(0, 360), size = new(1, 1);
    /// <summary>Added to the upward speed in each second.</summary>
    public float gravity;
    /// <summary>Seconds over which they appear.</summary>
    public float over;
    /// <summary>From the start, and without end.</summary>
    public bool loops;

    public void Check(Action<string> report)
    {
        if (count is >= 0 and <= MostPieces) return;
        report($"has {count} pieces, and 0 to {MostPieces} can fly");
        count = Math.Clamp(count, 0, MostPieces);
    }
}
