using Hitline.Game.Characters;

namespace Hitline.Game.Play;

/// <summary>Drawing orders on the play field. The stage's foreground has <see cref="Layers.FrontOrder"/>.</summary>
public static class DrawOrders
{
    public const int Lanes = 0;
    public const int Receptors = 10;
    /// <summary>Lowest order of judgement words and combo, which stay below the notes.</summary>
    public const int Words = 20;
    public const int Notes = 10_000;
    public const int Splashes = 20_000;
    /// <summary>Key caps lie above the stage's foreground, so that they are readable on every stage.</summary>
    public const int Keys = Layers.FrontOrder + 1000;
    /// <summary>The note that cost the last of the health, shown after a loss.</summary>
    public const int Fatal = Keys + 100;
}
