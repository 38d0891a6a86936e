using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Tests.Chart;

public sealed class MapConfigTests : FreshGame
{
    [Theory]
    [InlineData(0, Difficulty.hard, -1f, -1f)]
    [InlineData(0, Difficulty.hell, 2f, 3f)]
    [InlineData(2, Difficulty.easy, 0f, -1f)]
    [InlineData(2, Difficulty.hard, -1f, -1f)]
    [InlineData(2, Difficulty.hell, 2f, 3f)]
    [InlineData(4, Difficulty.hell, 4f, -1f)]
    public void Difficulties_use_the_nearest_entry_and_hell_has_its_own_damage(
        int entries, Difficulty difficulty, float damage, float speed)
    {
        MapConfig[] configs = [new() { enemyDamage = 0 }, new(), new(), new() { enemyDamage = 4 }];
        var stage = new MapDataConfigV2 { difficultyConfigs = [.. configs[..entries]] };
        var config = stage.GetCurrentConfig(difficulty);
        Assert.Equal((damage, speed), (config.enemyDamage, config.minSpeed));
        Assert.Equal(entries == 0 ? -1 : configs[Math.Min(2, entries - 1)].enemyDamage,
            stage.GetCurrentConfig(Difficulty.hard).enemyDamage);
    }

    [Fact]
    public void Only_values_that_are_set_override_those_of_the_stage()
    {
        var (damage, floor) = (7f, 9);
        new MapConfig { enemyDamage = 0 }.ApplyTo(ref damage, ref floor);
        Assert.Equal((0f, 9), (damage, floor));
    }
}
