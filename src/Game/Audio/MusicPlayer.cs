using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Audio;

public delegate void MusicLoadHandler();

/// <summary>
/// Plays the song of a run: the music and, for a song with vocals, the voice track in sync with it. Subscribe to the events
/// before loading, because a missing file is reported during the call.
/// </summary>
public class MusicPlayer : Component
{
    /// <summary>Remaining time at which a voice track counts as finished, in seconds.</summary>
    const double EndSeconds = 0.05;

    readonly List<Sound> loadedClips = [];
    bool isLoadCompletedRaised;
    /// <summary>Volumes of the two tracks, relative to the player's song volume.</summary>
    float musicVolume = 1, voiceVolume = 1;

    protected SoundSource musicSource = null!;
    protected SoundSource voiceSource = null!;

    /// <summary>Raised when all clips of the song are loaded.</summary>
    public event MusicLoadHandler? onLoadMusicCompleted;

    /// <summary>Raised when the song can't be played because a file is missing or damaged.</summary>
    public event MusicLoadHandler? onLoadMusicError;

    /// <summary>The current song. It is a copy, so changes don't affect the catalogue.</summary>
    public Song? loadedSong { get; private set; }

    bool HasVoice => voiceSource.Clip is not null;

    protected override void OnCreate() => (musicSource, voiceSource) = (new(), new());

    protected override void OnHide() => Pause();

    protected override void OnDestroy() => Clear();

    public void LoadSongAudio(Song song, StageRecord? stage = null, Difficulty difficulty = Difficulty.normal)
    {
        Begin(song);
        if (SongTracks.FindAll(song, difficulty, stage) is not { } all)
        {
            Log.Error($"The music of '{song.id}' is missing");
            onLoadMusicError?.Invoke();
            return;
        }
        Run(LoadClips(all.Music, all.Voice));
    }

    /// <summary>Loads a clip as the whole song. Loading is complete when the call returns.</summary>
    public void LoadSongAudio(Song song, Sound clip)
    {
        Begin(song);
        loadedSong!.hasVocal = false;
        musicSource.Clip = clip;
        CheckLoadCompleted();
    }

    /// <summary>Loads a file from any path as the whole song.</summary>
    public void LoadSongAudio(Song song, string file)
    {
        Begin(song);
        loadedSong!.hasVocal = false;
        Run(LoadClips(file, null));
    }

    public bool IsLoadCompleted() => loadedSong is not null && musicSource.Clip is not null;

    public void CheckLoadCompleted()
    {
        if (isLoadCompletedRaised || !IsLoadCompleted()) return;
        isLoadCompletedRaised = true;
        onLoadMusicCompleted?.Invoke();
    }

    public void Play()
    {
        musicSource.Play();
        PlayVoice();
    }

    /// <summary>
    /// Starts playback so that the first sample is heard at the given time of <see cref="Clock.Seconds"/>, which should be at
    /// least <see cref="ISoundOutput.Delay"/> ahead.
    /// </summary>
    public void PlayAt(double moment)
    {
        musicSource.PlayAt(moment);
        if (HasVoiceLeft) voiceSource.PlayAt(moment);
    }

    public void Pause()
    {
        musicSource.Pause();
        voiceSource.Pause();
    }

    /// <summary>Returns the song position that is heard in this frame, in seconds.</summary>
    public double GetTime() => musicSource.Position;

    public double GetLength() => musicSource.Clip?.Length ?? 0;

    /// <summary>Jumps to a song position in seconds, which is clamped to the song's length.</summary>
    public void ChangeTime(double time)
    {
        musicSource.Position = time;
        if (!HasVoice) return;
        voiceSource.Position = time;
        if (musicSource.IsPlaying) PlayVoice();
    }

    public void ChangePlaybackSpeed(float speed)
    {
        if (speed != musicSource.Pitch) musicSource.Pitch = voiceSource.Pitch = speed;
    }

    /// <summary>True while the song plays on without being heard.</summary>
    public bool IsMuted
    {
        get;
        set
        {
            field = value;
            ApplyVolumes();
        }
    }

    /// <summary>Whether the stereo channels are swapped, to match a stage on which the singers have changed sides.</summary>
    public bool IsMirrored
    {
        get => musicSource.Mirrored;
        set => musicSource.Mirrored = voiceSource.Mirrored = value;
    }

    public virtual void SetVolume(bool voice, float volume)
    {
        if (voice) voiceVolume = volume;
        else musicVolume = volume;
        ApplyVolumes();
    }

    void ApplyVolumes()
    {
        var all = IsMuted ? 0 : SettingController.SongVolume;
        musicSource.Volume = all * musicVolume;
        voiceSource.Volume = all * voiceVolume;
    }

    public SoundSource GetAudioSource() => musicSource;

    /// <summary>Releases the clips that were loaded from files.</summary>
    public void Dispose()
    {
        if (loadedClips.Count > 0) Clear();
    }

    // The voice track may be shorter than the music. If played after its end, it would start again from the beginning
    bool HasVoiceLeft => voiceSource.Clip is { } voice && musicSource.Position < voice.Length - EndSeconds;

    void PlayVoice()
    {
        if (HasVoiceLeft) voiceSource.Play();
    }

    void Begin(Song song)
    {
        StopCoroutines();
        Clear();
        ApplyVolumes();
        loadedSong = new(song);
        isLoadCompletedRaised = false;
    }

    void Clear()
    {
        musicSource.Clip = voiceSource.Clip = null;
        foreach (var clip in loadedClips) clip.Release();
        loadedClips.Clear();
    }

    IEnumerator LoadClips(string musicFile, string? voiceFile)
    {
        var music = SongTracks.Take(musicFile);
        var voice = voiceFile is null ? null : SongTracks.Take(voiceFile);
        loadedClips.Add(music);
        if (voice is not null) loadedClips.Add(voice);

        do yield return null;
        while (!HasFinishedLoading(music) || !HasFinishedLoading(voice));

        if (music.Error is not null || voice?.Error is not null)
        {
            onLoadMusicError?.Invoke();
            yield break;
        }
        (musicSource.Clip, voiceSource.Clip) = (music, voice);
        CheckLoadCompleted();
    }

    static bool HasFinishedLoading(Sound? sound) => sound is null || sound.IsReady || sound.Error is not null;
}
