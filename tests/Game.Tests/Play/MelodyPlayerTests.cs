using Hitline.Engine;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

public sealed class MelodyPlayerTests : RunTest
{
    readonly List<float> heard = [];

    [Fact]
    public void The_players_singer_is_silent_after_a_missed_note_until_the_next_hit()
    {
        Play("sideways");
        Game.musicController.musicPlayer.SetVolume(voice: false, 0);
        var first = Game.CurrentRun.Lanes.All.First(note => note.Side == Side.Player).Start;
        RunUntil(() => Game.CurrentRun.Now > first + 0.5);
        Assert.Equal(0, LoudestOf(1.5));
        Game.AutoPlay();
        Run(0.5);
        Assert.True(LoudestOf(1.5) > 0.02);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [InlineData(true, "pinch")] // three stages, each with its own singers
    public void Singers_who_join_during_the_song_are_heard_unless_their_voice_is_off(bool isOn, string? borrowed = null)
    {
        if (borrowed is not null) BorrowedSongs.Stages.Use(BorrowedSongs.Stages.Resources.First(stage => stage.id == borrowed));
        Rules.Storage.PlayerDataStore.IsVoiceOn("rio").Value = false;
        Rules.Storage.PlayerDataStore.IsVoiceOn("klatch").Value = isOn;
        SettingController.SfxVolume.Value = 0;
        Replace("MusicData/sideways_Voices.mp3", 1, _ => 0);
        Play("sideways");
        Game.AutoPlay();
        Game.SeekToTime(70);
        Game.musicController.musicPlayer.SetVolume(voice: false, 0);
        RunUntil(() => Game.mapData.opPlayer!.Id == "klatch-hat");
        var soon = Game.CurrentRun.Now + 0.5;
        var first = Game.CurrentRun.Lanes.All.First(note => note.Side == Side.Opponent && note.Start > soon).Start;
        RunUntil(() => Game.CurrentRun.Now > first);
        Assert.Equal(isOn, LoudestOf(0.3) > 0.02);
    }

    float LoudestOf(double seconds)
    {
        heard.Clear();
        AudioTest.Record(heard);
        Run(seconds);
        return heard.Max(Math.Abs);
    }

    [Fact]
    public void A_negative_maximum_note_length_does_not_silence_the_melody()
    {
        Play("sideways");
        Game.mapData.Record.voiceBpmMaxTime = -1;
        Game.AutoPlay();
        AudioTest.Record(heard);
        Game.musicController.musicPlayer.SetVolume(voice: false, 0);
        RunUntil(() => heard.Exists(sample => Math.Abs(sample) > 0.02));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(400)]
    public void Sung_notes_stay_in_time_with_the_music_whatever_note_delay_is_set(int delay)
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
        var began = player.GetTime();
        AudioTest.Record(heard);
        Run(0.6);
        var onset = began + heard.FindIndex(sample => Math.Abs(sample) > 0.002) / (double)Mixer.Rate;
        Assert.Equal(first, onset, 0.004);
    }
}
