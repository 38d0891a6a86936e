namespace Hitline.Rules.Stages;

/// <summary>What triggers a scripted event: something that happens to a note, or a time in the song.</summary>
public enum EventTriggerType { GENERATE_NOTE = 0, TOUCHED_NOTE = 1, DATA_MUSIC_TRIGGER = 2, MISS_NOTE = 3, NONE = 4 }

/// <summary>What an event does in addition to the operations that it calls.</summary>
public enum EventActionType
{
    None = 0, Add_Camera_Zoom = 1, Play_Animation = 2, Change_Character = 3, Lyric = 4, Screen_Shake = 5, Change_Scroll_Speed = 6,
    Add_Map_Zoom = 7, Set_Cam_Zoom = 8,
}

/// <summary>One scripted event of a stage: when it comes, and what it does then.</summary>
public sealed class NoteEventItem
{
    /// <summary>Matches every note.</summary>
    public const int ID_FOR_ALL_NOTE = -2;

    public EventTriggerType eventType = EventTriggerType.DATA_MUSIC_TRIGGER;

    /// <summary>Operations to call, such as "SetCameraZoom(1.1:0.5)".</summary>
    public List<string> onTrigger = [];

    /// <summary>Seconds between the trigger of the event and its effect.</summary>
    public float delayTime;

    // The notes or song events that trigger this item
    public int noteID = ID_FOR_ALL_NOTE;
    public string noteTag = "";
    public bool mustHitSection = true;

    // The event's name and values in files from elsewhere
    public string eventName = "", eventData1 = "", eventData2 = "", eventData3 = "";

    public EventActionType triggerType;
    public string mappingEventData1 = "", mappingEventData2 = "", mappingEventData3 = "";
    /// <summary><see cref="mappingEventData2"/> in every language, in the order of the game's languages.</summary>
    public List<string> mappingEventData2List = [];

    /// <summary>Whether the note that triggers this event is kept from appearing.</summary>
    public bool ignoreGenerateNote;

    /// <summary>Times at which the event happens, in seconds, in quarter beats and in beats.</summary>
    public List<float> startTimes = [];
    public List<int> curSteps = [], curBeats = [];

    /// <summary>Text by which to find the item in the stage's file: its first call, one of its values, or its action.</summary>
    public string DisplayName
    {
        get
        {
            string[] texts = [.. onTrigger, mappingEventData2, mappingEventData1, $"{triggerType}"];
            return texts.First(text => text.Length > 0);
        }
    }

    /// <summary>Returns the events that the item brings into the song, one for each of its times.</summary>
    public IEnumerable<NoteEventData> Events()
    {
        var songEvent = new NoteEventData(noteID, noteTag, eventName, eventData1, eventData2, eventData3, mustHitSection);
        return startTimes.Select(time => songEvent with { StartTime = time })
            .Concat(curSteps.Select(step => songEvent with { Step = step }))
            .Concat(curBeats.Select(beat => songEvent with { Beat = beat }));
    }
}
