using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>The player is among the best so many percent, which is known when the song is over. Duels have no such rank.</summary>
public abstract class RankFilter : BaseAchievementFilter
{
    protected abstract float Percent { get; }

    protected abstract bool Takes(int topPercent);

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: not TwoRumblerPlayResult and var play } && Takes(play.topPercent);

    public override string Description => Say("Get into {0}% of top players", Percent);

    public override string DescribeResult(PlayResult play) => Describe(isMet: false);

    public override string DescribeContext(PlayResultContext context) => Describe(Check(context));

    string Describe(bool isMet) => Colored(isMet, Say("{0}% of top players", Percent));
}

public sealed class TopPercentFilter : RankFilter
{
    /// <summary>The rank must be better than this.</summary>
    public float rating;

    protected override float Percent => rating;
    protected override bool Takes(int topPercent) => topPercent < rating;
}

/// <summary>The best rank that there is.</summary>
public sealed class MaxTopPercentFilter : RankFilter
{
    protected override float Percent => 1;
    protected override bool Takes(int topPercent) => topPercent <= 1;
}
