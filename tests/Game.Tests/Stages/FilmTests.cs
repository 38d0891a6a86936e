using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Stages;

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

    [Fact]
    public void A_stage_that_comes_later_has_its_film_its_shine_and_its_splash()
    {
        Write("maps/river.json", """
            { "videoPlayer": "ferry", "touchEffect": "touch-dust", "script": { "things": [{ "name": "lamp", "atlas": "run", "sprite": "warning", "deltaColorChange": 5 }] } }
            """);
        Write("maps/pay-the-crow.json", """{ "touchEffect": "touch-sparks", "script": { "listMapId": [{ "mapId": "night-market" }, { "time": 1, "mapId": "river" }] } }""");
        Play("pay-the-crow");
        Assert.Equal((null, "touch-sparks"), (Game.mapData.Film, Splash())); // the song's splash, as the stage has none
        RunUntil(() => Game.CurrentRun.Now > 3);
        FilmShowsTheSong();
        Assert.Equal("touch-dust", Splash());
        Assert.Equal(Game.mapData.Film!.Color.B, ((ScriptedStage)Game.Script).Find("lamp")!.Get<SpriteView>()!.Color.B, 5 / 255f);

        string? Splash()
        {
            Scenes.FindAll<HitEffects>().Single().ShowTouch(default, 0);
            var shown = Scenes.FindAll<SpriteView>().Last(picture => picture.Sprite!.Name == "splash").Sprite!;
            return new[] { "touch-sparks", "touch-dust" }.SingleOrDefault(page => Atlas.Get(page) == shown.Atlas);
        }
    }

    void FilmShowsTheSong()
    {
        expected.Show(Game.musicController.GetCurrentTimePlay());
        Assert.True(expected.Pixels.AsSpan().SequenceEqual(Game.mapData.Film!.Pixels), $"at {Game.musicController.GetCurrentTimePlay()}");
    }
}
