using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Play;

public class FoodTableTests : FreshGame
{
    static readonly FoodRecord dish = new();

    static FoodTable Lay(int songs, float healthFactor = 1) =>
        new(3, [.. Enumerable.Range(0, songs).Select(number => new Song { id = $"song-{number}" })], new Dice(1), healthFactor);

    [Fact]
    public void Songs_get_harder_and_repeat_only_after_all_others_were_played()
    {
        var table = Lay(songs: 4);
        var (played, difficulties) = (new List<string>(), new List<Difficulty>());
        for (var i = 0; i < 8; i++)
        {
            var disk = table.disks[0];
            Assert.True(table.Open(disk));
            played.Add(disk.song.id);
            difficulties.Add(table.Difficulty);
            table.Serve(dish, speedRate: 1);
            Assert.True(table.Eat(disk));
        }
        Assert.Equal([Difficulty.easy, Difficulty.normal, Difficulty.hard, Difficulty.easy], difficulties.Take(4));
        var rest = table.disks.Skip(1).Select(disk => disk.song.id);
        Assert.Equal(4, played.Skip(2).Take(4).Concat(rest).Distinct().Count());
        Assert.Equal(8, table.totalDisk);
    }

    [Fact]
    public void No_other_plate_can_be_opened_or_eaten_during_a_song()
    {
        var table = Lay(songs: 5);
        table.Open(table.disks[0]);
        table.Serve(dish, speedRate: 1);
        table.Open(table.disks[1]);
        Assert.Equal((false, false, false), (table.Eat(table.disks[0]), table.Open(table.disks[2]), table.Eat(table.disks[1])));
        table.Serve(dish, speedRate: 1);
        Assert.Equal((true, false), (table.Eat(table.disks[0]), table.Open(table.disks[1])));
    }

    [Fact]
    public void Only_eating_restores_health_and_health_carries_over_between_songs()
    {
        var table = Lay(songs: 3);
        Assert.Equal((15f, 100f), (table.Health.Current, table.Health.Max));
        Assert.Equal(30, Lay(songs: 3, healthFactor: 2).Health.Current);
        table.Open(table.disks[0]);
        var test = new TestRun("1:0 2:1~1 5:2", health: table.Health);
        test.Tap(1, 0);
        test.Down(2, 1);
        test.Run.Advance(8);
        Assert.Equal(14, table.Health.Current);
        table.Serve(dish, speedRate: 1.9f);
        table.Eat(table.disks[0]);
        Assert.Equal(18, table.Health.Current);
        table.Health.Overheal(100);
        table.Health.Decrease(1, 0);
        Assert.Equal(117, table.Health.Current); // eating can exceed the maximum
    }

    [Fact]
    public void Without_songs_there_are_no_plates() => Assert.Empty(Lay(songs: 0).disks);

    [Theory]
    [InlineData("mosslin", "Seaweed Dumpling")]
    [InlineData("klatch", "Brave Pepper")]
    [InlineData("vesper", "Moon Rice")]
    [InlineData("corvan", "Midnight Pudding")]
    [InlineData("corvan", "Moon Rice", "last-lantern")]
    public void Each_opponent_serves_the_dish_of_the_stage_or_one_of_its_own_colour(
        string opponent, string food, string song = "pay-the-crow")
    {
        var dish = StageRecord.Load(song, "").dish;
        Assert.Equal(food, FoodList.Load().GetFood(CastRecord.Load(opponent).healthBarColor, new Dice(1), dish).name);
    }

    [Fact]
    public void Excerpts_of_a_song_are_cut_where_the_singer_changes()
    {
        var level = TestRun.Level("1:0 op3:0 5:0 op40:0 41:0 op42:0");
        for (var seed = 1ul; seed < 20; seed++)
        {
            var part = PlayRange.BetweenSingers(level, 30, 60, new Dice(seed));
            Assert.Contains(part, (PlayRange[])[new(2.99, 41), new(39.99, 60), new(41.99, 60)]);
        }
        Assert.Equal(new PlayRange(2.99, 20), PlayRange.BetweenSingers(level, 30, 20, new Dice(1)));
    }
}
