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

    protected abstract T Wanted { get; }

    protected abstract T Of(PlayResult play);

    public override bool Check(AchievementContext context) => context is PlayResultContext { PlayResult: var play } && Passes(play);

    public override bool IsBroken(PlayResult play) => compareModes switch
    {
        CompareMode.LESS_THAN => Of(play) >= Wanted,
        CompareMode.EQUALS => Of(play) > Wanted,
        _ => false,
    };

    public override string Description => Say(compareModes switch
    {
        CompareMode.LESS_THAN => "Fewer than {0}",
        CompareMode.MORE_THAN => "More than {0}",
        _ => "Exactly {0}",
    }, Say(amount, Write(Wanted)));

    public override string DescribeResult(PlayResult play) =>
        Colored(Passes(play), Say("{0}: {1}", Description, Write(Of(play))));

    public override int Reading(PlayResult play) => Of(play).GetHashCode();

    bool Passes(PlayResult play) => TextUtils.Compare(compareModes, Of(play), Wanted);

    protected virtual string Write(T number) => TextFormat.FormatScore(double.CreateSaturating(number));
}

public sealed class ScoreFilter() : FigureFilter<int>("{0} points")
{
    public int score;

    protected override int Wanted => score;
    protected override int Of(PlayResult play) => play.score;
}

public sealed class PerfectFilter() : FigureFilter<int>("{0} Perfects")
{
    public int perfect;

    protected override int Wanted => perfect;
    protected override int Of(PlayResult play) => play.perfectCount;
}

public sealed class GoodFilter() : FigureFilter<int>("{0} Goods")
{
    public int good;

    protected override int Wanted => good;
    protected override int Of(PlayResult play) => play.goodCount;
}

public sealed class CoolFilter() : FigureFilter<int>("{0} Cools")
{
    public int cool;

    protected override int Wanted => cool;
    protected override int Of(PlayResult play) => play.coolCount;
}

public sealed class MissFilter() : FigureFilter<int>("{0} misses")
{
    public int totalMiss;

    /// <summary>A limit that every run stays within.</summary>
    public static MissFilter UnlimitMissFilter => new() { totalMiss = int.MaxValue };

    public override string Description => totalMiss < 1 ? Say("No miss") : base.Description;

    protected override int Wanted => totalMiss;
    protected override int Of(PlayResult play) => play.missCount;
}

public sealed class AccuracyFilter() : FigureFilter<float>("{0} accuracy")
{
    /// <summary>In percent.</summary>
    public float accuracy;

    // Accuracy rises and falls until the song ends
    public override bool IsBroken(PlayResult play) => false;

    protected override float Wanted => accuracy;
    protected override float Of(PlayResult play) => play.accuracy;
    protected override string Write(float number) => Say("{0}%", number.ToString(CultureInfo.CurrentCulture));
}
