using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>What conditions are tested against.</summary>
public abstract record AchievementContext;

/// <summary>A finished play.</summary>
public sealed record PlayResultContext(PlayResult PlayResult) : AchievementContext;

/// <summary>Something that happened on a stage.</summary>
public sealed record ActionEventContext(string EventId) : AchievementContext;
