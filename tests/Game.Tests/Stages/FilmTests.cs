using Hitline.Engine;

namespace Hitline.Game.Tests;

public sealed class FilmTests : RunTest
{
    readonly Film expected = Film.Open("ferry")!;

    [Fact]
    public void The_bank_passes_the_ferry_in_time_with_the_song()
    {
        OpenSong("faster-ferryman");
        FilmShowsTheSong();
        RunUntil(() => Game.isPlaying && Game.musicController.GetCurrentTimePlay() > 4);
        FilmShowsTheSong();

        Press(Key.Escape);
        FilmShowsTheSong();
        Run(2);
        FilmShowsTheSong();
        Press(Key.Escape);
        RunUntil(() => Game.isPlaying);
        Run(1);
        FilmShowsTheSong();

        Game.SeekToTime(50);
        Run(0.5);
        FilmShowsTheSong();
        LoseAllHealth();
        Game.Revival(half: false);
        RunUntil(() => Game.isPlaying);
        Run(3);
        FilmShowsTheSong();
    }

    [Fact]
    public void The_water_shines_in_the_colours_of_the_film()
    {
        Play("faster-ferryman");
        Game.SeekToTime(20);
        Run(0.1);
        var shine = Game.mapData.Node.FindAll<SpriteView>().First(picture => picture.Node.Name == "shine");
        var evening = shine.Color;
        Game.SeekToTime(40);
        Run(0.1);
        Assert.True(shine.Color.R < evening.R * 0.8f, $"by night {shine.Color}, in the evening {evening}");
    }

    void FilmShowsTheSong()
    {
        expected.Show(Game.musicController.GetCurrentTimePlay());
        Assert.True(expected.Pixels.AsSpan().SequenceEqual(Game.mapData.Film!.Pixels), $"at {Game.musicController.GetCurrentTimePlay()}");
    }
}
