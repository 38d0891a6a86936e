using Hitline.Base;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Challenges;

/// <summary>The map of all challenges. Its path may fork, and each branch has an end of its own.</summary>
public sealed class ChallengeRoadMap
{
    public const string File = "goals/challenges.json";

    static ChallengeRoadMap? instance;

    ChallengeAchievement? playing;

    public ChallengeStop start = new();

    /// <summary>Loaded on first use.</summary>
    public static ChallengeRoadMap Instance => instance ??= Load();

    /// <summary>The goal that is being played or was played last; at first, the first goal of the map.</summary>
    public ChallengeAchievement Playing
    {
        get => playing ??= start.challengeAchievements.FirstOrDefault() ?? new() { Stop = start };
        set => playing = value;
    }

    public static void Reset() => instance = null;

    static ChallengeRoadMap Load()
    {
        var map = ContentFile.Read<ChallengeRoadMap>(File) ?? new();
        map.start.LinkGoals();
        return map;
    }
}

/// <summary>A stop on the map with one or more goals. Passing one of them opens the way to the next stops.</summary>
public sealed class ChallengeStop
{
    /// <summary>Together with the id of a goal, the key under which the player's progress is saved.</summary>
    public string id = "";
    public List<ChallengeAchievement> challengeAchievements = [];
    public List<ChallengeStop> nextChallenges = [];

    public bool IsPassed => challengeAchievements.Exists(goal => goal.IsPassed) || PlayerDataStore.AreAllChallengesPassed;

    /// <summary>
    /// Whether the catalogue still has any of the songs. If not, passing the previous stop also opens the next ones.
    /// </summary>
    public bool HasSongs => challengeAchievements.Exists(goal => goal.Song is not null);

    internal void LinkGoals()
    {
        foreach (var goal in challengeAchievements) goal.Stop = this;
        foreach (var next in nextChallenges) next.LinkGoals();
    }
}
