using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Stages;

/// <summary>The script in a stage's file: the things on the stage, and what happens there during the song.</summary>
public sealed class StageScript
{
    /// <summary>The things on the stage, in the order in which they are drawn.</summary>
    public List<StageThing> things = [];

    /// <summary>All things and their parts, each after the thing that holds it.</summary>
    public IEnumerable<StageThing> AllThings => things.SelectMany(thing => thing.SelfAndParts);

    public List<NoteEventItem> listNoteEvents = [];
    public List<AutoEvent> autoEvents = [];

    /// <summary>Files of the content folder with events from elsewhere. Only used if no item has a time of its own.</summary>
    public string asset = "", eventJsonV2 = "", eventLua = "";
    public bool isConvertEventV1ToV2;

    /// <summary>Whether a screen shake changes position, rotation and scale.</summary>
    public bool isShakePostion = true, isShakeRotation, isShakeScale;

    /// <summary>Rules for notes that an event can apply, by name.</summary>
    public Dictionary<string, NoteMappingData> noteMappings = [];

    /// <summary>A second health in whole numbers, which only events change; null for none.</summary>
    public PlayerHealthRecord? playerHealth2;

    /// <summary>A word puzzle that an event can open; null for none.</summary>
    public PuzzleRecord? puzzle;

    /// <summary>Scenes before the song, after it and after a loss, in order: things with a dialogue, film or clip.</summary>
    public List<StageThing> listStartAnimation = [], listEndAnimation = [], listLoseAnimation = [];

    /// <summary>The picture of a loss. Its first clip plays at once, its clip "Confirm" when the player continues.</summary>
    public StageThing? animCustomGameOver;

    /// <summary>The things on the stage and all scenes before and after the song.</summary>
    public IEnumerable<StageThing> Everything => things
        .Concat(listStartAnimation)
        .Concat(listEndAnimation)
        .Concat(listLoseAnimation)
        .Append(animCustomGameOver)
        .OfType<StageThing>();

    /// <summary>Other stages that replace this one during the song, in order; and how many of them are kept ready.</summary>
    public List<TimingMap> listMapId = [];
    public int mapPoolSize = 5;

    /// <summary>Returns the first item that a note or a time of the song triggers; null if there is none.</summary>
    /// <param name="isPlayers">Whether the note or event is on the player's side in the chart.</param>
    public NoteEventItem? Find(EventTriggerType question, int id, string? tag, bool isPlayers)
    {
        foreach (var item in listNoteEvents)
        {
            if (item.eventType != question) continue;
            if (item.noteID != NoteEventItem.ID_FOR_ALL_NOTE && item.noteID != id) continue;
            if (item.noteTag == tag && item.mustHitSection == isPlayers) return item;
        }
        return null;
    }

    /// <summary>Returns the item that defines an event of the song: always the first of several with the same tag.</summary>
    public NoteEventItem? Find(NoteEventData songEvent) =>
        Find(EventTriggerType.DATA_MUSIC_TRIGGER, songEvent.Id, songEvent.Tag, songEvent.MustHitSection);

    /// <summary>
    /// Whether a note must be avoided, because touching it triggers an event. Only notes of the player's side in the
    /// chart can be like this, whoever sings that side.
    /// </summary>
    public bool IsTrap(BoxBaseData note) =>
        note.mustHitSection && Find(EventTriggerType.TOUCHED_NOTE, note.note_id, note.note_tag, true) is not null;
}

public sealed class TimingMap
{
    /// <summary>Song time in seconds at which the stage appears. The first one is there from the start.</summary>
    public float time;
    /// <summary>Name of a file in content/maps, without extension.</summary>
    public string mapId = "";
}

public sealed class PlayerHealthRecord : IChecked
{
    public int maxHealth = 20, currentHealth = 20;
    public List<PlayerHealthChange> listHealthChangeTrigger = [];

    public void Check(Action<string> report)
    {
        if (maxHealth >= 1) return;
        report("needs a maxHealth above 0");
        maxHealth = 1;
    }
}

/// <summary>Makes calls whenever the second health is set to a value in a range, including both ends.</summary>
public sealed class PlayerHealthChange
{
    public int minHealth, maxHealth;
    public List<string> calls = [];
}
