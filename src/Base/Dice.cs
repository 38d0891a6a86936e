namespace Hitline.Base;

/// <summary>A seeded random number generator that gives the same sequence on every machine.</summary>
public sealed class Dice(ulong seed)
{
    ulong state = seed;

    /// <summary>Shared generator for visuals and sounds. Anything that affects a result uses a generator of its own.</summary>
    public static Dice Shared { get; set; } = new((ulong)DateTime.UtcNow.Ticks);

    /// <summary>A random integer from <paramref name="from"/> (inclusive) to <paramref name="until"/> (exclusive).</summary>
    public int Int(int from, int until) =>
        until <= from ? from : from + (int)(Next() % (ulong)((long)until - from));

    /// <summary>Returns a random number between the two values, both included.</summary>
    public float Float(float from, float to) => from + (to - from) * ((Next() >> 40) / (float)0xFFFFFF);

    public T Pick<T>(IReadOnlyList<T> list) => list[Int(0, list.Count)];

    /// <summary>Picks an item with a probability proportional to its weight; null if no item has a positive weight.</summary>
    public T? Pick<T>(IEnumerable<T> items, Func<T, float> weightOf) where T : class
    {
        var heavy = items.Where(item => weightOf(item) > 0).ToList();
        var left = Float(0, heavy.Sum(weightOf));
        return heavy.Find(item => (left -= weightOf(item)) <= 0) ?? heavy.LastOrDefault();
    }

    // SplitMix64
    ulong Next()
    {
        state += 0x9E3779B97F4A7C15;
        var z = state;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
