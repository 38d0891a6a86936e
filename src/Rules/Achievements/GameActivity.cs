using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>Something that the player did, delivered to handlers by <see cref="GameActivityCenter"/>.</summary>
/// <param name="discardWhenUnhandled">Whether the activity is dropped if nobody handles it; otherwise it waits.</param>
public abstract class GameActivity(AchievementContext context, bool discardWhenUnhandled = false)
{
    public AchievementContext Context => context;
    public bool DiscardWhenUnhandled => discardWhenUnhandled;
}

/// <summary>A song was played to its end.</summary>
public sealed class FinishedGameActivity(PlayResult playResult) : GameActivity(new PlayResultContext(playResult))
{
    public PlayResult PlayResult => playResult;
}

/// <summary>A song was lost.</summary>
public sealed class LostGameActivity(PlayResult playResult)
    : GameActivity(new PlayResultContext(playResult), discardWhenUnhandled: true)
{
    public PlayResult PlayResult => playResult;
}

/// <summary>The animation of a stage fired an event.</summary>
public sealed class ActionEventActivity(string eventId) : GameActivity(new ActionEventContext(eventId));
