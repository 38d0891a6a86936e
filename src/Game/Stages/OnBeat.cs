using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.Stages;

/// <summary>Calls operations on every beat of the song while its object is shown.</summary>
sealed class OnBeat : Component, ITickable
{
    public required ScriptedStage stage { get; init; }
    public required List<string> calls { get; init; }

    public void Tick(int bpm)
    {
        if (IsActive) stage.CallVisual(calls, Node);
    }
}
