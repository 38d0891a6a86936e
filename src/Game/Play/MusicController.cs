using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Play;

/// <summary>The music of a run, which the run's clock follows, and its beat.</summary>
public class MusicController : BPMTick, IMusic
{
    const double NoBeats = -1;

    Run? run;

    /// <summary>The player of the music, on the same node.</summary>
    public required MusicPlayer musicPlayer { get; set; }

    /// <summary>A copy of the song's entry in the catalogue.</summary>
    public Song currentSong { get; private set; } = new();

    public LevelData levelData { get; private set; } = new();

    /// <summary>Prepares for a run. The music itself is loaded by <see cref="LoadMusic"/>.</summary>
    public void Init(Song song, LevelData level, Run currentRun)
    {
        currentSong = new(song);
        levelData = level;
        run = currentRun;
        Follow(level.bpm, level.Tempo, TimeOfBeats, () => currentRun.Now);
    }

    public void LoadMusic(RunSetup setup)
    {
        musicPlayer.IsMirrored = View.IsStageMirrored;
        if (setup.Choice.customAudioClip is { Length: > 0 } chosen) musicPlayer.LoadSongAudio(currentSong, chosen);
        else musicPlayer.LoadSongAudio(currentSong, setup.Stage, setup.Difficulty);
    }

    /// <summary>The position in the song that is heard now, in seconds.</summary>
    public double GetCurrentTimePlay() => musicPlayer.GetTime();

    public double GetTotalTimePlay() => musicPlayer.GetLength();

    double IMusic.Position => musicPlayer.GetTime();

    float IMusic.Speed
    {
        get => musicPlayer.GetAudioSource().HeardPitch;
        set => musicPlayer.ChangePlaybackSpeed(value);
    }

    void IMusic.Play(double heardIn) => musicPlayer.PlayAt(SoundSystem.Main.HeardTime + heardIn);

    void IMusic.Pause() => musicPlayer.Pause();

    void IMusic.Seek(double seconds) => musicPlayer.ChangeTime(seconds);

    // The stage keeps moving to the beat while the music is silent, except during a pause
    double TimeOfBeats()
    {
        if (run is not { Now: > 0 } || GameController.THIS is not { } game) return GameTime.SceneTime;
        if (game.gameState == GameState.PAUSE) return NoBeats;
        if (game.isPlaying) return run.Now;
        return game.Clock.IsCountingIn ? run.Now - game.Clock.CountInLeft : GameTime.SceneTime;
    }
}
