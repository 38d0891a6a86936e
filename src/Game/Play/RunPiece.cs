namespace Hitline.Game.Play;

/// <summary>One of the jobs of a run's controller. A game mode gives its controller other pieces.</summary>
public abstract class RunPiece
{
    protected GameController Controller { get; private set; } = null!;

    internal void Join(GameController controller) => Controller = controller;
}
