namespace Hitline.Base.Tests;

[Collection("static state")]
public sealed class LinksTests : IDisposable
{
    public void Dispose() => Links.Reset();

    [Theory]
    [InlineData("https://host.org/a?b=c", true)]
    [InlineData("HTTP://host.org", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("host.org", false)]
    [InlineData("steam://run/1", false)]
    [InlineData("", false)]
    public void Only_web_addresses_are_opened(string address, bool opens)
    {
        var opened = 0;
        Links.Opener = _ => opened++;
        Links.Open(address);
        Assert.Equal(opens, opened == 1);
    }
}
