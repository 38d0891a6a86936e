namespace Hitline.Game.Play;

/// <summary>The pieces of a <see cref="GameController"/>. Game modes replace those that they do differently.</summary>
public sealed record RunPieces
{
    public Layout Layout { get; init; } = new();
    public Feedback Feedback { get; init; } = new LaneFeedback();
    public Loader Loader { get; init; } = new();
    public StageAnimations StageAnimations { get; init; } = new();
    public Ending Ending { get; init; } = new();
    public Script Script { get; init; } = new();

    internal IEnumerable<RunPiece> All => [Layout, Feedback, Loader, StageAnimations, Ending, Script];
}
