using Hitline.Rules.Content;
using Hitline.Studio.Packs;

namespace Hitline.Studio.Tests;

public class PackTests
{
    [Fact]
    public void What_a_stage_needs_beside_its_pack_is_named()
    {
        var files = PackFile.Open(PackStudio.Pack("night-market", "night-market"), "night-market");
        var others = PackStudio.NeededBeside(files);
        Assert.Contains("stages/market.json", others);
        Assert.Contains("art/stage-things.json", others);
        Assert.DoesNotContain(others, files.ContainsKey);
    }
}
