using System.Globalization;
using System.Numerics;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>Requires a figure of the run to be less than, more than or equal to a number.</summary>
/// <param name="amount">English text for an amount of the figure, such as "{0} misses".</param>
public abstract class FigureFilter<T>(string amount) : BaseAchievementFilter where T : INumber<T>
{
    public CompareMode compareModes = CompareMode.LESS_THAN;

    protected abstract T Threshold { get; }

    protected abstract T ValueOf(PlayResult play);

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && Passes(play);

    public override bool IsBroken(PlayResult play) => compareModes switch
    {
        CompareMode.LESS_THAN => ValueOf(play) >= Threshold,
        CompareMode.EQUALS => ValueOf(play) > Threshold,
        _ => false,
    };

    public override string Description
    {
        get
        {
            var comparison = compareModes switch
            {
                CompareMode.LESS_THAN => "Fewer than {0}",
                CompareMode.MORE_THAN => "More than {0}",
                _ => "Exactly {0}",
            };
            return Say(comparison, Say(amount, Write(Threshold)));
        }
    }

    public override string DescribeResult(PlayResult play) =>
        Colored(Passes(play), Say("{0}: {1}", Description, Write(ValueOf(play))));

    public override int ResultHash(PlayResult play) => ValueOf(play).GetHashCode();

    bool Passes(PlayResult play) => TextUtils.Compare(compareModes, ValueOf(play), Threshold);

    protected virtual string Write(T number) => TextFormat.FormatScore(double.CreateSaturating(number));
}

public sealed class ScoreFilter() : FigureFilter<int>("{0} points")
{
    public int score;

    protected override int Threshold => score;
    protected override int ValueOf(PlayResult play) => play.score;
}

public sealed class PerfectFilter() : FigureFilter<int>("{0} Perfects")
{
    public int perfect;

    protected override int Threshold => perfect;
    protected override int ValueOf(PlayResult play) => play.perfectCount;
}

public sealed class GoodFilter() : FigureFilter<int>("{0} Goods")
{
    public int good;

    protected override int Threshold => good;
    protected override int ValueOf(PlayResult play) => play.goodCount;
}

public sealed class CoolFilter() : FigureFilter<int>("{0} Cools")
{
    public int cool;

    protected override int Threshold => cool;
    protected override int ValueOf(PlayResult play) => play.coolCount;
}

public sealed class MissFilter() : FigureFilter<int>("{0} misses")
{
    public int totalMiss;

    /// <summary>A limit that every run stays within.</summary>
    public static MissFilter UnlimitMissFilter => new() { totalMiss = int.MaxValue };

    public override string Description => totalMiss < 1 ? Say("No miss") : base.Description;

    protected override int Threshold => totalMiss;
    protected override int ValueOf(PlayResult play) => play.missCount;
}

public sealed class AccuracyFilter() : FigureFilter<float>("{0} accuracy")
{
    /// <summary>In percent.</summary>
    public float accuracy;

    // Accuracy rises and falls until the song ends
    public override bool IsBroken(PlayResult play) => false;

    protected override float Threshold => accuracy;
    protected override float ValueOf(PlayResult play) => play.accuracy;
    protected override string Write(float number) => Say("{0}%", number.ToString(CultureInfo.CurrentCulture));
}
