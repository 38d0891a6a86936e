using Hitline.Rules.Achievements;
using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

/// <summary>Something the player did, for <see cref="GameActivityCenter"/> to hand on.</summary>
/// <param name="discardWhenUnhandled">Nobody who comes later wants to hear of it.</param>
/// <param name="endsWithScene">It means nothing in another scene.</param>
public abstract class GameActivity(AchievementContext context, bool discardWhenUnhandled = false, bool endsWithScene = false)
{
    public AchievementContext Context => context;
    public bool DiscardWhenUnhandled => discardWhenUnhandled;
    public bool EndsWithScene => endsWithScene;
}

/// <summary>A play was won.</summary>
public sealed class FinishedGameActivity(PlayResult playResult) : GameActivity(new PlayResultContext(playResult))
{
    public PlayResult PlayResult => playResult;
}

/// <summary>A play was lost.</summary>
public sealed class LostGameActivity(PlayResult playResult) : GameActivity(new PlayResultContext(playResult), discardWhenUnhandled: true)
{
    public PlayResult PlayResult => playResult;
}

/// <summary>Something was judged in the run of a challenge.</summary>
public sealed class ChallengePlayingActivity(PlayResult playResult) : GameActivity(new LivePlayContext(playResult), endsWithScene: true)
{
    public PlayResult PlayResult => playResult;
}

/// <summary>What must be reached in a run.</summary>
public interface IChallenge
{
    /// <summary>A play as it stands can't reach it any more.</summary>
    bool IsBroken(PlayResult playResult);

    /// <summary>What the player did has reached it.</summary>
    bool Check(GameActivity activity);
}

/// <summary>The goal of a challenge can't be reached any more.</summary>
public sealed class BrokeChallengeActivity(IChallenge challenge, PlayResult playResult)
    : GameActivity(new ChallengePlayContext(playResult, challenge), endsWithScene: true)
{
    public IChallenge Challenge => challenge;
    public PlayResult PlayResult => playResult;
}

/// <summary>A stage told of something by its animation.</summary>
public sealed class ActionEventActivity(string eventId) : GameActivity(new ActionEventContext(eventId));
