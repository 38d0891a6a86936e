using Hitline.Engine;
using Hitline.Rules.Chart;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class MelodyTests : RunTest
{
    [Theory]
    [InlineData(0)]
    [InlineData(400)]
    public void Sung_notes_are_heard_with_the_music_however_late_the_player_wants_the_notes_to_tap(int delay)
    {
        SettingController.TimeNoteDelay(SettingController.CurrentAudioOutputDeviceSelected).Value = delay;
        Play("sideways");
        Game.AutoPlay();
        var player = Game.musicController.musicPlayer;
        player.SetVolume(voice: false, 0);
        player.GetAudioSource().Volume = 0;
        RunUntil(() => player.GetTime() > 0);

        var chart = new LevelData();
        chart.Init(ChartFiles.Open(Base.Folder.Content, Game.Setup.Stage.voiceData));
        var first = chart.boxes[0].start_time;
        RunUntil(() => player.GetTime() > first - 0.3);
        List<float> heard = [];
        var began = player.GetTime();
        AudioTest.Record(heard);
        Run(0.6);
        var onset = began + heard.FindIndex(sample => Math.Abs(sample) > 0.002) / (double)Mixer.Rate;
        Assert.Equal(first, onset, 0.01);
    }
}
