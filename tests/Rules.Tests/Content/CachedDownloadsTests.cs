using Hitline.Rules.Content;

namespace Hitline.Rules.Tests.Content;

public class CachedDownloadsTests
{
    [Fact]
    public void ClearingGoesOnPastAFailureAndReportsIt()
    {
        var cleared = 0;
        Assert.False(CachedDownloads.TryAll(() => cleared++, () => throw new IOException("in use"), () => cleared++));
        Assert.Equal(2, cleared);
    }
}
