using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Config;

namespace Hitline.Game.Tests;

public sealed class AudioManagerTests : AudioTest
{
    static AudioManager2 Manager => AudioManager2.Instance;

    static Sound Tune(double hertz, double seconds = 20)
    {
        var samples = new short[(int)(seconds * Mixer.Rate)];
        for (var i = 0; i < samples.Length; i++) samples[i] = (short)(32767 * Math.Sin(2 * Math.PI * hertz * i / Mixer.Rate));
        return new("tune", samples, channels: 1);
    }

    [Fact]
    public void Muting_keeps_the_volume_and_switching_music_back_on_restores_the_default_volume()
    {
        Assert.NotNull(Manager);
        Assert.Equal((0.3f, 0.5f, 0.5f),
            (Prefs.GetFloat("MUSIC_VOLUME_KEY"), Prefs.GetFloat("SFX_VOLUME_KEY"), Prefs.GetFloat("VOICES_VOLUME_KEY")));

        Manager.PlayBGMusic(Tune(200), fade: false);
        Run(0.1);
        Assert.Equal(0.3, Level, 2);
        Manager.ChangeBGMusicVolume(0.8f);
        Run(0.1);
        Assert.Equal(0.8, Level, 2);
        Manager.Mute(true);
        Run(0.1);
        Assert.Equal(0, Level);
        Assert.True(Manager.IsMute());
        Manager.Mute(false);
        Run(0.1);
        Assert.Equal(0.8, Level, 2);
        Manager.MusicOn(false);
        Manager.MusicOn(true);
        Run(0.1);
        Assert.Equal(0.3, Level, 2);
    }

    [Fact]
    public void Music_fades_out_before_the_next_track_fades_in_without_clicks()
    {
        Manager.ChangeBGMusicVolume(1);
        Manager.PlayBGMusic(Tune(100), fade: true);
        Run(1);
        var next = Tune(150);
        Manager.PlayBGMusicTemp(next, fade: true);
        var levels = new List<float>();
        for (var i = 0; i < 60; i++)
        {
            Run();
            levels.Add(Level);
        }

        var lowest = levels.IndexOf(levels.Min());
        Assert.True(levels[lowest] < 0.1);
        Assert.All(levels.Take(lowest).Zip(levels.Take(lowest).Skip(1)), pair => Assert.True(pair.Second <= pair.First));
        Assert.Equal(1, levels[^1], 2);
        Assert.Same(next, Manager.GetBgmClip());
        // There is no click: no two samples differ by more than those of the faster tune itself
        Assert.True(Heard.Zip(Heard.Skip(1)).Max(pair => Math.Abs(pair.First - pair.Second)) < 0.025);
    }

    [Fact]
    public void Stopping_the_music_ends_a_fade_and_a_newer_fade_replaces_an_older_one()
    {
        var (first, second) = (Tune(100), Tune(150));
        Manager.PlayBGMusic(first, fade: true);
        Run(0.5);
        Manager.PlayBGMusic(second, fade: true);
        Run(0.1);
        Manager.PlayBGMusic(first, fade: true);
        Run(1);
        Assert.Same(first, Manager.GetBgmClip());
        Assert.Equal(0.3, Level, 2);

        Manager.PlayBGMusic(second, fade: true);
        Run(0.1);
        Manager.StopBGM();
        Run(0.1);
        Heard.Clear();
        Run(2);
        Assert.Equal(0, Peak(0));
        Assert.False(Manager.IsPlayingBGM());
    }

    [Fact]
    public void Music_paused_during_a_fade_resumes_with_the_new_track()
    {
        var next = Tune(150);
        Manager.PlayBGMusic(Tune(100), fade: true);
        Run(0.5);
        Manager.PlayBGMusic(next, fade: true);
        Manager.PauseBGM();
        Run(1);
        Assert.Equal((false, 0f), (Manager.IsPlayingBGM(), Level));
        Manager.PlayBGM();
        Run(0.1);
        Assert.Same(next, Manager.GetBgmClip());
        Assert.Equal(0.3, Level, 2);
    }

    [Fact]
    public void Menu_music_returns_in_the_menu_unless_it_is_stopped_again_first()
    {
        var menu = Tune(100);
        Scenes.Register(SceneNames.SCENE_MODE_SELECT, _ => { });
        Manager.PlayBGMusic(menu, fade: false);
        Manager.PlayBGMusicTemp(Tune(150), fade: false);
        Manager.StopBGM();
        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        Run(0.9);
        Assert.False(Manager.IsPlayingBGM());
        Run(0.2);
        Assert.Same(menu, Manager.GetBgmClip());
        Assert.True(Manager.IsPlayingBGM());

        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Manager.StopBGM();
        Run(2);
        Assert.False(Manager.IsPlayingBGM());
    }

    [Fact]
    public void Sound_effects_overlap_at_the_players_volume_and_the_seventh_cuts_off_the_first()
    {
        Save("Audio/Beep.wav", 1, _ => 0.1);
        Manager.PlaySFX("beep");
        Run(0.1);
        Assert.Equal(0.05, Level, 2);
        for (var i = 0; i < 6; i++) Manager.PlaySFX("beep");
        Run(0.1);
        Assert.Equal(0.3, Level, 0.01);
        Manager.EffectOn(false);
        Run(0.1);
        Assert.Equal(0, Level, 5);
        Run(1);

        Manager.PlaySFX("beep", "", 0.1f);
        Manager.PlaySFX("no such sound");
        Run(0.1);
        Assert.Equal(0.01, Level, 3);
        Run(1);
        Manager.EffectOn(true);
        Manager.PlaySFX("beep", "", 0.1f);
        Run(1.1);
        Manager.GetAudioSourceSFX().PlayOneShot(Resources.Find<Sound>("Audio/beep")!);
        Run(0.1);
        Assert.Equal(0.05, Level, 2);
    }

    [Fact]
    public void Buttons_play_a_sound_when_pressed_and_objects_when_shown()
    {
        Save("Audio/se_bt_ok.wav", 0.2, _ => 0.2);
        Save("Audio/se_bt.wav", 0.2, _ => 0.4);
        var node = new Node("button", Scenes.Root);
        var button = node.Add<Button>();
        node.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
        Run(0.1);
        button.Press();
        Run();
        Assert.Equal(0.1, Level, 2);
        Run(0.5);

        // A button without a sound of its own plays the default one
        var plain = new Node("plain", Scenes.Root).Add<Button>();
        Run();
        plain.Press();
        Run();
        Assert.Equal(0.2, Level, 2);
        Run(0.5);

        var (music, effect) = (Tune(100, 12), new Sound("short", [.. Enumerable.Repeat((short)3277, Mixer.Rate)], channels: 1));
        var shown = new Node("shown", Scenes.Root) { Active = false };
        shown.Add(new PlaySoundOnEnable { listAudioClip = [effect, music], timeDelay = 0.5f });
        shown.Active = true;
        Run(0.4);
        Assert.Equal(0, Level);
        Run(0.2);
        Assert.Same(music, Manager.GetBgmClip());
        Run(2);
        Manager.StopBGM();
        Run(0.1);
        Assert.Equal(0, Level);
    }

    [Fact]
    public void Music_can_loop_a_section()
    {
        Manager.PlayBGMusic(Tune(100, 3), fade: false);
        Manager.SetBGMLoop(true, 5, 5);
        Manager.SetBGMLoop(true, 1, 1.5f);
        Run(5);
        Assert.True(Manager.IsPlayingBGM());
        Manager.SetBGMLoop(false);
        Run(1);
        Assert.False(Manager.IsPlayingBGM());
    }
}
