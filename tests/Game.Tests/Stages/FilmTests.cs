using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Stages;

namespace Hitline.Game.Tests;

public sealed class FilmTests : RunTest
{
    readonly Film expected = Film.Open("ferry")!;

    [Fact]
    public void The_film_of_a_stage_stays_in_sync_with_the_song()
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
    public void Water_reflections_take_the_colours_of_the_film()
    {
        Play("faster-ferryman");
        Game.SeekToTime(20);
        Run(0.1);
        var shine = Game.mapData.Node.FindAll<SpriteView>().First(picture => picture.Node.Name == "shine");
        var evening = shine.Color;
        Game.SeekToTime(40);
        Run(0.1);
        Assert.True(shine.Color.R < evening.R * 0.8f, $"the reflection is {shine.Color} at night and {evening} in the evening");
    }

    [Fact]
    public void A_stage_entered_during_the_song_has_its_own_film_light_and_touch_effect()
    {
        Write("maps/river.json", """
            { "videoPlayer": "ferry", "touchEffect": "touch-dust", "script": { "things": [
                { "name": "lamp", "atlas": "run", "sprite": "warning", "deltaColorChange": 5 }] } }
            """);
        Write("maps/pay-the-crow.json", """
            { "touchEffect": "touch-sparks", "script": { "listMapId": [
                { "mapId": "night-market" }, { "time": 1, "mapId": "river" }] } }
            """);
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
        Assert.True(expected.Pixels.AsSpan().SequenceEqual(Game.mapData.Film!.Pixels),
            $"the film shows another picture at {Game.musicController.GetCurrentTimePlay()} s");
    }
}
