using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Leaderboards;

/// <summary>The best players of a mode. They are fetched once; after that, only posting a score updates them.</summary>
public sealed class GameModeLeaderboard(GameMode mode)
{
    const int MaxPlayers = 100, BestPercent = 6;

    static readonly Dictionary<GameMode, GameModeLeaderboard> all = [];

    /// <summary>The highest score that the service has received from this computer.</summary>
    readonly Saved<int> posted = new($"Leaderboard{mode}");

    /// <summary>Sorted by score, the best first; empty until the service has responded.</summary>
    public IReadOnlyList<LeaderboardPlayer> TopPlayers { get; private set; } = [];

    public static GameModeLeaderboard Of(GameMode mode) =>
        all.TryGetValue(mode, out var board) ? board : all[mode] = new(mode);

    public static void Reset() => all.Clear();

    /// <summary>
    /// Passes on the best players, at once if they are known already. Neither callback is called while web requests are disabled.
    /// </summary>
    public void GetTopPlayers(Action<IReadOnlyList<LeaderboardPlayer>> onSuccess, Action onFailed)
    {
        if (TopPlayers.Count > 0) onSuccess(TopPlayers);
        else LeaderboardClient.GetGameModeLeaderboard(mode, players => onSuccess(SetTopPlayers(players)), onFailed);
    }

    /// <summary>
    /// Posts a score if it is the highest so far and good enough for the list. After a failure, the next call tries again.
    /// </summary>
    /// <param name="onSuccess">Receives the new list.</param>
    public void PostScore(int score, Action<IReadOnlyList<LeaderboardPlayer>>? onSuccess = null)
    {
        if (score <= posted || !HasRoomFor(score)) return;
        LeaderboardClient.PostGameModeScore(mode, score, players =>
        {
            posted.Value = Math.Max(posted, score);
            var best = SetTopPlayers(players);
            onSuccess?.Invoke(best);
        });
    }

    /// <summary>
    /// Posts the score of a run with its top percentage. While the list isn't loaded, only the best scores are posted.
    /// </summary>
    public void PostScore(int score, int topPercent)
    {
        if (topPercent < BestPercent || TopPlayers.Count > 0) PostScore(score);
    }

    /// <summary>Allows the best score to be posted again, so that others see the player's new name or picture.</summary>
    public void PostAgain() => posted.Reset();

    bool HasRoomFor(int score) => TopPlayers.Count < MaxPlayers || score > TopPlayers[^1].score;

    IReadOnlyList<LeaderboardPlayer> SetTopPlayers(List<LeaderboardPlayer> players) =>
        TopPlayers = [.. players.OrderByDescending(player => player.score)]; // equal scores keep their order
}
