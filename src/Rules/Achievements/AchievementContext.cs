using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>The data that conditions are checked against.</summary>
public abstract record AchievementContext;

/// <summary>The result of a run.</summary>
public sealed record PlayResultContext(PlayResult PlayResult) : AchievementContext;

/// <summary>An event fired by a stage.</summary>
public sealed record ActionEventContext(string EventId) : AchievementContext;
