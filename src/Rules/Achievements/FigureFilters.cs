using System.Globalization;
using System.Numerics;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>A figure of the play is more than, less than or equal to a number.</summary>
/// <param name="name">Of the figure, in English.</param>
public abstract class FigureFilter<T>(string name) : BaseAchievementFilter where T : INumber<T>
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

    public override string Description => Write($"{Say(name)} {TextUtils.CompareSign(compareModes, Red)} {Wanted}");

    public override string DescribeResult(PlayResult play) => Describe(play);

    public override int Reading(PlayResult play) => Of(play).GetHashCode();

    protected string Describe(PlayResult play, string unit = "") =>
        Colored(Passes(play), Write($"{Say(name)} {TextUtils.CompareSign(compareModes)} {Wanted}{unit}: {Of(play)}{unit}"));

    bool Passes(PlayResult play) => TextUtils.Compare(compareModes, Of(play), Wanted);

    static string Write(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}

public sealed class ScoreFilter() : FigureFilter<int>("Score")
{
    public int score;

    protected override int Wanted => score;
    protected override int Of(PlayResult play) => play.score;
}

public sealed class PerfectFilter() : FigureFilter<int>("Perfect")
{
    public int perfect;

    protected override int Wanted => perfect;
    protected override int Of(PlayResult play) => play.perfectCount;
}

public sealed class GoodFilter() : FigureFilter<int>("Good")
{
    public int good;

    protected override int Wanted => good;
    protected override int Of(PlayResult play) => play.goodCount;
}

public sealed class CoolFilter() : FigureFilter<int>("Cool")
{
    public int cool;

    protected override int Wanted => cool;
    protected override int Of(PlayResult play) => play.coolCount;
}

public sealed class MissFilter() : FigureFilter<int>("Miss")
{
    public int totalMiss;

    /// <summary>Every play meets it.</summary>
    public static MissFilter UnlimitMissFilter => new() { totalMiss = int.MaxValue };

    public override string Description => totalMiss < 1 ? Say("No miss") : base.Description;

    protected override int Wanted => totalMiss;
    protected override int Of(PlayResult play) => play.missCount;
}

public sealed class AccuracyFilter() : FigureFilter<float>("Accuracy")
{
    /// <summary>In percent.</summary>
    public float accuracy;

    // It goes up and down until the song ends
    public override bool IsBroken(PlayResult play) => false;

    public override string DescribeResult(PlayResult play) => Describe(play, "%");
    public override string DescribeContext(PlayResultContext context) => Describe(context.PlayResult);

    protected override float Wanted => accuracy;
    protected override float Of(PlayResult play) => play.accuracy;
}
