using System.Numerics;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Stages;

/// <summary>A thing on a stage: a picture, a text, or an empty node that holds other things.</summary>
public sealed class StageThing
{
    public string name = "";
    /// <summary>A page of content/art and the name of a picture on it; empty for no picture.</summary>
    public string atlas = "", sprite = "";
    /// <summary>Set if the picture is the first of a frame animation.</summary>
    public FramesRecord? frames;
    /// <summary>Width and height of a plain rectangle, in world units; 0 for none.</summary>
    public Vector2 size;
    /// <summary>Set if the thing shows a line of text, which is empty at first.</summary>
    public StageText? text;
    /// <summary>A dialogue, as a file of content/maps without extension. Only for scenes before and after the song.</summary>
    public string dialogue = "";
    /// <summary>Whether to show one random line of the dialogue; and whether to go on by itself, a second after a line.</summary>
    public bool isRandomText, autoRun;
    /// <summary>Files in Audio/ that lines of the dialogue can use as the speaker's voice.</summary>
    public List<string> listCustomSound = [];
    /// <summary>
    /// A film that covers the screen, below the parts, as a file of content/films without extension. Only for scenes
    /// before and after the song, and only in the story.
    /// </summary>
    public string film = "";
    /// <summary>Position in world units from the middle of the screen, or from the thing that holds this one; y up.</summary>
    public Vector2 at;
    /// <summary>
    /// The point from which <see cref="at"/> counts. A thing at an edge of the screen stays there, whatever the shape
    /// of the screen and wherever the camera moves. Not for parts.
    /// </summary>
    public ScreenAnchor anchor = ScreenAnchor.MIDDLE_CENTER;
    public float scale = 1, rotation;
    public Color color = Color.White;
    /// <summary>Drawing order: above 0 in front of the singers, otherwise behind. Higher numbers are further in front.</summary>
    public int order = -1;
    /// <summary>Index of the backdrop layer right behind the thing; below 0 if it is in front of the whole backdrop.</summary>
    public int layer = -1;
    /// <summary>Parallax: 1 for a thing that stands in the world, 0 for one that is fixed on the screen.</summary>
    public float share = 1;
    /// <summary>Whether the thing is hidden until an event shows it. While hidden, it triggers nothing.</summary>
    public bool isHidden;
    /// <summary>Whether the thing stays hidden after its holder was hidden and is shown again, until an event shows it.</summary>
    public bool staysHidden;
    /// <summary>Things that are attached to this one and move with it.</summary>
    public List<StageThing> parts = [];
    /// <summary>Animation clips. The first one plays from the start if it loops.</summary>
    public List<StageClip> clips = [];

    // When it calls operations
    public List<TimeMusicTrigger> triggers = [];
    public List<StartTrigger> starts = [];
    /// <summary>Bands of the accuracy, 0 to 100, and of the health, 0 to 1. Entering one makes its calls.</summary>
    public List<GameValueChangeEventData> accuracy = [], health = [];
    public StageButton? button;
    public CounterRecord? counter;
    /// <summary>Calls made on every beat. They are timed by frames, so they can't be any that change the result.</summary>
    public List<string> onBeat = [];
    /// <summary>A file in Audio/ that is heard when the thing is hidden while the song plays.</summary>
    public string hideSound = "";

    // Automatic movement
    public EchoRecord? echo;
    public GaugeRecord? gauge;
    public ShakeRecord? shake;
    public SwingRecord? swing;
    public SparksRecord? sparks;
    /// <summary>Seconds for each full turn of a thing that turns without end: anticlockwise above 0, clockwise below 0.</summary>
    public float timePerLoop;
    /// <summary>Name of a thing or a singer that this thing follows with a short delay.</summary>
    public string follows = "";
    /// <summary>Above 0, the thing takes on the colour of the stage's film. Changes up to this, of 255, are ignored.</summary>
    public int deltaColorChange;
    /// <summary>Seconds for a move to a lane.</summary>
    public float timeMove;

    /// <summary>The thing and all its parts.</summary>
    public IEnumerable<StageThing> SelfAndParts => parts.SelectMany(part => part.SelfAndParts).Prepend(this);
}

public enum ScreenAnchor
{
    TOP_LEFT = 0, TOP_CENTER = 1, TOP_RIGHT = 2,
    MIDDLE_LEFT = 3, MIDDLE_CENTER = 4, MIDDLE_RIGHT = 5,
    BOTTOM_LEFT = 6, BOTTOM_CENTER = 7, BOTTOM_RIGHT = 8,
}

/// <summary>A frame animation, which starts with its first picture whenever the thing is shown.</summary>
public sealed class FramesRecord : IChecked
{
    const float MinSeconds = 0.01f;

    /// <summary>Seconds for which each picture is shown.</summary>
    public float animTime = 0.1f;
    /// <summary>Whether the animation loops; otherwise it stops on its last frame.</summary>
    public bool loops;

    public void Check(Action<string> report)
    {
        if (animTime >= MinSeconds) return;
        report($"shows each picture for {animTime} seconds; the minimum is {MinSeconds}");
        animTime = MinSeconds;
    }
}

/// <summary>The look of a line of text on a stage.</summary>
public sealed class StageText : IChecked
{
    const float MaxSize = 400;

