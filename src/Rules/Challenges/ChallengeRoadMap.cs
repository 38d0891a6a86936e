using Hitline.Base;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Challenges;

/// <summary>The road of all challenges. It may fork, and each branch has an end of its own.</summary>
public sealed class ChallengeRoadMap
{
    public const string File = "goals/challenges.json";

    static ChallengeRoadMap? instance;

    ChallengeAchievement? playing;

    public ChallengeStop start = new();

    /// <summary>Read at the first use.</summary>
    public static ChallengeRoadMap Instance => instance ??= Load();

    /// <summary>The goal that is being played, or was played last; before that the first one of the road.</summary>
    public ChallengeAchievement Playing
    {
        get => playing ??= start.challengeAchievements.FirstOrDefault() ?? new() { Stop = start };
        set => playing = value;
    }

    public static void Reset() => instance = null;

    static ChallengeRoadMap Load()
    {
        var map = ContentFile.Read<ChallengeRoadMap>(File) ?? new();
        map.start.TakeGoals();
        return map;
    }
}

/// <summary>A stop on the road with one or more goals. Whoever has passed one of them may go on.</summary>
public sealed class ChallengeStop
{
    /// <summary>The player's progress is stored under it and the goal's.</summary>
    public string id = "";
    public List<ChallengeAchievement> challengeAchievements = [];
    public List<ChallengeStop> nextChallenges = [];

    public bool IsPassed => challengeAchievements.Exists(goal => goal.IsPassed) || PlayerDataStore.AreAllChallengesPassed;

    /// <summary>The catalogue may have none of its songs any more. Then the road leads past it.</summary>
    public bool HasSongs => challengeAchievements.Exists(goal => goal.Song is not null);

    internal void TakeGoals()
    {
        foreach (var goal in challengeAchievements) goal.Stop = this;
        foreach (var next in nextChallenges) next.TakeGoals();
    }
}
