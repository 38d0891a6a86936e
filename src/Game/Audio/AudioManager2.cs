using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Audio;

/// <summary>
/// Plays music, sound effects and voices for all screens at the player's saved volumes, and stays across scenes. The song of a
/// run is played by <see cref="MusicPlayer"/>.
/// </summary>
public sealed class AudioManager2 : ServiceSingleton<AudioManager2>
{
    const string SoundFolder = "Audio/";
    const float SecondsUntilMenuMusic = 1;

    /// <summary>Sounds of button presses. They are decoded at the start, so that the first press isn't late.</summary>
    static readonly string[] quickSounds = ["se_bt", "se_bt_ok", "se_bt_cancel", "confirmMenu", "clickText", "missnote1"];

    readonly BackgroundMusic music = new();
    readonly SourcePool effects = new(), voices = new();
    Sound? mainBgmClip;
    Coroutine? menuMusicTask, loopRange;
    bool isPaused;
    int lastEffectFrame = -1;
    (float Music, float Effects, float Voices)? beforeMute;

    static Saved<float> musicVolume => SettingController.MusicVolume;
    static Saved<float> sfxVolume => SettingController.SfxVolume;
    static Saved<float> voiceVolume => SettingController.VoiceVolume;
    static Saved<float> bgmISLOOP => SettingController.MusicLoops;

    protected override void OnCreate()
    {
        if (!TryClaimInstance()) return;
        ChangeBGMusicVolume(musicVolume);
        ChangeSFXVolume(sfxVolume);
        ChangeVoiceVolume(voiceVolume);
        foreach (var name in quickSounds) LoadClip(name, "");
        Scenes.Loaded += OnSceneLoaded;
        Button.AnyPressed += OnButtonPressed;
    }

    protected override void OnFrame() => music.AdvanceFade(GameTime.RealDelta);

    protected override void OnDestroy()
    {
        Scenes.Loaded -= OnSceneLoaded;
        Button.AnyPressed -= OnButtonPressed;
        music.Stop();
        effects.Stop();
        voices.Stop();
    }

    // Music

    /// <summary>Plays a clip and makes it the main music, to which menus return.</summary>
    public void PlayBGMusic(Sound? clip, bool fade)
    {
        PlayBGMusicTemp(clip, fade);
        if (clip is not null) mainBgmClip = clip;
    }

    public void PlayBGMusic(string name)
    {
        if (LoadClip(name, "") is { } clip) PlayBGMusic(clip, fade: true);
        else Log.Warning($"Not found BGMusic: {name}");
    }

    /// <summary>Plays a clip without making it the main music.</summary>
    public void PlayBGMusicTemp(Sound? clip, bool fade)
    {
        menuMusicTask?.Stop();
        isPaused = false;
        music.Loop = bgmISLOOP > 0;
        music.Play(clip, fade);
    }

    public void StopBGM()
    {
        menuMusicTask?.Stop();
        loopRange?.Stop();
        isPaused = false;
        music.Stop();
    }

    public void PauseBGM()
    {
        isPaused = true;
        music.Pause();
    }

    /// <summary>Resumes the music after <see cref="PauseBGM"/>.</summary>
    public void PlayBGM()
    {
        isPaused = false;
        music.Resume();
    }

    public bool IsPlayingBGM() => music.IsPlaying;

    public Sound? GetBgmClip() => music.Clip;

    /// <summary>Returns the position in the music that is heard now, in seconds.</summary>
    public double GetBgmPosition() => music.Position;

    public void SetBGMLoop(bool isLoop)
    {
        bgmISLOOP.Value = isLoop ? 1 : 0;
        music.Loop = isLoop;
    }

    /// <summary>Plays the part of the current music between two positions in seconds, once or in a loop.</summary>
    public void SetBGMLoop(bool isLoop, float loopStart, float loopEnd)
    {
        if (loopEnd <= loopStart)
        {
            Log.Error("Loop end time must be bigger than loop start time");
            return;
        }
        if (loopStart < 0)
        {
            Log.Error("Loop time must be bigger than 0");
            return;
        }
        if (music.IsPlaying && music.Clip!.Length < loopEnd) Log.Error("Loop time must be bigger than audio clip length");
        loopRange?.Stop();
        loopRange = Run(LoopRange(isLoop, loopStart, loopEnd));
    }

