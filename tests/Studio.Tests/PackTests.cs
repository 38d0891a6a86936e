using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Studio.Packs;

namespace Hitline.Studio.Tests;

public class PackTests
{
    [Fact]
    public void Files_that_a_stage_needs_besides_its_pack_are_listed()
    {
        var files = PackFile.Open(PackStudio.Pack("night-market", "night-market"), "night-market");
        var others = PackStudio.FindMissingFiles(files);
        Assert.Contains("stages/market.json", others);
        Assert.Contains("art/stage-things.json", others);
        Assert.DoesNotContain(others, files.ContainsKey);
    }

    [Theory]
    [InlineData(Difficulty.normal, "wingbeat")]
    [InlineData(Difficulty.hard, "wingbeat-hard, wingbeat")]
    [InlineData(Difficulty.hell, "wingbeat-hard, wingbeat")]
    public void The_pack_for_a_difficulty_contains_all_stages_that_the_game_looks_for(Difficulty difficulty, string stages)
    {
        var files = PackFile.Open(PackStudio.Pack("wingbeat", "wingbeat", difficulty), "wingbeat").Keys;
        var packed = files.Where(file => file.StartsWith("maps/") && file.EndsWith(".json"))
            .Order(StringComparer.Ordinal).Select(Path.GetFileNameWithoutExtension);
        Assert.Equal(stages, string.Join(", ", packed));
    }
}
