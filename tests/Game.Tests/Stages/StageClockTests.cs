using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Stages;
using Hitline.Rules.Stages;

namespace Hitline.Game.Tests;

public sealed class StageClockTests : RunTest
{
    [Fact]
    public void A_song_is_heard_as_slowly_as_its_notes_come()
    {
        Play("pay-the-crow");
        RunUntil(() => Game.CurrentRun.Now > 1);
        ((ScriptedStage)Game.Script).CallAll(["changeGameSpeed(0.5:0)"]);
        Run(0.2);
        var (now, heard) = (Game.CurrentRun.Now, Game.musicController.GetCurrentTimePlay());
        Run(1);
        Assert.Equal(0.5, Game.CurrentRun.Now - now, 0.01);
        Assert.Equal(Game.CurrentRun.Now - now, Game.musicController.GetCurrentTimePlay() - heard, 1e-6);
    }

    [Fact]
    public void A_pause_stops_clips_until_the_song_goes_on_and_holds_the_second_health()
    {
        OpenSong("pay-the-crow");
        Game.Setup.Stage.script = new RecordReader("stage").Read<StageScript>(Json.Parse("""
            {
              "playerHealth2": { "maxHealth": 20, "currentHealth": 9, "listHealthChangeTrigger": [
                { "minHealth": 1, "maxHealth": 1, "calls": ["AddGameScore(100)"] }, { "minHealth": 10, "maxHealth": 10, "calls": ["AddGameScore(7)"] }] },
              "things": [{ "name": "sign", "atlas": "run", "sprite": "warning",
                "clips": [{ "name": "swing", "loops": true, "tracks": [{ "channel": "Rotation", "keys": [{ "value": [0] }, { "time": 60, "value": [60] }] }] }] }]
            }
            """));
        Game.Script.Begin();
        var script = (ScriptedStage)Game.Script;
        var clip = script.Find("sign")!.Get<Animator>()!;
        RunUntil(() => Game.CurrentRun.Now >= 1);
        Game.PauseGame();
        Run(0.5);
        script.CallAll(["SetPlayerHealth2(1)"]);
        var (time, song) = (clip.Time, Game.CurrentRun.Now);
        Game.ResumeGame();
        RunUntil(() => Game.isPlaying);
        Assert.Equal(time, clip.Time, 1);
        Run(0.5);
        Assert.InRange(clip.Time, time + 0.4, time + 0.6);
        script.CallAll(["ChangePlayerHealth2(1)"]);
        Assert.Equal(7, Game.score);
    }
}
