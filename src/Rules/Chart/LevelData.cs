using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>The notes of one run: read from a chart, changed as stage and player want it, and handed out in order of time.</summary>
public sealed partial class LevelData
{
    ChartSetup setup = new();

    /// <summary>The notes as the chart has them, in order of time.</summary>
    public List<BoxBaseData> boxesOriginal { get; private set; } = [];
    /// <summary>The notes to play: copies of the others, at the same places.</summary>
    public List<BoxBaseData> boxes { get; private set; } = [];
    /// <summary>Beats per minute at the start; 0 without a chart.</summary>
    public int bpm { get; private set; }
    /// <summary>Added to the speed of notes.</summary>
    public float offsetSpeed { get; private set; }
    /// <summary>Length that singing gives to a tap.</summary>
    public int minLength { get; private set; }
    /// <summary>What the file says; <see cref="boxes"/> knows how many there are.</summary>
    public int numNote { get; private set; }
    public TempoTimeline Tempo { get; private set; } = TempoTimeline.None;

    public List<BPMInfo> listBPMChanged => Tempo.Spans;
    /// <summary>Seconds of a beat at the start.</summary>
    public float TimePerBeat => 60f / bpm;

    /// <summary>Loads a song's chart by its name. False when there is none to play, not even the tutorial's.</summary>
    public bool Init(string chartName, ChartSetup setup) => Init(ChartFiles.Find(chartName, setup), setup);

    /// <summary>Takes a chart as it is, such as that of a stage's voices.</summary>
    public bool Init(SongChart? chart) => Init(chart, new ChartSetup { IsCombineNote = false });

    public bool Init(SongChart? chart, ChartSetup setup)
    {
        if (chart is null) return false;
        this.setup = setup;
        (bpm, offsetSpeed, minLength, numNote, Tempo) = (chart.Bpm, chart.OffsetSpeed, chart.MinLength, chart.NumNote, chart.Tempo);
        Next = 0;
        boxesOriginal = Copy(chart.Notes);
        if (setup.NoteMapping is { } mapping)
            foreach (var box in boxesOriginal) ConvertId4To7Side(box, mapping);
        ShareNotes();
        boxes = Copy(boxesOriginal);
        ProcessData();
        return true;
    }

    static List<BoxBaseData> Copy(List<BoxBaseData> notes) => [.. notes.Select(note => note.Copy())];

    static void ConvertId4To7Side(BoxBaseData box, NoteMappingData mapping)
    {
        if (box.note_id is < BoxBaseData.Lanes or >= 2 * BoxBaseData.Lanes) return;
        if (box.mustHitSection ? mapping.isConvertPlayerToOpId4_7 : mapping.isConvertOpToPlayerId4_7)
            box.mustHitSection = !box.mustHitSection;
    }

    /// <summary>Charts from elsewhere have notes for the player's singer alone. Who sings the other part has them then, and of two players both do.</summary>
    void ShareNotes()
    {
        if (boxesOriginal.Exists(box => !box.mustHitSection)) return;
        var others = Copy(boxesOriginal);
        foreach (var box in others) box.mustHitSection = false;
        if (setup.TwoPlayers) boxesOriginal = SongChart.InOrder([.. boxesOriginal, .. others]);
        else if (setup.SwapSides) boxesOriginal = others;
    }

    /// <summary>Applies the stage's rules to all notes still to come; again whenever the rules change in mid-song.</summary>
    public void ProcessData()
    {
        if (setup.NoteMapping is { } mapping)
            for (var i = 0; i < boxes.Count; i++)
                if (!boxes[i].isGenerate) ApplyRule(mapping, boxesOriginal[i], boxes[i]);

        if (!setup.IsCombineNote || setup.Difficulty is not (Difficulty.easy or Difficulty.normal)) return;
        var window = TimePerBeat * GameConfig.NUM_BEAT_COMBINE_NOTE;
        if (!setup.TwoPlayers) RowThinner.Thin(boxes, window, setup.SwapSides, setup.Dice);
        else
            foreach (var side in (bool[])[true, false]) RowThinner.Thin(boxes.FindAll(box => box.mustHitSection == side), window, !side, setup.Dice);
    }

    static void ApplyRule(NoteMappingData mapping, BoxBaseData read, BoxBaseData box)
    {
        if (mapping.FindMappingItem(read.note_id, read.note_tag, read.mustHitSection) is not { } rule) return;
        if (box.mappingItem?.mappingNoteType == -1) box.isSkip = false;
        (box.note_id, box.mustHitSection) = (read.note_id, read.mustHitSection);
        rule.ApplyTo(box);
    }

    /// <summary>Place of the next note among <see cref="boxes"/>.</summary>
    public int Next { get; private set; }

    /// <summary>The next note, whether or not its time has come; none after the last.</summary>
    public BoxBaseData? Upcoming => Next < boxes.Count ? boxes[Next] : null;

    /// <summary>Hands out the next note if it starts by the given time. Ask again until there is none.</summary>
    public BoxBaseData? GetNextNote(double time)
    {
        if (Upcoming is not { } note || note.start_time > time) return null;
        note.isGenerate = true;
        Next++;
        return note;
    }

    /// <summary>After a jump of the song, either way: notes up to the time count as handed out, later ones come again.</summary>
    public void JumpTo(double time)
    {
        Next = 0;
        foreach (var box in boxes)
        {
            box.isGenerate = box.start_time <= time;
            if (box.isGenerate) Next++;
        }
    }

    /// <summary>Where notes of one lane and side would overlap at this speed, the earlier is drawn above the later.</summary>
    public void CalculateOffsetSortingOrderForEachNote(float speed)
    {
        var later = new BoxBaseData?[2 * BoxBaseData.Lanes];
        for (var i = boxesOriginal.Count - 1; i >= 1; i--)
        {
            var box = boxesOriginal[i];
            if (box.note_id < 0) continue;
            ref var neighbour = ref later[box.Lane + (box.mustHitSection ? BoxBaseData.Lanes : 0)];
            var overlaps = neighbour is not null && neighbour.start_time * speed - box.start_time * speed < GameConfig.DEFAULT_BOX_SIZE;
            box.offsetSortingOrder = boxes[i].offsetSortingOrder = overlaps ? neighbour!.offsetSortingOrder + 1 : 0;
            neighbour = box;
        }
    }
}
