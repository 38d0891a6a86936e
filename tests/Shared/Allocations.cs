namespace Hitline.Tests;

/// <summary>Proves that something done over and over allocates nothing.</summary>
static class Allocations
{
    /// <summary>
    /// Bytes that this thread allocates in the quietest of several rounds: what allocates by itself does so in each,
    /// while the runtime allocates now and then as it improves the code in use.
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
