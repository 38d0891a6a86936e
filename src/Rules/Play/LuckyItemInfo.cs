namespace Hitline.Rules.Play;

/// <summary>What a lucky star does for the player.</summary>
public class LuckyItemInfo
{
    /// <summary>Seconds of song time for which the star helps.</summary>
    public float timeActivating = 5;

    /// <summary>Added to the factor on all points while the star helps; the factor is 1 without stars.</summary>
    public float scoreBoostRate = 1;

    public bool isNotLoseHpWhenTouchWrong = true, isNotLoseHPWhenMissNote = true;
}

/// <summary>When and how stars fall.</summary>
public sealed class FallingStarInfo : LuckyItemInfo
{
    /// <summary>Most stars that fall in one run; below 0 there is no limit.</summary>
    public int numberItemMax = 3;

    /// <summary>Limits of health in percent, between which the chance of a star changes.</summary>
    public int percentHp1 = 60, percentHp2 = 30;

    /// <summary>
    /// Chances in percent that a loss of health brings a star: with health above <see cref="percentHp1"/>, above <see
    /// cref="percentHp2"/>, and otherwise.
    /// </summary>
    public int probability_hp1 = 2, probability_hp2 = 5, probability_hp3 = 10;

    /// <summary>Speed of the fall, as a multiple of the speed of notes.</summary>
    public float speedRate = 2;

    /// <summary>Beats between changes of lane (0 for none), and their sideways speed in world units per second.</summary>
    public int numBpmChangeLane = 4;
    public float speedChangeLane = 3;
}

/// <summary>The contents of the file of lucky items.</summary>
public sealed class LuckyItemList
{
    public const string File = "lucky-items.json";

    public FallingStarInfo fallingStar = new();
    public LuckyItemInfo boostStar = new();
}
