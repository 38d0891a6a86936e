using Hitline.Engine;
using Hitline.Game.Play;

namespace Hitline.Game.Modes;

/// <summary>Lays the notes out as a road, and lets the player say when to start.</summary>
sealed class StoneHopLoader : Loader
{
    /// <summary>The song can be started.</summary>
    public event Action? Ready;

    protected override bool OpensNear => false;

    protected override void StartRun()
    {
        if (Controller.StageAnimations.IsLeftOut) base.StartRun(); // nobody is there to press a button
        else if (IsDone) Ready?.Invoke();
    }
}

/// <summary>The stage plays nothing before and after the song.</summary>
sealed class NoAnimations : StageAnimations
{
    public override void Play(List<Node> animations, string music, Action whenDone) => whenDone();
}
