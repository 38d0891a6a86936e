using System.Globalization;
using System.Text.Json.Serialization;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Rules.Achievements;

/// <summary>How far the player has come with something that is counted. A total of 0: nothing is.</summary>
public readonly record struct AchievementProgress(int Current, int Total);

/// <summary>
/// A condition: tells whether something that the player did meets it, whether a play can still meet it, and what it asks
/// for in the player's language. Whoever sets a goal holds a list of them, to be met all at once.
/// </summary>
[JsonDerivedType(typeof(ScoreFilter), nameof(ScoreFilter))]
[JsonDerivedType(typeof(PerfectFilter), nameof(PerfectFilter))]
[JsonDerivedType(typeof(GoodFilter), nameof(GoodFilter))]
[JsonDerivedType(typeof(CoolFilter), nameof(CoolFilter))]
[JsonDerivedType(typeof(MissFilter), nameof(MissFilter))]
[JsonDerivedType(typeof(AccuracyFilter), nameof(AccuracyFilter))]
[JsonDerivedType(typeof(TopPercentFilter), nameof(TopPercentFilter))]
[JsonDerivedType(typeof(MaxTopPercentFilter), nameof(MaxTopPercentFilter))]
[JsonDerivedType(typeof(DifficultyModeFilter), nameof(DifficultyModeFilter))]
[JsonDerivedType(typeof(GameModeFilter), nameof(GameModeFilter))]
[JsonDerivedType(typeof(LimitLaneFilter), nameof(LimitLaneFilter))]
[JsonDerivedType(typeof(PlayAtDayOfWeekFilter), nameof(PlayAtDayOfWeekFilter))]
[JsonDerivedType(typeof(ActionEventFilter), nameof(ActionEventFilter))]
[JsonDerivedType(typeof(SongFilter), nameof(SongFilter))]
[JsonDerivedType(typeof(WeekFilter), nameof(WeekFilter))]
[JsonDerivedType(typeof(StoryModeWeekFilter), nameof(StoryModeWeekFilter))]
[JsonDerivedType(typeof(CombinedFilter), nameof(CombinedFilter))]
[JsonDerivedType(typeof(OrFilter), nameof(OrFilter))]
[JsonDerivedType(typeof(MultipleFilter), nameof(MultipleFilter))]
[JsonDerivedType(typeof(VolatineCountableFilter), nameof(VolatineCountableFilter))]
[JsonDerivedType(typeof(NoneVolatineCountableFilter), nameof(NoneVolatineCountableFilter))]
public abstract class BaseAchievementFilter
{
    // Both are read on dark grounds.
    const string Green = "#BFF0B4";
    const string Red = "#FF6A45";

    /// <summary>Whose condition it is. Its owner writes it here before each question; what is counted belongs to it.</summary>
    [JsonIgnore] public string achievementId = "";

    public abstract bool Check(AchievementContext context);

    /// <summary>A play as it stands can't meet it any more.</summary>
    public virtual bool IsBroken(PlayResult play) => false;

    /// <summary>What it asks for. Empty for those that only count or list others.</summary>
    public virtual string Description => "";

    /// <summary>One line about a play as it stands: what is asked for, what was reached, and in its colour whether that is enough. Empty where a play can't tell.</summary>
    public virtual string DescribeResult(PlayResult play) => "";

    /// <summary>One line about a finished play: what was asked for, and what was reached.</summary>
    public virtual string DescribeContext(PlayResultContext context) => DescribeResult(context.PlayResult);

    /// <summary>Another number whenever <see cref="DescribeResult"/> has something new to tell; asking makes no text.</summary>
    public virtual int Reading(PlayResult play) => 0;

    public virtual AchievementProgress Progress => default;

    /// <summary>Conditions inside it that speak for its owner as if they stood alone.</summary>
    public virtual IReadOnlyList<BaseAchievementFilter> Targets => [];

    /// <summary>Puts what it knows into the texts of its owner, in place of words like "~singer~".</summary>
    public virtual string ReplaceKeywords(string text) => Targets.Aggregate(text, (filled, target) => target.ReplaceKeywords(filled));

    /// <summary>The face of who it is about, as catalogues name it.</summary>
    public virtual string? Icon => Targets.Select(target => target.Icon).FirstOrDefault(icon => icon is not null);

    protected static string Say(string english, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), values);

    protected static string Colored(bool isMet, string text) => $"<color={(isMet ? Green : Red)}>{text}</color>";

    protected static string Highlighted(string text) => Colored(true, text);
}
