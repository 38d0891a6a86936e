using Hitline.Studio.Music.Voices;

namespace Hitline.Studio.Music.Score;

/// <summary>Who a line of the score belongs to.</summary>
public enum Part
{
    Opponent,
    Player,
    Lead, // the band's tune; nobody taps it, but the hardest chart borrows its fills
}

/// <summary>One note of a singer or of the lead instrument. Times in seconds, the key as MIDI counts it.</summary>
/// <param name="Beat">Counted from the bar's start, before swing.</param>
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

    /// <summary>0 to 10: how closely the charts follow the singers.</summary>
    public int Grade = 5;

    /// <summary>The piece goes round: it has no charts, and its echoes run over the seam.</summary>
    public bool Loops;

    /// <summary>Voices and band share one file, for songs whose catalogue entry has no vocals.</summary>
    public bool OneTrack;

    /// <summary>Charts are written as a compact track instead of sections.</summary>
    public bool CompactCharts;

    /// <summary>Charts name the sides the other way round, for songs whose catalogue entry turns them back.</summary>
    public bool SwapsSides;

    public Dictionary<Part, Voice> Cast = new() { [Part.Opponent] = Voice.Named("corvan"), [Part.Player] = Voice.Named("rio") };
    public List<Bar> Bars = [];
    public List<Note> Notes = [];
    public List<SpecialTap> SpecialTaps = [];
    public double Length;

    public bool IsSung => Notes.Any(note => note.Part != Part.Lead);
    public IEnumerable<Note> NotesOf(Part part) => Notes.Where(note => note.Part == part);
}
