using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Stages;

/// <summary>From the file of a stage: what it has beside its scenery and its singers, and what happens on it while the song runs.</summary>
public sealed class StageScript
{
    /// <summary>In the order in which they are drawn.</summary>
    public List<StageThing> things = [];

    /// <summary>With their parts, each behind what holds it.</summary>
    public IEnumerable<StageThing> AllThings => things.SelectMany(thing => thing.Whole);

    public List<NoteEventItem> listNoteEvents = [];
    public List<AutoEvent> autoEvents = [];

    /// <summary>Events of a song from elsewhere, as files of the content folder. They count when no item has a time of its own.</summary>
    public string asset = "", eventJsonV2 = "", eventLua = "";
    public bool isConvertEventV1ToV2;

    /// <summary>What a shake moves.</summary>
    public bool isShakePostion = true, isShakeRotation, isShakeScale;

    /// <summary>Rules for notes that an event can bring in, by name.</summary>
    public Dictionary<string, NoteMappingData> noteMappings = [];

    /// <summary>A second health in whole numbers, which only events change.</summary>
    public PlayerHealthRecord? playerHealth2;

    /// <summary>A riddle that an event can ask.</summary>
    public PuzzleRecord? puzzle;

    /// <summary>Shown one after the other before the song, after it and after a loss: things with a dialogue, a film or a clip.</summary>
    public List<StageThing> listStartAnimation = [], listEndAnimation = [], listLoseAnimation = [];

    /// <summary>The picture of a loss. Its first clip plays at once, the clip "Confirm" when the player goes on.</summary>
    public StageThing? animCustomGameOver;

    /// <summary>Its things, and those of all that is shown before the song and after it.</summary>
    public IEnumerable<StageThing> Everything =>
        things.Concat(listStartAnimation).Concat(listEndAnimation).Concat(listLoseAnimation).Append(animCustomGameOver).OfType<StageThing>();

    /// <summary>Other stages that take the place of this one, one after the other. So many of them are kept ready.</summary>
    public List<TimingMap> listMapId = [];
    public int mapPoolSize = 5;

    /// <summary>What answers a note, or a moment of the song; the first one that fits.</summary>
    /// <param name="isPlayers">Of the player's side in the chart.</param>
    public NoteEventItem? Find(EventTriggerType question, int id, string? tag, bool isPlayers)
    {
        foreach (var item in listNoteEvents)
            if (item.eventType == question && (item.noteID == NoteEventItem.ID_FOR_ALL_NOTE || item.noteID == id)
                && item.noteTag == tag && item.mustHitSection == isPlayers) return item;
        return null;
    }

    /// <summary>What is done at a moment of the song. Of several events with the same tag only the first one ever is.</summary>
    public NoteEventItem? Find(NoteEventData happening) => Find(EventTriggerType.DATA_MUSIC_TRIGGER, happening.Id, happening.Tag, happening.MustHitSection);

    /// <summary>A note whose touch is answered is to be let pass, whoever sings it. The opponent has none of them.</summary>
    public bool Hurts(BoxBaseData note) => note.mustHitSection && Find(EventTriggerType.TOUCHED_NOTE, note.note_id, note.note_tag, true) is not null;
}

public sealed class TimingMap
{
    /// <summary>Second of the song; the first stage is there from the start.</summary>
    public float time;
    /// <summary>A file of content/maps.</summary>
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

/// <summary>Called whenever health is set to a value between the two, both included.</summary>
public sealed class PlayerHealthChange
{
    public int minHealth, maxHealth;
    public List<string> calls = [];
}
