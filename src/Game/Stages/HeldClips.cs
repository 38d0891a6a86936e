using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Keeps the clips of a stage in step with its song: when that stops, they wait until it is as far again, or they play anew.</summary>
sealed class HeldClips : Component
{
    /// <summary>How far the song had come when it was last in step.</summary>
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

    // Before its start and after its end, and while a hint holds it, the stage lives on
    bool Waits(double now) => Song.gameState switch
    {
        GameState.PAUSE or GameState.GAME_OVER or GameState.PREPARING => true,
        GameState.PLAYING => isHeld && now < reached,
        _ => false,
    };

    // What a loss brings is to be seen, also what begins in its frame
    void Hold(bool isHeld)
    {
        foreach (var thing in Things)
            if (thing.Exists() && thing.Get<Animator>() is { } clip && clip != Song.mapData.animCustomGameOver) clip.IsHeld = isHeld && clip.Time > 0;
    }
}
