using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>Something the player did, for <see cref="GameActivityCenter"/> to hand on.</summary>
/// <param name="discardWhenUnhandled">Nobody who comes later wants to hear of it.</param>
public abstract class GameActivity(AchievementContext context, bool discardWhenUnhandled = false)
{
    public AchievementContext Context => context;
    public bool DiscardWhenUnhandled => discardWhenUnhandled;
}

/// <summary>A song was sung to its end.</summary>
public sealed class FinishedGameActivity(PlayResult playResult) : GameActivity(new PlayResultContext(playResult))
{
    public PlayResult PlayResult => playResult;
}

/// <summary>A play was lost.</summary>
public sealed class LostGameActivity(PlayResult playResult) : GameActivity(new PlayResultContext(playResult), discardWhenUnhandled: true)
{
    public PlayResult PlayResult => playResult;
}

/// <summary>A stage told of something by its animation.</summary>
public sealed class ActionEventActivity(string eventId) : GameActivity(new ActionEventContext(eventId));
