using Hitline.Rules.Content;

namespace Hitline.Rules.Tests.Storage;

public class CachedDownloadsTests
{
    [Fact]
    public void Clearing_downloads_continues_after_a_failure_and_reports_it()
    {
        var cleared = 0;
        Assert.False(CachedDownloads.TryAll(() => cleared++, () => throw new IOException("in use"), () => cleared++));
        Assert.Equal(2, cleared);
    }
}
