using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Achievements;

/// <summary>Requires all of its conditions.</summary>
public sealed class CombinedFilter : BaseAchievementFilter
{
    public List<BaseAchievementFilter> filters = [];

    public override bool Check(AchievementContext context) => filters.TrueForAll(filter => filter.Check(context));

    public override bool IsBroken(PlayResult play) => IsAnyBroken(filters, play);

    /// <summary>Called repeatedly during a run, so it must not allocate.</summary>
    public static bool IsAnyBroken(List<BaseAchievementFilter> filters, PlayResult play)
    {
        foreach (var filter in filters)
            if (filter.IsBroken(play)) return true;
        return false;
    }

    public override string Description => string.Join(" & ", filters.Select(filter => filter.Description));

    public override string DescribeResult(PlayResult play) => Lines(filters.Select(filter => filter.DescribeResult(play)));

    public override string DescribeContext(PlayResultContext context) =>
        Lines(filters.Select(filter => filter.DescribeContext(context)));

    public override int ResultHash(PlayResult play) => ResultHashOf(filters, play);

    public static int ResultHashOf<T>(List<T> filters, PlayResult play) where T : BaseAchievementFilter
    {
        var all = 0;
        foreach (var filter in filters) all = HashCode.Combine(all, filter.ResultHash(play));
        return all;
    }

    /// <summary>Joins texts into lines, without the empty ones.</summary>
    public static string Lines(IEnumerable<string> texts) => string.Join('\n', texts.Where(text => text.Length > 0));
}

/// <summary>Requires one of several groups of conditions.</summary>
public sealed class OrFilter : BaseAchievementFilter
{
    public List<CombinedFilter> orCollection = [];

    public override bool Check(AchievementContext context) => orCollection.Exists(group => group.Check(context));

    public override bool IsBroken(PlayResult play)
    {
        foreach (var group in orCollection)
            if (!group.IsBroken(play)) return false;
        return true;
    }

    public override string Description => string.Join('\n', orCollection.Select(group => group.Description));

    public override string DescribeResult(PlayResult play) =>
        CombinedFilter.Lines(orCollection.Select(group => group.DescribeResult(play)));

    public override string DescribeContext(PlayResultContext context) =>
        CombinedFilter.Lines(orCollection.Select(group => group.DescribeContext(context)));

    public override int ResultHash(PlayResult play) => CombinedFilter.ResultHashOf(orCollection, play);
}

public enum ConditionMode { AND = 0, OR = 1 }

/// <summary>
/// Requires all of its conditions, or one of them. Unlike in <see cref="CombinedFilter"/> and <see cref="OrFilter"/>, they also
/// supply the icon, texts and destination of the achievement.
/// </summary>
public sealed class MultipleFilter : BaseAchievementFilter
{
    public ConditionMode ConditionMode;
    public List<BaseAchievementFilter> targets = [];

    public override IReadOnlyList<BaseAchievementFilter> Targets => targets;

    public override bool Check(AchievementContext context)
    {
        if (targets.Count == 0) return false;
        return ConditionMode == ConditionMode.AND
            ? targets.TrueForAll(target => target.Check(context))
            : targets.Exists(target => target.Check(context));
    }
}

/// <summary>Counts how often all of its conditions were met at once, and compares the count with a number.</summary>
public abstract class BaseCountableFilter : BaseAchievementFilter
{
    public int count;
    public CompareMode compareModes;
    public List<BaseAchievementFilter> targets = [];

    protected abstract int CurrentCount { get; set; }

    public override IReadOnlyList<BaseAchievementFilter> Targets => targets;

    public override bool Check(AchievementContext context)
    {
        // Fails if the filter is nested in another one
        if (achievementId.Length == 0) throw new InvalidOperationException("Achievement id is not assigned!");
        if (targets.Count == 0 || !targets.TrueForAll(target => target.Check(context))) return false;
        CurrentCount++;
        return TextUtils.Compare(compareModes, CurrentCount, count);
    }

    public override AchievementProgress Progress => new(CurrentCount, count);
}

/// <summary>A counter that starts at 0 each time the game is started.</summary>
public sealed class VolatineCountableFilter : BaseCountableFilter
{
    protected override int CurrentCount { get; set; }
}

/// <summary>A counter that is saved.</summary>
public sealed class NoneVolatineCountableFilter : BaseCountableFilter
{
    protected override int CurrentCount
    {
        get => PlayerDataStore.AchievementCounter(achievementId);
        set => PlayerDataStore.AchievementCounter(achievementId).Value = value;
    }
}
