using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

public sealed class MusicPlayerTests : AudioTest
{
    readonly MusicPlayer player;
    readonly List<string> raised = [];

    public MusicPlayerTests()
    {
        SettingController.MusicVolume.Value = 1;
        player = new Node("player", Scenes.Root).Add<MusicPlayer>();
        player.onLoadMusicCompleted += () => raised.Add("completed");
        player.onLoadMusicError += () => raised.Add("error");
    }

    static Func<int, double> Noise(double level) => i => level * (((uint)i * 2654435761u >> 8) / (double)(1 << 23) - 1);

    [Fact]
    public void Music_and_voice_tracks_stay_in_sync_through_pauses_seeks_and_speed_changes()
    {
        // The voice track is the inverted music, so nothing is heard as long as the two are in step
        Save("MusicData/duet_Inst.mp3", 5, Noise(0.5));
        Save("MusicData/duet_Voices.mp3", 5, Noise(-0.5));
        player.LoadSongAudio(new Song { id = "duet" });
        Assert.Empty(raised);
        Run(0.1);
        Assert.Equal(["completed"], raised);
        Assert.Equal(5, player.GetLength());

        Action[] steps =
        [
            player.Play, player.Pause, player.Play, () => player.ChangeTime(3), () => player.ChangePlaybackSpeed(1.2f),
            player.Pause, () => player.ChangeTime(0.5), player.Play, () => player.ChangePlaybackSpeed(1),
        ];
        foreach (var step in steps)
        {
            step();
            Run(0.2);
        }
        Assert.InRange(player.GetTime(), 0.93, 0.96);
        Assert.Equal(0, Peak(0), 4);

        player.SetVolume(voice: true, 0);
        Run(0.2);
        Assert.True(Level > 0.4);
    }

    [Theory]
    [InlineData(0.3, 0.42)]
    [InlineData(0.1, 0.14)]
    [InlineData(0, 0.42)] // the music of menus is off
    public void Songs_play_a_little_louder_than_menu_music(float menus, double expected)
    {
        SettingController.MusicVolume.Value = menus;
        player.LoadSongAudio(new(), new Sound("flat", [.. Enumerable.Repeat(short.MaxValue, Mixer.Rate)]));
        player.Play();
        Run(0.2);
        Assert.Equal(expected, Level, 2);
    }

    [Fact]
    public void A_finished_voice_track_stays_silent_until_the_song_seeks_back()
    {
        Save("MusicData/duet_Inst.mp3", 3, _ => 0);
        Save("MusicData/duet_Voices.mp3", 1, Sine(440));
        player.LoadSongAudio(new Song { id = "duet" });
        Run(0.1);
        player.Play();
        Run(1.5);
        player.Pause();
        Run(0.1);
        Heard.Clear();
        player.Play();
        Run(0.5);
        Assert.Equal(0, Peak(0));

        player.ChangeTime(0.5);
        Run(0.1);
        Assert.True(Level > 0.9);
    }

    [Fact]
    public void A_missing_track_is_reported_at_once_and_a_damaged_one_after_decoding()
    {
        Save("MusicData/half_Inst.mp3", 1, Sine(440));
        player.LoadSongAudio(new Song { id = "half" });
        Assert.Equal(["error"], raised);

        Folder.Content.Write("MusicData/half_Voices.mp3", "no sound at all"u8);
        player.LoadSongAudio(new Song { id = "half" });
        Assert.Equal(["error"], raised);
        Run(0.1);
        Assert.Equal(["error", "error"], raised);
        player.Play();
        Run(0.1);
        Assert.Equal(0, Peak(0));

        player.LoadSongAudio(new Song { id = "../half", hasVocal = false });
        Assert.Equal(["error", "error", "error"], raised);
    }

    [Fact]
    public void Stages_can_bring_their_own_music_and_a_given_clip_leaves_the_song_unchanged()
    {
        Save("Audio/stage.ogg", 2, Sine(440));
        var song = new Song { id = "any" };
        player.LoadSongAudio(song, new StageRecord { musicInst = "Audio/stage.ogg" });
        Run(0.1);
        Assert.Equal(2, player.GetLength());

        player.LoadSongAudio(song, new Sound("given", new short[Mixer.Rate * 6]));
        Assert.Equal(["completed", "completed"], raised);
        Assert.Equal(3, player.GetLength());
        Assert.True(song.hasVocal);
        Assert.False(player.loadedSong!.hasVocal);
    }

    [Fact]
    public void Only_the_last_requested_song_is_loaded()
    {
        Save("MusicData/one.mp3", 1, Sine(440));
        Save("MusicData/two.mp3", 2, Sine(440));
        player.LoadSongAudio(new Song { id = "one", hasVocal = false });
        player.LoadSongAudio(new Song { id = "two", hasVocal = false });
        Run(0.2);
        Assert.Equal(["completed"], raised);
        Assert.Equal(2, player.GetLength());

        player.Dispose();
        Assert.Equal(0, player.GetLength());
        player.Play();
        player.Pause();
    }

    [Fact]
    public void The_last_chosen_song_is_decoded_before_its_run_requests_it()
    {
        SoundSystem.Main.DecodesAtOnce = false;
        Save("MusicData/one.mp3", 1, Sine(440));
        Save("MusicData/two.mp3", 2, Sine(440));
        var song = new Song { id = "two", hasVocal = false };
        SongTracks.Preload(new Song { id = "one", hasVocal = false }, Difficulty.normal);
        SongTracks.Preload(song, Difficulty.normal);
        Thread.Sleep(500);
        Run();
        player.LoadSongAudio(song);
        Run(2 * FrameSeconds);
        Assert.Equal(["completed"], raised);
    }
}