    /// <summary>Whether the text is in the typeface of headings.</summary>
    public bool isTitle;
    public float size = 44;
    /// <summary>Greatest width of the text, in pixels of an upright screen.</summary>
    public float width = 960;
    /// <summary>Whether the letters appear one after the other.</summary>
    public bool isPlayAnimation = true;
    /// <summary>Whether the text disappears, and after how many seconds.</summary>
    public bool autoHideWhenFinish = true;
    public int timeDisplayBeforeHide = 1;

    // Each letter is drawn once at this size and kept, so the size has a limit
    public void Check(Action<string> report)
    {
        if (size is > 0 and <= MaxSize) return;
        report($"has text of size {size}; it must be above 0 and at most {MaxSize}");
        size = Math.Clamp(size, 1, MaxSize);
    }
}

public class TimedCalls
{
    public float time;
    public List<string> calls = [];
}

/// <summary>Makes calls at a time of the song, or as soon as the thing is shown after that.</summary>
public sealed class TimeMusicTrigger : TimedCalls
{
    /// <summary>How many of the calls are made, chosen at random each time; below 1 for all.</summary>
    public int numTriggerRandom;
    /// <summary>
    /// Whether the time counts from the opening of the scene. It is then measured by frames, so the calls can't be
    /// any that change the result.
    /// </summary>
    public bool isSceneTime;

    public List<string> PickCalls(Dice dice) => numTriggerRandom < 1 ? calls : [.. calls.TakeRandom(numTriggerRandom, dice)];
}

/// <summary>Makes calls before the song, in these modes, difficulties and picture qualities. Empty lists mean all.</summary>
public sealed class StartTrigger
{
    public List<GameMode> gameModes = [];
    public List<Difficulty> difficultyLevels = [];
    public List<int> qualityLevels = [];
    public List<string> calls = [];
}

/// <summary>Makes calls when a value of the run enters a band, from <see cref="min"/> to below <see cref="max"/>.</summary>
public sealed class GameValueChangeEventData
{
    public float min, max;
    public List<string> calls = [];
}

/// <summary>Lets the player press a thing.</summary>
public sealed class StageButton
{
    public List<string> onTap = [], onTapUp = [];
    /// <summary>Whether the thing keeps presses from reaching the notes behind it.</summary>
    public bool isPreventTouchNoteBehide = true;
    public bool ignoreWhenPauseGame = true, ignoreWhenGameOver = true;
}

/// <summary>Gives a thing a counter. Its first clip shows the count, stopped at the matching time of the clip.</summary>
public sealed class CounterRecord
{
    /// <summary>The counts at which the clip starts and ends.</summary>
    public float minCount, maxCount;
    /// <summary>What a thing with a text shows at each new count, such as "{0} left".</summary>
    public string text = "";
    /// <summary>Ranges of the count, including both ends. The first one that contains a new count makes its calls.</summary>
    public List<GameCounterEvent> listEvents = [];
}

public sealed class GameCounterEvent
{
    public float countMin, countMax;
    public List<string> calls = [];
}

/// <summary>Makes a thing leave a trail of fading copies.</summary>
public sealed class EchoRecord
{
    /// <summary>Seconds between two copies, and until a copy has faded.</summary>
    public float timeBtwSpawns = 0.1f, timeExist = 0.5f;
    public Color colorChange = Color.White;
}

/// <summary>Makes a clip show the health that is left, stopped at the matching time of the clip.</summary>
public sealed class GaugeRecord
{
    public string animationName = "";
    public bool runWhenIncrease = true, runWhenDescrease = true, isReverse;
}

/// <summary>Makes a thing shake again and again, with a pause after each shake.</summary>
public sealed class ShakeRecord
{
    /// <summary>Limits in seconds between which the pause is chosen at random, once; and seconds for each shake.</summary>
    public float minTime = 3, maxTime = 6, timeShake = 1;
    /// <summary>Strength of the shake in degrees.</summary>
    public float strengthRotate = 70;
}

/// <summary>Makes a thing swing from side to side.</summary>
public sealed class SwingRecord
{
    /// <summary>Distance to each side in world units, and radians per second: at 2, back and forth takes 3.14 seconds.</summary>
    public float range = 3, speed = 2;
}

/// <summary>A particle effect with the thing's picture, such as steam.</summary>
public sealed class SparksRecord : IChecked
{
    const int MaxPieces = 1000;

    public int count = 12;
    /// <summary>
    /// Limits for a particle's lifetime in seconds, speed in world units per second and direction in degrees
    /// anticlockwise from the right; and its size at the start and the end, as a fraction of the picture's.
    /// </summary>
    public Vector2 life = new(1, 2), speed = new(0.2f, 0.5f), direction = new(0, 360), size = new(1, 1);
    /// <summary>Added to the upward speed each second, in world units per second.</summary>
    public float gravity;
    /// <summary>Seconds over which the particles appear.</summary>
    public float over;
    /// <summary>Whether the effect starts automatically and never ends.</summary>
    public bool loops;

    public void Check(Action<string> report)
    {
        if (count is >= 0 and <= MaxPieces) return;
        report($"has {count} particles; it can have 0 to {MaxPieces}");
        count = Math.Clamp(count, 0, MaxPieces);
    }
}
