using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Lets the clips of a stage wait from a pause until the song goes on: its count-in would bring them out of step.</summary>
sealed class HeldClips : Component
{
    readonly List<(Animator Clip, float Speed)> held = [];

    public required GameController Song { get; init; }
    public required IReadOnlyCollection<Node> Things { get; init; }

    protected override void OnFrame()
    {
        if (held.Count == 0 && Song.gameState == GameState.PAUSE) Hold();
        else if (held.Count > 0 && Song.isPlaying) LetGo();
    }

    void Hold()
    {
        foreach (var thing in Things)
        {
            if (!thing.Exists() || thing.Get<Animator>() is not { Speed: not 0 } clip) continue;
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
