using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;

namespace Hitline.Game.Results;

/// <summary>Arranges the characters after a victory: the winner in the middle, the companion cheering, the loser small.</summary>
sealed class Podium(MapData stage) : Component, ITickable
{
    /// <summary>World units from the middle of the stage to the characters beside the winner.</summary>
    const float Aside = 2;
    const float WinnerSize = 1.1f, CompanionSize = 1.05f, LoserSize = 0.7f;
    /// <summary>Scale of a winner who is alone on the stage, and would otherwise not fit below the headline.</summary>
    const float SoloSize = 0.82f;
    const int Up = 2;

    /// <summary>Height of the winner's jump on each beat, in world units, and its length in beats.</summary>
    const float Leap = 0.14f, LeapBeats = 0.6f;

    readonly Vector2 floor = stage.myPlayer?.Node.LocalPosition ?? default;
    Tween leap;

    /// <summary>Moves the characters to their positions. The stage needs a <see cref="BPMTick"/>.</summary>
    public static void AddTo(MapData stage)
    {
        var (winner, loser) = (stage.myPlayer, stage.opPlayer);
        var side = winner is null || winner.GetFootPosition().X <= 0 ? 1 : -1;
        Stand(winner, 0, loser is null ? SoloSize : WinnerSize);
        Stand(loser, side * Aside, LoserSize);
        Stand(stage.companionPlayer, -side * Aside, CompanionSize);
        loser?.GiveUp();
        stage.Node.Get<BPMTick>()!.Add(new Node("podium", stage.Node).Add(new Podium(stage)).Node);
    }

    public void Tick(int bpm)
    {
        stage.companionPlayer?.SingLongStart(Up);
        if (stage.myPlayer is not { } winner) return;
        winner.SingLongStart(Up);
        leap.Stop(); // the last jump may still be running
        leap = Tweens.Number(winner.Node, 0, 1, LeapBeats * 60 / bpm, (node, progress) =>
            node.LocalPosition = floor + new Vector2(0, Leap * 4 * progress * (1 - progress))).With(Ease.Linear);
    }

    static void Stand(Character? character, float x, float size)
    {
        if (character is null) return;
        character.Node.LocalPosition = character.Node.LocalPosition with { X = x };
        character.Node.LocalScale *= new Vector2(size);
    }
}
