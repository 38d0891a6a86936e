using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>
/// Tests small files that could crash the game, or stop a song from starting. The log must say what is wrong, and the song must
/// be playable.
/// </summary>
public sealed class HostileContentTests : RunTest
{
    [Theory]
    [InlineData("cast/klatch.voice.json",
        """[{ "key": 2147483647 }, { "key": 2147483647 }]""", 2, "sideways")] // two singers use this file
    [InlineData("maps/pay-the-crow.json", """
        { "script": { "playerHealth2": { "maxHealth": -1 }, "listNoteEvents": [
            { "noteTag": "a", "startTimes": [0], "onTrigger": ["SetPlayerHealth2(5)"] }] } }
        """)]
    [InlineData("maps/pay-the-crow.json", """
        { "script": {
            "playerHealth2": { "listHealthChangeTrigger": [
                { "maxHealth": 20, "calls": ["SetPlayerHealth2(5)", "SetPlayerHealth2(6)"] }] },
            "listNoteEvents": [{ "noteTag": "a", "startTimes": [0], "onTrigger": ["SetPlayerHealth2(4)"] }] } }
        """)]
    [InlineData("maps/pay-the-crow.json", """
        { "script": { "things": [{ "name": "a",
            "counter": { "maxCount": 9, "listEvents": [{ "countMax": 99999, "calls": ["a.Count(1)"] }] },
            "starts": [{ "calls": ["a.Count(1)"] }] }] } }
        """)]
    [InlineData("maps/pay-the-crow.json",
        """{ "script": { "things": [{ "atlas": "run", "sprite": "warning", "sparks": { "count": -5 } }] } }""")]
    [InlineData("maps/pay-the-crow.json",
        """{ "script": { "things": [{ "atlas": "run", "sprite": "warning", "sparks": { "count": 2000000000 } }] } }""")]
    [InlineData("maps/pay-the-crow.json", """
        { "script": { "things": [
            { "name": "a", "text": { "size": 1000000 }, "starts": [{ "calls": ["a.Write(Hello)"] }] }] } }
        """)]
    [InlineData("maps/pay-the-crow.json",
        """{ "script": { "things": [{ "name": "a", "starts": [{ "calls": ["a.RotateObject(0,0,90:1e-30:-1)"] }] }] } }""", 0)]
    [InlineData("maps/pay-the-crow.json", """{ "noteMappingData": { "dataOffsetTime": 1e30 } }""")]
    [InlineData("maps/pay-the-crow.json", """{ "noteMappingData": { "dataOffsetTime": -1e30 } }""")]
    [InlineData("maps/pay-the-crow.json", """{ "noteMappingData": { "dataOffsetTime": "NaN" } }""", 2)] // nor is it a number
    public void Invalid_content_is_logged_and_the_song_still_plays(
        string file, string text, int errors = 1, string song = "pay-the-crow")
    {
        Write(file, text);
        Play(song);
        RunUntil(() => Game.CurrentRun.Now >= 0.1);
        Assert.True(Game.isPlaying);
        ExpectErrors(errors);
    }

    [Fact]
    public void Cyclic_character_parts_are_logged_and_the_character_still_appears()
    {
        Write("cast/knot.puppet.json", """
            { "atlas": "cast-rio", "parts": [{ "name": "a", "parent": "b" }, { "name": "b", "parent": "a" }],
                "poses": { "idle": { "parts": { "a": {} } } } }
            """);
        Write("cast/knot.json", "{}");
        Write("maps/pay-the-crow.json", """{ "opPlayer": { "character": "knot" } }""");
        Play("pay-the-crow");
        Assert.Equal(("knot", true), (Game.mapData.opPlayer!.Id, Game.mapData.opPlayer.IsActive));
        ExpectErrors(1);
    }

    [Fact]
    public void A_song_that_fails_to_load_returns_to_the_menu_with_a_toast()
    {
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        var damaged = new SongChart { Bpm = 100, OffsetSpeed = 0, NumNote = 1, Notes = null!, Tempo = null! };
        LevelController.ins.Choose(LevelController.ins.Choice with { customChart = damaged });
        Open(LevelController.GetSceneGameName());
        Run(0.5);
        Assert.Equal((SceneNames.SCENE_MODE_SELECT, null), (Scenes.Active, GameController.THIS));
        Assert.Single(Scenes.FindAll<Toast>());
        ExpectErrors(1);
    }
}
