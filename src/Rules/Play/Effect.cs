namespace Hitline.Rules.Play;

[Flags]
public enum Favour
{
    None = 0,
    /// <summary>Misses and wrong presses cost no health.</summary>
    NothingHurts = 1,
    /// <summary>Presses beside the notes are none.</summary>
    WrongTapsAreFree = 2,
    /// <summary>The player's notes are hit and held by themselves.</summary>
    PlaysItself = 4,
}

/// <summary>
/// One cause of favours: a skill, an item, a grace. A favour lasts as long as any effect that gives it.
/// </summary>
/// <param name="score">Added to the factor of all points, which is 1 without effects.</param>
public sealed class Effect(Favour favours, float score = 0)
{
    public Favour Favours => favours;
    public float Score => score;

    /// <summary>Song time at which it is over, also for all that happens then.</summary>
    public double Until { get; internal set; } = double.NegativeInfinity;
}
