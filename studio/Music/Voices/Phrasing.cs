using Hitline.Studio.Music.Score;
using static System.Math;

namespace Hitline.Studio.Music.Voices;

/// <summary>
/// Decides how loud each note is sung: beats, high notes and the middle of a phrase are louder, its end is softer.
/// </summary>
static class Phrasing
{
    /// <summary>Returns the change of volume for each note, in dB. The notes must be in order of time.</summary>
    public static double[] Accents(Note[] notes)
    {
        var accents = new double[notes.Length];
        var from = 0;
        while (from < notes.Length)
        {
            var to = from + 1;
            while (to < notes.Length && !notes[to - 1].EndsPhrase) to++;
            var phrase = notes[from..to];
            var middle = phrase.Average(note => note.Key);
            for (var i = 0; i < phrase.Length; i++) accents[from + i] = Accent(phrase, i, middle);
            from = to;
        }
        return accents;
    }

    static double Accent(Note[] phrase, int i, double middle)
    {
        const double Softest = -4;
        var note = phrase[i];
        var position = phrase.Length == 1 ? 0.5 : (double)i / (phrase.Length - 1);
        var beat = -2.5;
        if (note.Beat == 0) beat = 2;
        else if (note.Beat % 1 == 0) beat = 0.8;
        else if (note.Beat % 0.5 == 0) beat = -2;
        var height = Clamp(0.5 * (note.Key - middle), -3, 3);
        var arc = 2.5 * (Sin(PI * Pow(position, 1.3)) - 0.6);
        double close = note.EndsPhrase && phrase.Length > 1 ? -3 : 0;
        return Max(Softest, beat + height + arc + close + Min(0.8, 3 * note.Length - 0.6));
    }
}
