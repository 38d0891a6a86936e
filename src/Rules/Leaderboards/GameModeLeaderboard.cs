using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Leaderboards;

/// <summary>The best players of a mode. They are asked for once; later only a posted score brings newer ones.</summary>
public sealed class GameModeLeaderboard(GameMode mode)
{
    const int Places = 100, BestPercent = 6;

    static readonly Dictionary<GameMode, GameModeLeaderboard> all = [];

    /// <summary>The highest score that has reached the service from here.</summary>
    readonly Saved<int> posted = new($"Leaderboard{mode}");

    /// <summary>The best first; empty until the service has answered.</summary>
    public IReadOnlyList<LeaderboardPlayer> TopPlayers { get; private set; } = [];

    public static GameModeLeaderboard Of(GameMode mode) =>
        all.TryGetValue(mode, out var board) ? board : all[mode] = new(mode);

    public static void Reset() => all.Clear();

    /// <summary>Calls back at once where the players are known, and never while web requests are switched off.</summary>
    public void GetTopPlayers(Action<IReadOnlyList<LeaderboardPlayer>> onSuccess, Action onFailed)
    {
        if (TopPlayers.Count > 0) onSuccess(TopPlayers);
        else LeaderboardClient.GetGameModeLeaderboard(mode, players => onSuccess(Keep(players)), onFailed);
    }

    /// <summary>Sends a score that is better than those sent before and finds a place. What fails is sent again next time.</summary>
    /// <param name="onSuccess">Is given the new list.</param>
    public void PostScore(int score, Action<IReadOnlyList<LeaderboardPlayer>>? onSuccess = null)
    {
        if (score <= posted || !HasPlaceFor(score)) return;
        LeaderboardClient.PostGameModeScore(mode, score, players =>
        {
            posted.Value = Math.Max(posted, score);
            var best = Keep(players);
            onSuccess?.Invoke(best);
        });
    }

    /// <summary>The score of a play that belongs to a top percent. To a board that was never looked at only those of the best players are sent.</summary>
    public void PostScore(int score, int topPercent)
    {
        if (topPercent < BestPercent || TopPlayers.Count > 0) PostScore(score);
    }

    /// <summary>The player has another name or picture. Others learn of it when the best score is sent once more.</summary>
    public void PostAgain() => posted.Forget();

    bool HasPlaceFor(int score) => TopPlayers.Count < Places || score > TopPlayers[^1].score;

    IReadOnlyList<LeaderboardPlayer> Keep(List<LeaderboardPlayer> players) =>
        TopPlayers = [.. players.OrderByDescending(player => player.score)]; // equal ones stay as they came
}
