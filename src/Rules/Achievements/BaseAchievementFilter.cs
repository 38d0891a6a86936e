using System.Globalization;
using System.Text.Json.Serialization;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Rules.Achievements;

/// <summary>Progress of a counter. A total of 0 means that nothing is counted.</summary>
public readonly record struct AchievementProgress(int Current, int Total);

/// <summary>
/// A condition of an achievement or challenge. It checks whether an activity meets it and whether a run in progress still can,
/// and describes itself in the player's language. A goal has a list of conditions, all of which must be met.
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
    // Text colours for dark backgrounds.
    const string Green = "#BFF0B4";
    const string Red = "#FF6A45";

    /// <summary>Id of the achievement, which sets it before each check. Counters are kept for this id.</summary>
    [JsonIgnore] public string achievementId = "";

    public abstract bool Check(AchievementContext context);

    /// <summary>Whether a run in progress can no longer meet the condition.</summary>
    public virtual bool IsBroken(PlayResult play) => false;

    /// <summary>The requirement in the player's language; empty for conditions that only count or list others.</summary>
    public virtual string Description => "";

    /// <summary>
    /// One line about a run in progress: the requirement and the current value, coloured by whether that is enough. Empty for
    /// conditions without such a value.
    /// </summary>
    public virtual string DescribeResult(PlayResult play) => "";

    /// <summary>One line about a finished run: the requirement and the value reached.</summary>
    public virtual string DescribeContext(PlayResultContext context) => DescribeResult(context.PlayResult);

    /// <summary>A number that changes whenever the text of <see cref="DescribeResult"/> would. Allocates no text.</summary>
    public virtual int ResultHash(PlayResult play) => 0;

    public virtual AchievementProgress Progress => default;

    /// <summary>
    /// Nested conditions that count as the achievement's own for its icon, texts and <see cref="AchievementDestination"/>.
    /// </summary>
    public virtual IReadOnlyList<BaseAchievementFilter> Targets => [];

    /// <summary>Replaces the placeholders that the condition knows, such as "~singer~", in a text of the achievement.</summary>
    public virtual string ReplaceKeywords(string text) =>
        Targets.Aggregate(text, (filled, target) => target.ReplaceKeywords(filled));

    /// <summary>Portrait of the singer that the condition is about, named as in the song catalogue; null for none.</summary>
    public virtual string? Icon => Targets.Select(target => target.Icon).FirstOrDefault(icon => icon is not null);

    protected static string Say(string english, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), values);

    protected static string Colored(bool isMet, string text) => $"<color={(isMet ? Green : Red)}>{text}</color>";

    protected static string Highlighted(string text) => Colored(true, text);
}
