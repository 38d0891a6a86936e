using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Stages;
using Hitline.Rules.Stages;

namespace Hitline.Game.Tests;

public sealed class StageClockTests : RunTest
{
    [Fact]
    public void Slowing_down_the_game_slows_music_and_notes_equally()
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
    public void Stage_animations_stay_in_sync_after_a_revival_or_a_sound_device_change(bool isLost)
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
    public void A_stage_object_used_as_the_game_over_animation_plays_after_a_loss()
    {
        var clip = OpenWithSign();
        RunUntil(() => Game.CurrentRun.Now > 1);
        ((ScriptedStage)Game.Script).CallAll(["ChangeCustomGameOver(sign)"]);
        LoseAllHealth();
        RunUntil(() => Ui.GameOverFlow.gGameOver.Node.Active);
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
                { "minHealth": 1, "maxHealth": 1, "calls": ["AddGameScore(100)"] },
                { "minHealth": 10, "maxHealth": 10, "calls": ["AddGameScore(7)"] }] },
              "things": [{ "name": "sign", "atlas": "run", "sprite": "warning", "at": [0, 1],
                "clips": [{ "name": "swing", "loops": true, "tracks": [
                  { "channel": "Rotation", "keys": [{ "value": [0] }, { "time": 60, "value": [60] }] }] }] }]
            }
            """));
        Game.Script.Begin();
        return ((ScriptedStage)Game.Script).Find("sign")!.Get<Animator>()!;
    }

    [Fact]
    public void A_pause_stops_stage_animations_and_blocks_changes_of_the_second_health()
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
    public void The_camera_keeps_its_focus_on_an_object_for_the_full_time_despite_a_pause()
    {
        OpenWithSign();
        RunUntil(() => Game.CurrentRun.Now >= 1);
        ((ScriptedStage)Game.Script).CallAll(["UnFocusGameObjectIn(1)", "FocusGameObject(sign)"]);
        Run(1);
        var position = Game.background.LocalPosition;
        Game.PauseGame();
        Game.ResumeGame();
        RunUntil(() => Game.isPlaying);
        Assert.Equal((-1, -1), (position.Y, Game.background.LocalPosition.Y));
        Run(2);
        Assert.Equal(0, Game.background.LocalPosition.Y);
    }
}
