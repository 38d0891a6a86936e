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

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Clips_are_in_step_again_after_a_loss_and_with_another_sound_device(bool isLost)
    {
        var clip = OpenWithSign();
        RunUntil(() => Game.CurrentRun.Now > 8);
        var ahead = clip.Time - Game.CurrentRun.Now;
        if (isLost)
        {
            LoseAllHealth();
            Run(3);
            Game.Revival(half: false);
        }
        else Game.Clock.ChangeDevice();
        Run(1);
        Game.startGame();
        RunUntil(() => Game.CurrentRun.Now > 9);
        Assert.Equal(ahead, clip.Time - Game.CurrentRun.Now, 0.1);
    }

    [Fact]
    public void A_thing_that_is_the_picture_of_a_loss_moves_then()
    {
        var clip = OpenWithSign();
        RunUntil(() => Game.CurrentRun.Now > 1);
        ((ScriptedStage)Game.Script).CallAll(["ChangeCustomGameOver(sign)"]);
        LoseAllHealth();
        RunUntil(() => Ui.AfterLoss.gGameOver.Node.Active);
        Run(1);
        Assert.Equal(1, clip.Time, 0.1);
    }

    /// <summary>Opens a song on whose stage a sign swings for a minute. The stage also has a second health bar.</summary>
    Animator OpenWithSign()
    {
        OpenSong("pay-the-crow");
        Game.Setup.Stage.script = new RecordReader("stage").Read<StageScript>(Json.Parse("""
            {
              "playerHealth2": { "maxHealth": 20, "currentHealth": 9, "listHealthChangeTrigger": [
                { "minHealth": 1, "maxHealth": 1, "calls": ["AddGameScore(100)"] }, { "minHealth": 10, "maxHealth": 10, "calls": ["AddGameScore(7)"] }] },
              "things": [{ "name": "sign", "atlas": "run", "sprite": "warning", "at": [0, 1],
                "clips": [{ "name": "swing", "loops": true, "tracks": [{ "channel": "Rotation", "keys": [{ "value": [0] }, { "time": 60, "value": [60] }] }] }] }]
            }
            """));
        Game.Script.Begin();
        return ((ScriptedStage)Game.Script).Find("sign")!.Get<Animator>()!;
    }

    [Fact]
    public void A_pause_stops_clips_until_the_song_goes_on_and_holds_the_second_health()
    {
        var clip = OpenWithSign();
        var script = (ScriptedStage)Game.Script;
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

    [Fact]
    public void The_camera_looks_at_a_thing_to_the_end_also_after_a_pause()
    {
        OpenWithSign();
        RunUntil(() => Game.CurrentRun.Now >= 1);
        ((ScriptedStage)Game.Script).CallAll(["UnFocusGameObjectIn(1)", "FocusGameObject(sign)"]);
        Run(1);
        var place = Game.background.LocalPosition;
        Game.PauseGame();
        Game.ResumeGame();
        RunUntil(() => Game.isPlaying);
        Assert.Equal((-1, -1), (place.Y, Game.background.LocalPosition.Y));
        Run(2);
        Assert.Equal(0, Game.background.LocalPosition.Y);
    }
}
