using Hitline.Game.Characters;

namespace Hitline.Game.Play;

/// <summary>What lies above what on the play field, below the stage's foremost things (<see cref="Layers.FrontOrder"/>).</summary>
public static class Orders
{
    public const int Lanes = 0;
    public const int Receptors = 10;
    /// <summary>Judgement words and combo, up to the notes, which are drawn over them.</summary>
    public const int Words = 20;
    public const int Notes = 10_000;
    public const int Splashes = 20_000;
    /// <summary>The names of the keys are to be read on every stage, so that nothing covers them.</summary>
    public const int Keys = Layers.FrontOrder + 1000;
    /// <summary>The note that cost the last health.</summary>
    public const int Fatal = Keys + 100;
}
