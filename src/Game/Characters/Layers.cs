namespace Hitline.Game.Characters;

/// <summary>
/// Layers of the two cameras of a run: first the stage, which moves and zooms, then the play field, which stands still. Within a
/// layer, sprites with a higher order are drawn in front.
/// </summary>
public static class Layers
{
    public const int Field = 1, Map = 2;

    // Orders on the stage
    public const int BackdropOrder = -1000, CompanionOrder = 100, OpponentOrder = 200, PlayerOrder = 300, WaterOrder = 1000;

    /// <summary>Order on the play field for stage pictures that are drawn in front of the notes.</summary>
    public const int FrontOrder = 100_000;
}
