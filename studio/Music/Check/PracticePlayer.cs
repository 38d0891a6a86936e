using Hitline.Rules.App;
using Hitline.Rules.Chart;

namespace Hitline.Studio.Music.Check;

/// <summary>
/// An imperfect player. The more taps a second a chart asks for beyond their pace, the less exact they are and the
/// oftener they tap a wrong lane.
/// </summary>
/// <param name="pace">Taps a second that they follow with ease.</param>
public sealed class PracticePlayer(double pace, Random random)
{
    const double Perfect = .08, Good = .12, Cool = .144, Reach = .21; // seconds around a note
    const int MostHealth = 30;

    double strain, lastTap = -9, accuracy;
    int health = MostHealth / 2, notes;

    public readonly record struct Result(bool Survives, double Accuracy);

    public static Result Play(SongChart chart, Difficulty difficulty, double pace, int seed) =>
        new PracticePlayer(pace, new Random(seed)).Play(chart, difficulty);

    /// <summary>The slowest pace with which most runs end well. It says how hard a chart is.</summary>
    public static double PaceFor(SongChart chart, Difficulty difficulty)
    {
        const double Enough = .85;
        const int Runs = 15;
        double slow = .2, fast = 12;
        while (fast - slow > .02)
        {
            double pace = (slow + fast) / 2;
            var runs = Enumerable.Range(0, Runs).Select(seed => Play(chart, difficulty, pace, seed));
            if (runs.Count(run => run.Survives && run.Accuracy >= Enough) > Runs / 2) fast = pace;
            else slow = pace;
        }
        return fast;
    }

    Result Play(SongChart chart, Difficulty difficulty)
    {
        foreach (var note in chart.Notes.Where(note => note.note_tag == ""))
        {
            if (note.mustHitSection) Tap(note.start_time);
            else if (difficulty == Difficulty.hell) health = Math.Max(health - GameConfig.HELL_MODE_ENEMY_DAMAGE, Math.Min(health, GameConfig.HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH));
            if (health <= 0) return new(false, accuracy / notes);
        }
        return new(true, accuracy / notes);
    }

    void Tap(double time)
    {
        const double Memory = 1.2; // seconds in which hands recover
        strain = strain * Math.Exp(-(time - lastTap) / Memory) + 1 / (Memory * pace);
        lastTap = time;
        notes++;

        double late = Math.Abs(Normal() * (.028 + .030 * strain * strain));
        bool slips = random.NextDouble() < .008 + .05 * Math.Max(0, strain - .6);
        bool misses = slips || late > Reach;
        accuracy += misses ? 0 : late <= Perfect ? 1 : late <= Good ? .75 : late <= Cool ? .5 : .25;
        health = Math.Min(MostHealth, health + (slips ? -2 : misses ? -1 : 1)); // a slip is a wrong press, and a miss as well
    }

    double Normal() => Math.Sqrt(-2 * Math.Log(1 - random.NextDouble())) * Math.Cos(2 * Math.PI * random.NextDouble());
}
