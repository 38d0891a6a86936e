namespace Hitline.Tests;

/// <summary>Measures whether repeated work allocates memory.</summary>
static class Allocations
{
    /// <summary>
    /// Returns the fewest bytes that this thread allocates in any of several rounds. Work that allocates does so in every round,
    /// while the runtime allocates only now and then, when it optimises code.
    /// </summary>
    public static long Least(Action round, int rounds = 10)
    {
        var least = long.MaxValue;
        for (var i = 0; i < rounds; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            round();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
