namespace Hitline.Game.Play;

/// <summary>The jobs of a run's controller, each done by a piece. A mode exchanges those that it does in another way.</summary>
public sealed record RunPieces
{
    public Layout Layout { get; init; } = new();
    public Feedback Feedback { get; init; } = new();
    public Loader Loader { get; init; } = new();
    public StageAnimations StageAnimations { get; init; } = new();
    public Ending Ending { get; init; } = new();
    public Script Script { get; init; } = new();

    internal IEnumerable<RunPiece> All => [Layout, Feedback, Loader, StageAnimations, Ending, Script];
}
