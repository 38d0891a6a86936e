using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Play;

/// <summary>The song of a run: its music, which the run's clock follows, and its beat.</summary>
public class MusicController : BPMTick, IMusic
{
    const double NoBeats = -1;

    Run? run;

    /// <summary>On the same object.</summary>
    public required MusicPlayer musicPlayer { get; set; }

    /// <summary>A copy of the catalogue's entry.</summary>
    public Song currentSong { get; private set; } = new();

    public LevelData levelData { get; private set; } = new();

    /// <summary>Gets ready for a run. Its music is loaded by <see cref="LoadMusic"/>.</summary>
    public void Init(Song song, LevelData level, Run of)
    {
        (currentSong, levelData, run) = (new(song), level, of);
        Follow(level.bpm, level.Tempo, TimeOfBeats, () => of.Now);
    }

    public void LoadMusic(RunSetup setup)
    {
        musicPlayer.Mirrored = View.MirrorsStage;
        if (setup.Choice.customAudioClip is { Length: > 0 } chosen) musicPlayer.LoadSongAudio(currentSong, chosen);
        else musicPlayer.LoadSongAudio(currentSong, setup.Stage, setup.Difficulty);
    }

    /// <summary>Seconds of the song that are heard now.</summary>
    public double GetCurrentTimePlay() => musicPlayer.GetTime();

    public double GetTotalTimePlay() => musicPlayer.GetLength();

    double IMusic.Position => musicPlayer.GetTime();

    float IMusic.Speed
    {
        get => musicPlayer.GetAudioSource().HeardPitch;
        set => musicPlayer.ChangePlaybackSpeed(value);
    }

    void IMusic.Play(double heardIn) => musicPlayer.PlayAt(SoundSystem.Main.Moment + heardIn);

    void IMusic.Pause() => musicPlayer.Pause();

    void IMusic.Seek(double seconds) => musicPlayer.ChangeTime(seconds);

    // While the song is silent, everyone moves on its beat all the same, but not in a pause
    double TimeOfBeats()
    {
        if (run is not { Now: > 0 } || GameController.THIS is not { } game) return GameTime.InScene;
        if (game.gameState == GameState.PAUSE) return NoBeats;
        return game.isPlaying ? run.Now : game.Clock.IsCountingIn ? run.Now - game.Clock.Wait : GameTime.InScene;
    }
}
