using Hitline.Rules.Chart;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>One note of a chart.</summary>
/// <param name="Time">Seconds from the song's start.</param>
/// <param name="Hold">Length in seconds; 0 for a tap.</param>
/// <param name="Column">0 to 3 for the four lanes, 4 to 7 for the same lanes as a second group.</param>
/// <param name="Key">MIDI key of the sung note, for stages whose singers sing along with the chart.</param>
public sealed record Tap(double Time, double Hold, int Column, int Bar, bool IsPlayers, int Key, string Tag = "")
{
    public int Lane => Column % BoxBaseData.Lanes;

    /// <summary>How important the tap is to the tune. Where notes are too dense, the least important are dropped first.</summary>
    public double Weight { get; init; }

    public static Tap Of(Note note, double hold, int lane) =>
        new(note.Start, hold, lane, note.Bar, note.Part != Part.Opponent, note.Key) { Weight = WeightOf(note) };

    public static double WeightOf(Note note) =>
        WeightOfBeat(note.Beat) + Math.Min(2, note.Length * 3) + (note.EndsPhrase ? 1.5 : 0);

    static double WeightOfBeat(double beat)
    {
        if (beat == 0) return 4;
        if (beat % 2 == 0) return 3;
        if (beat % 1 == 0) return 2.4;
        return beat % 0.5 == 0 ? 1 : 0;
    }
}
