namespace Hitline.Game.Characters;

/// <summary>
/// What the two cameras of a run draw: first the stage, which moves and zooms, then the play field, which stands still.
/// Within a layer higher orders lie in front.
/// </summary>
public static class Layers
{
    public const int Field = 1, Map = 2;

    // Of the stage
    public const int BackdropOrder = -1000, CompanionOrder = 100, OpponentOrder = 200, PlayerOrder = 300, WaterOrder = 1000;

    /// <summary>Of the play field: the stage's foremost things, in front of the notes.</summary>
    public const int FrontOrder = 100_000;
}
