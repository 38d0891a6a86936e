using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Keeps the clips of a stage in step with its song: when that stops, they wait until it is as far again.</summary>
sealed class HeldClips : Component
{
    readonly List<(Animator Clip, float Speed)> held = [];
    /// <summary>How far the song had come when it was last in step.</summary>
    double? reached;
    bool isHeld;

    public required GameController Song { get; init; }
    public required IEnumerable<Node> Things { get; init; }

    protected override void OnFrame()
    {
        var now = Song.CurrentRun.Now;
        var waits = reached is not null && Waits(now);
        if (waits && !isHeld) Hold();
        else if (!waits && isHeld) LetGo();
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

    void Hold()
    {
        foreach (var thing in Things)
        {
            if (!thing.Exists() || thing.Get<Animator>() is not { Speed: not 0 } clip || clip == Song.mapData.animCustomGameOver) continue; // a loss is to be seen
            held.Add((clip, clip.Speed));
            clip.Speed = 0;
        }
    }

    void LetGo()
    {
        foreach (var (clip, speed) in held)
            if (clip.Exists()) clip.Speed = speed;
        held.Clear();
    }
}
