using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>
/// Requires a rank among the best players, in percent. It is known only after the song; two-player runs have none.
/// </summary>
public abstract class RankFilter : BaseAchievementFilter
{
    protected abstract float Percent { get; }

    protected abstract bool IsMetBy(int topPercent);

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play }
        && play is not TwoRumblerPlayResult
        && IsMetBy(play.topPercent);

    public override string Description => Say("Get into {0}% of top players", Percent);

    public override string DescribeResult(PlayResult play) => Describe(isMet: false);

    public override string DescribeContext(PlayResultContext context) => Describe(Check(context));

    string Describe(bool isMet) => Colored(isMet, Say("{0}% of top players", Percent));
}

public sealed class TopPercentFilter : RankFilter
{
    /// <summary>Percentage that the rank must be better than.</summary>
    public float rating;

    protected override float Percent => rating;
    protected override bool IsMetBy(int topPercent) => topPercent < rating;
}

/// <summary>Requires the best possible rank.</summary>
public sealed class MaxTopPercentFilter : RankFilter
{
    protected override float Percent => 1;
    protected override bool IsMetBy(int topPercent) => topPercent <= 1;
}
