using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>
/// The notes of one run: read from a chart, adapted to the stage and the player, and handed out in order of time.
/// </summary>
public sealed partial class LevelData
{
    ChartSetup setup = new();

    /// <summary>The notes as the chart has them, in order of time.</summary>
    public List<BoxBaseData> boxesOriginal { get; private set; } = [];
    /// <summary>The notes to play: copies of <see cref="boxesOriginal"/> at the same indices, changed for the run.</summary>
    public List<BoxBaseData> boxes { get; private set; } = [];
    /// <summary>Beats per minute at the start; 0 without a chart.</summary>
    public int bpm { get; private set; }
    /// <summary>Added to the speed of notes, in world units per second.</summary>
    public float offsetSpeed { get; private set; }
    /// <summary>Length of a tap when it is sung.</summary>
    public int minLength { get; private set; }
    /// <summary>Number of notes according to the file. <see cref="boxes"/> has the true number.</summary>
    public int numNote { get; private set; }
    public TempoTimeline Tempo { get; private set; } = TempoTimeline.None;

    public List<BPMInfo> listBPMChanged => Tempo.Spans;
    /// <summary>Seconds per beat at the start.</summary>
    public float TimePerBeat => 60f / bpm;

    /// <summary>Loads a song's chart by its name. Returns false if there is none, not even the tutorial's.</summary>
    public bool Init(string chartName, ChartSetup setup) => Init(ChartFiles.Find(chartName, setup), setup);

    /// <summary>Takes a chart without thinning it out, such as that of a stage's voices.</summary>
    public bool Init(SongChart? chart) => Init(chart, new ChartSetup { IsCombineNote = false });

    public bool Init(SongChart? chart, ChartSetup setup)
    {
        if (chart is null) return false;
        this.setup = setup;
        bpm = chart.Bpm;
        offsetSpeed = chart.OffsetSpeed;
        minLength = chart.MinLength;
        numNote = chart.NumNote;
        Tempo = chart.Tempo;
        Next = 0;
        boxesOriginal = Copy(chart.Notes);
        if (setup.NoteMapping is { } mapping)
            foreach (var box in boxesOriginal) ConvertId4To7Side(box, mapping);
        GiveNotesToOpponent();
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

    /// <summary>
    /// Charts from elsewhere only have notes for the player's singer. Gives these to the opponent's singer if the
    /// player sings that part, and to both singers if there are two players.
    /// </summary>
    void GiveNotesToOpponent()
    {
        if (boxesOriginal.Exists(box => !box.mustHitSection)) return;
        var others = Copy(boxesOriginal);
        foreach (var box in others) box.mustHitSection = false;
        if (setup.TwoPlayers) boxesOriginal = SongChart.SortByTime([.. boxesOriginal, .. others]);
        else if (setup.SwapSides) boxesOriginal = others;
    }

    /// <summary>Applies the stage's rules to all notes still to come. Repeated when the rules change during the song.</summary>
    public void ProcessData()
    {
        if (setup.NoteMapping is { } mapping)
            for (var i = 0; i < boxes.Count; i++)
                if (!boxes[i].isGenerate) ApplyRule(mapping, boxesOriginal[i], boxes[i]);

        if (!setup.IsCombineNote || setup.Difficulty is not (Difficulty.easy or Difficulty.normal)) return;
        var window = TimePerBeat * GameConfig.NUM_BEAT_COMBINE_NOTE;
        if (!setup.TwoPlayers)
        {
            RowThinner.Thin(boxes, window, setup.SwapSides, setup.Dice);
            return;
        }
        foreach (var side in (bool[])[true, false])
            RowThinner.Thin(boxes.FindAll(box => box.mustHitSection == side), window, !side, setup.Dice);
    }

    static void ApplyRule(NoteMappingData mapping, BoxBaseData read, BoxBaseData box)
    {
        if (mapping.FindMappingItem(read.note_id, read.note_tag, read.mustHitSection) is not { } rule) return;
        if (box.mappingItem?.mappingNoteType == -1) box.isSkip = false;
        box.note_id = read.note_id;
        box.mustHitSection = read.mustHitSection;
        rule.ApplyTo(box);
    }

    /// <summary>Index of the next note in <see cref="boxes"/>.</summary>
    public int Next { get; private set; }

    /// <summary>The next note, even if its time hasn't come yet; null after the last.</summary>
    public BoxBaseData? Upcoming => Next < boxes.Count ? boxes[Next] : null;

    /// <summary>Hands out the next note if it starts by the given time, or null. Call this until it returns null.</summary>
    public BoxBaseData? GetNextNote(double time)
    {
        if (Upcoming is not { } note || note.start_time > time) return null;
        note.isGenerate = true;
        Next++;
        return note;
    }

    /// <summary>Moves to another time after a jump: notes up to then count as handed out, later ones come again.</summary>
    public void JumpTo(double time)
    {
        Next = 0;
        foreach (var box in boxes)
        {
            box.isGenerate = box.start_time <= time;
            if (box.isGenerate) Next++;
        }
    }

    /// <summary>Puts the earlier note on top where notes of one lane and side overlap at this speed.</summary>
    public void CalculateOffsetSortingOrderForEachNote(float speed)
    {
        var later = new BoxBaseData?[2 * BoxBaseData.Lanes];
        for (var i = boxesOriginal.Count - 1; i >= 1; i--)
        {
            var box = boxesOriginal[i];
            if (box.note_id < 0) continue;
            ref var neighbour = ref later[box.Lane + (box.mustHitSection ? BoxBaseData.Lanes : 0)];
            var overlaps = neighbour is not null
                && neighbour.start_time * speed - box.start_time * speed < GameConfig.DEFAULT_BOX_SIZE;
            box.offsetSortingOrder = boxes[i].offsetSortingOrder = overlaps ? neighbour!.offsetSortingOrder + 1 : 0;
            neighbour = box;
        }
    }
}
