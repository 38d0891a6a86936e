namespace Hitline.Game.Play;

/// <summary>What lies above what in the world of a run. Canvases lie above all of it.</summary>
public static class Orders
{
    /// <summary>The stage and its singers lie below this.</summary>
    public const int Water = 100;
    public const int Lanes = 105;
    public const int Receptors = 110;
    /// <summary>Judgement words and combo, up to <see cref="Notes"/>.</summary>
    public const int Words = 120;
    public const int Notes = 1000;
    public const int Splashes = 3000;
    /// <summary>What stands in the very front of a stage.</summary>
    public const int StageFront = 4000;
}
