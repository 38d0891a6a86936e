using Hitline.Studio.Music.Voices;

namespace Hitline.Studio.Music.Score;

/// <summary>The part that a line of the score belongs to.</summary>
public enum Part
{
    Opponent,
    Player,
    Lead, // the band's melody; only its fills are tapped, in the hardest chart
}

/// <summary>One note of a singer or of the lead instrument. Times are in seconds, the key is a MIDI key.</summary>
/// <param name="Beat">Beats from the bar's start, before swing.</param>
public sealed record Note(Part Part, double Start, double End, int Key, string Syllable, double Beat, int Bar, bool EndsPhrase)
{
    public double Length => End - Start;
}

/// <summary>A tap that nobody sings: the stage gives its tag a meaning, such as a note that hurts.</summary>
/// <param name="Column">0 to 3 for the four lanes, 4 to 7 for the same lanes as a second group.</param>
public sealed record SpecialTap(double Start, double Length, int Column, string Tag, int Bar);

/// <summary>A whole piece as read from its score.</summary>
public sealed class Song
{
    public required string Id { get; init; }
    public string Title = "";

    /// <summary>Difficulty of the charts, from 0 to 10: how closely they follow the singers.</summary>
    public int Grade = 5;

    /// <summary>Whether the piece loops. It then has no charts, and its echoes continue over the seam.</summary>
    public bool Loops;

    /// <summary>Whether voices and band share one file, for songs whose catalogue entry has no vocals.</summary>
    public bool OneTrack;

    /// <summary>Whether charts are written as a compact track instead of sections.</summary>
    public bool CompactCharts;

    /// <summary>Whether charts name the sides the other way round, for songs whose catalogue entry swaps them back.</summary>
    public bool SwapsSides;

    public Dictionary<Part, Voice> Cast = new() { [Part.Opponent] = Voice.Named("corvan"), [Part.Player] = Voice.Named("rio") };
    public List<Bar> Bars = [];
    public List<Note> Notes = [];
    public List<SpecialTap> SpecialTaps = [];
    public double Length;

    public bool IsSung => Notes.Any(note => note.Part != Part.Lead);
    public IEnumerable<Note> NotesOf(Part part) => Notes.Where(note => note.Part == part);
}
