namespace Hitline.Rules.Play;

/// <summary>What a lucky star does for the player.</summary>
public class LuckyItemInfo
{
    /// <summary>Seconds of the song for which it helps.</summary>
    public float timeActivating = 5;

    /// <summary>Added meanwhile to the factor on all points, which is 1.</summary>
    public float scoreBoostRate = 1;

    public bool isNotLoseHpWhenTouchWrong = true, isNotLoseHPWhenMissNote = true;
}

/// <summary>When a star falls, and how.</summary>
public sealed class FallingStarInfo : LuckyItemInfo
{
    /// <summary>The most that fall in one run; below 0 there is no limit.</summary>
    public int numberItemMax = 3;

    /// <summary>Health in percent: above the first, above the second, and below both a loss of health has its own chance to bring a star.</summary>
    public int percentHp1 = 60, percentHp2 = 30;

    /// <summary>These chances, in percent.</summary>
    public int probability_hp1 = 2, probability_hp2 = 5, probability_hp3 = 10;

    /// <summary>How much faster than the notes it falls.</summary>
    public float speedRate = 2;

    /// <summary>Beats after which it goes over to the next lane, and its speed on that way in units a second.</summary>
    public int numBpmChangeLane = 4;
    public float speedChangeLane = 3;
}

/// <summary>What the file of lucky items holds.</summary>
public sealed class LuckyItemList
{
    public const string File = "lucky-items.json";

    public FallingStarInfo fallingStar = new();
    public LuckyItemInfo boostStar = new();
}
