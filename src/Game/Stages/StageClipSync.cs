using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Keeps a stage's clips in sync with its song: they wait while the song is paused or repeats a part.</summary>
sealed class StageClipSync : Component
{
    /// <summary>Song time at which the clips were last in sync; null before the song.</summary>
    double? reached;
    bool isHeld;

    public required GameController Song { get; init; }
    public required IEnumerable<Node> Things { get; init; }

    protected override void OnFrame()
    {
        var now = Song.CurrentRun.Now;
        var waits = reached is not null && Waits(now);
        if (waits != isHeld) Hold(waits);
        isHeld = waits;
        if (Song.isPlaying && !isHeld) reached = now;
    }

    // The clips keep playing before and after the song, and during a hint
    bool Waits(double now) => Song.gameState switch
    {
        GameState.PAUSE or GameState.GAME_OVER or GameState.PREPARING => true,
        GameState.PLAYING => isHeld && now < reached,
        _ => false,
    };

    // The game-over animation keeps playing, and so do clips that start in the frame of the loss
    void Hold(bool isHeld)
    {
        foreach (var thing in Things)
        {
            if (!thing.Exists() || thing.Get<Animator>() is not { } clip) continue;
            if (clip != Song.mapData.animCustomGameOver) clip.IsPaused = isHeld && clip.Time > 0;
        }
    }
}
