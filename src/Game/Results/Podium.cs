using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;

namespace Hitline.Game.Results;

/// <summary>After a victory the winner stands in the middle with arms up, the companion cheers, and the loser looks small.</summary>
sealed class Podium(MapData stage) : Component, ITickable
{
    /// <summary>Units from the middle of the stage to those beside the winner.</summary>
    const float Aside = 2;
    const float WinnerSize = 1.1f, CompanionSize = 1.05f, LoserSize = 0.7f;
    /// <summary>Who sings alone is large from the start, and shall fit under the headline.</summary>
    const float SoloSize = 0.82f;
    const int Up = 2;

    /// <summary>Units that the winner leaps on each beat, and the share of it in the air.</summary>
    const float Leap = 0.14f, LeapBeats = 0.6f;

    readonly Vector2 floor = stage.myPlayer?.Node.LocalPosition ?? default;
    Motion leap;

    /// <summary>Puts winner and loser in their places, on a stage that moves to a beat.</summary>
    public static void Place(MapData stage)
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
        leap.Stop(); // the music may be ahead of the pictures
        leap = Tweens.Number(winner.Node, 0, 1, LeapBeats * 60 / bpm, (node, share) =>
            node.LocalPosition = floor + new Vector2(0, Leap * 4 * share * (1 - share))).With(Ease.Linear);
    }

    static void Stand(Character? character, float x, float size)
    {
        if (character is null) return;
        character.Node.LocalPosition = character.Node.LocalPosition with { X = x };
        character.Node.LocalScale *= new Vector2(size);
    }
}