    IEnumerator LoopRange(bool isLoop, float start, float end)
    {
        if (!music.IsPlaying) yield break;
        SetBGMLoop(isLoop);
        do
        {
            music.Position = start;
            yield return Wait.For(end - start);
        }
        while (bgmISLOOP > 0);
        music.Stop();
    }

    // Brings the main music back when a menu opens without music of its own.
    void OnSceneLoaded(string scene)
    {
        menuMusicTask?.Stop();
        isPaused = false;
        if (IsMenu(scene)) menuMusicTask = Run(TaskUtils.DelayedCall(SecondsUntilMenuMusic, ResumeMainBgm));
    }

    /// <summary>Plays the main music again, unless other music is playing or paused.</summary>
    public void ResumeMainBgm()
    {
        if (music.IsPlaying || isPaused || mainBgmClip is null) return;
        music.Loop = bgmISLOOP > 0;
        music.Play(mainBgmClip, fade: false);
    }

    static bool IsMenu(string scene) => scene == SceneNames.SCENE_LEADERBOARD || Mode.IsListScene(scene);

    // Effects and voices

    /// <param name="folder">Resource folder with a trailing slash; empty for the default one.</param>
    /// <param name="volume">0 or less for the player's own volume.</param>
    public void PlaySFX(string name, string folder = "", float volume = -1) =>
        PlayOnce(LoadClip(name, folder), GetAudioSourceSFX, volume > 0 ? volume : sfxVolume);

    public void PlaySFX(Sound? clip) => PlayOnce(clip, GetAudioSourceSFX, sfxVolume);

    public void PlayVoiceClip(string name) => PlayOnce(LoadClip(name, ""), GetAudioSourceVoice, voiceVolume);

    /// <summary>Returns a free source. If all are busy, the first one is cut off.</summary>
    public SoundSource GetAudioSourceSFX() => effects.Take(sfxVolume);

    public SoundSource GetAudioSourceVoice() => voices.Take(voiceVolume);

    // Plays the default click, unless the button has already played its own sound in this frame. Buttons that keyboard focus
    // skips, such as the area around a panel, don't look like buttons and stay silent.
    void OnButtonPressed(Button button)
    {
        if (lastEffectFrame != GameTime.Frame && !button.SkipsKeyboardFocus) PlaySFX(nameof(ButtonSoundType.se_bt));
    }

    void PlayOnce(Sound? clip, Func<SoundSource> take, float volume)
    {
        lastEffectFrame = GameTime.Frame;
        if (clip is null)
        {
            Log.Warning("Not found");
            return;
        }
        var source = take();
        source.Volume = volume;
        source.PlayOneShot(clip);
    }

    static Sound? LoadClip(string name, string folder) =>
        Resources.Find<Sound>((folder.Length == 0 ? SoundFolder : folder) + name);

    // Volumes

    public void ChangeBGMusicVolume(float v) => music.Volume = musicVolume.Value = v;

    public void ChangeSFXVolume(float v) => effects.SetVolume(sfxVolume.Value = v);

    public void ChangeVoiceVolume(float v) => voices.SetVolume(voiceVolume.Value = v);

    /// <summary>Mutes the music of screens for a while, without changing the player's volume.</summary>
    public void MuteMusic(bool on) => music.IsMuted = on;

    public void MusicOn(bool on) => ChangeBGMusicVolume(on ? SettingController.DefaultMusicVolume : 0);

    public void EffectOn(bool on) => ChangeSFXVolume(on ? SettingController.DefaultVolume : 0);

    public bool IsMute() => musicVolume == 0 && sfxVolume == 0 && voiceVolume == 0;

    /// <summary>Sets all volumes to 0, or restores the earlier ones.</summary>
    public void Mute(bool on)
    {
        var isMuted = beforeMute is not null;
        if (on == isMuted) return;
        if (on) beforeMute = (musicVolume, sfxVolume, voiceVolume);
        var (music, effects, voices) = on ? (0, 0, 0) : beforeMute!.Value;
        if (!on) beforeMute = null;
        ChangeBGMusicVolume(music);
        ChangeSFXVolume(effects);
        ChangeVoiceVolume(voices);
    }
}
