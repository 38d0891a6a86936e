using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Achievements;

/// <summary>All of its conditions are met.</summary>
public sealed class CombinedFilter : BaseAchievementFilter
{
    public List<BaseAchievementFilter> filters = [];

    public override bool Check(AchievementContext context) => filters.TrueForAll(filter => filter.Check(context));

    public override bool IsBroken(PlayResult play) => IsAnyBroken(filters, play);

    /// <summary>Asked again and again in a run, where nothing is allocated.</summary>
    public static bool IsAnyBroken(List<BaseAchievementFilter> filters, PlayResult play)
    {
        foreach (var filter in filters)
            if (filter.IsBroken(play)) return true;
        return false;
    }

    public override string Description => string.Join(" & ", filters.Select(filter => filter.Description));

    public override string DescribeResult(PlayResult play) => Lines(filters.Select(filter => filter.DescribeResult(play)));

    public override string DescribeContext(PlayResultContext context) => Lines(filters.Select(filter => filter.DescribeContext(context)));

    public override int Reading(PlayResult play) => ReadingOf(filters, play);

    public static int ReadingOf<T>(List<T> filters, PlayResult play) where T : BaseAchievementFilter
    {
        var all = 0;
        foreach (var filter in filters) all = HashCode.Combine(all, filter.Reading(play));
        return all;
    }

    /// <summary>One below the other; who has nothing to say takes no line.</summary>
    public static string Lines(IEnumerable<string> texts) => string.Join('\n', texts.Where(text => text.Length > 0));
}

/// <summary>One of several groups of conditions is met.</summary>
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

    public override string DescribeResult(PlayResult play) => CombinedFilter.Lines(orCollection.Select(group => group.DescribeResult(play)));

    public override string DescribeContext(PlayResultContext context) => CombinedFilter.Lines(orCollection.Select(group => group.DescribeContext(context)));

    public override int Reading(PlayResult play) => CombinedFilter.ReadingOf(orCollection, play);
}

public enum ConditionMode { AND = 0, OR = 1 }

/// <summary>All or one of its conditions are met. Unlike the groups above, they speak for their owner as if they stood alone.</summary>
public sealed class MultipleFilter : BaseAchievementFilter
{
    public ConditionMode ConditionMode;
    public List<BaseAchievementFilter> targets = [];

    public override IReadOnlyList<BaseAchievementFilter> Targets => targets;

    public override bool Check(AchievementContext context) => targets.Count > 0 && (ConditionMode == ConditionMode.AND
        ? targets.TrueForAll(target => target.Check(context))
        : targets.Exists(target => target.Check(context)));
}

/// <summary>Counts how often all of its conditions were met, and compares that with a number.</summary>
public abstract class BaseCountableFilter : BaseAchievementFilter
{
    public int count;
    public CompareMode compareModes;
    public List<BaseAchievementFilter> targets = [];

    protected abstract int CurrentCount { get; set; }

    public override IReadOnlyList<BaseAchievementFilter> Targets => targets;

    public override bool Check(AchievementContext context)
    {
        if (achievementId.Length == 0) throw new InvalidOperationException("Achievement id is not assigned!"); // it stands inside another one
        if (targets.Count == 0 || !targets.TrueForAll(target => target.Check(context))) return false;
        CurrentCount++;
        return TextUtils.Compare(compareModes, CurrentCount, count);
    }

    public override AchievementProgress Progress => new(CurrentCount, count);
}

/// <summary>Starts anew with the game.</summary>
public sealed class VolatineCountableFilter : BaseCountableFilter
{
    protected override int CurrentCount { get; set; }
}

/// <summary>Goes on across restarts.</summary>
public sealed class NoneVolatineCountableFilter : BaseCountableFilter
{
    protected override int CurrentCount
    {
        get => PlayerDataStore.AchievementCounter(achievementId);
        set => PlayerDataStore.AchievementCounter(achievementId).Value = value;
    }
}
