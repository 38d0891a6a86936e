using Hitline.Engine;
using Hitline.Game.Play;

namespace Hitline.Game.Modes;

/// <summary>Loads the notes as a road, and waits until the player starts the song.</summary>
sealed class StoneHopLoader : Loader
{
    /// <summary>Raised when the song can be started.</summary>
    public event Action? Ready;

    protected override bool StartsZoomedIn => false;

    protected override void StartRun()
    {
        if (Controller.StageAnimations.IsSkipped) base.StartRun(); // there is no player to press the button
        else if (IsDone) Ready?.Invoke();
    }
}

/// <summary>Leaves out all animations of the stage before and after the song.</summary>
sealed class NoAnimations : StageAnimations
{
    public override void Play(List<Node> animations, string music, Action onDone) => onDone();
}
