namespace Hitline.Game.Play;

/// <summary>A part of <see cref="GameController"/> with one responsibility. Game modes can replace it.</summary>
public abstract class RunPiece
{
    protected GameController Controller { get; private set; } = null!;

    internal void Attach(GameController controller) => Controller = controller;
}
