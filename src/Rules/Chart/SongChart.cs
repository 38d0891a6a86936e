using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>A song's notes and tempo as its chart file has them, before a stage or a player's choice changes anything.</summary>
public sealed record SongChart
{
    /// <summary>Largest size of a chart file. Larger files aren't read.</summary>
    public const int MaxBytes = 32 << 20;
    public const int MaxNotes = 20_000;
    const int MaxLists = 1_000_000;

    /// <summary>Beats per minute at the start.</summary>
    public required int Bpm { get; init; }
    /// <summary>Added to the speed of notes, in world units per second.</summary>
    public required float OffsetSpeed { get; init; }
    /// <summary>Length of a tap when it is sung.</summary>
    public int MinLength { get; init; }
    /// <summary>How many notes the file says it has.</summary>
    public required int NumNote { get; init; }
    /// <summary>In order of time.</summary>
    public required List<BoxBaseData> Notes { get; init; }
    public required TempoTimeline Tempo { get; init; }
    /// <summary>Faults that were corrected.</summary>
    public IReadOnlyList<string> Faults { get; init; } = [];

    /// <param name="name">Name of the chart for log messages.</param>
    /// <exception cref="FormatException">The text isn't a complete chart; the message names the location.</exception>
    public static SongChart Read(string name, ReadOnlyMemory<byte> utf8)
    {
        var lists = utf8.Span.Count((byte)'[') + utf8.Span.Count((byte)'{');
        if (lists > MaxLists)
            throw new FormatException($"it has {lists} lists and objects; the maximum for a chart is {MaxLists}");
        var file = Json.Parse(utf8);
        var hasSections = utf8.Span.IndexOf("sectionNotes"u8) >= 0 || file["song"]["notes"].IsArray;
        var chart = hasSections ? SectionChart.Read(name, file) : TrackChart.Read(name, file);
        if (chart.Notes.Count > MaxNotes)
            throw new FormatException($"it has {chart.Notes.Count} notes; the maximum for a chart is {MaxNotes}");
        return chart;
    }

    /// <summary>Returns an offset to the speed of notes; 0 if they would stand still, turn round or be gone at once.</summary>
    internal static float Speed(float offset) =>
        offset > -GameConfig.DEFAULT_BOX_SPEED && offset < 100 * GameConfig.DEFAULT_BOX_SPEED ? offset : 0;

    internal static List<BoxBaseData> SortByTime(List<BoxBaseData> notes) => [.. notes.OrderBy(note => note.start_time)];
}
