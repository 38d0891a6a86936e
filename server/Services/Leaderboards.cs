using System.Text.Json.Nodes;

namespace Hitline.Server.Services;

/// <summary>Stores each player's best score for every mode and song, and returns the leaderboards.</summary>
sealed class Leaderboards : IService
{
    const string ModeToken = "modes", SongToken = "songs";
    const int MaxEntries = 100;

    sealed record Player(string Name, string PlayerId, string GamePackageId, string AvatarId);

    sealed record ModeScore(string GameModeName, Player Player, int Score);

    sealed record SongScore(string DeviceId, string UserKey, string LeaderboardKey, double Value);

    sealed record ModeEntry(string Name, string PlayerId, string GamePackageId, string AvatarId, double Score);

    sealed record SongEntry(string PlayerId, double Score);

    public void Map(WebApplication server, Database data)
    {
        data.Run("""
            create table if not exists modeScores (
                mode text, playerId text, name text, gamePackageId text, avatarId text, score real,
                primary key (mode, playerId))
            """);
        data.Run("""
            create table if not exists songScores (
                song text, deviceId text, playerId text, score real,
                primary key (song, deviceId))
            """);

        var modes = server.MapGroup("/leaderboard").RequireToken(ModeToken);
        modes.MapGet("/", (string gameModeName) => BestOf(gameModeName));
        modes.MapPost("/player", (ModeScore sent) =>
        {
            var player = sent.Player;
            data.Run("""
                insert into modeScores values (@GameModeName, @PlayerId, @Name, @GamePackageId, @AvatarId, @Score)
                on conflict do update set name = excluded.name, avatarId = excluded.avatarId, score = max(score, excluded.score)
                """, new { sent.GameModeName, player.PlayerId, player.Name, player.GamePackageId, player.AvatarId, sent.Score });
            return BestOf(sent.GameModeName);
        });

        var songs = server.MapGroup("/songLeaderboard").RequireToken(SongToken);
        songs.MapGet("/leaderboard", (string leaderboardKey) => new
        {
            board = data.Find<SongEntry>(
                "select playerId, score from songScores where song = @leaderboardKey order by score desc limit @MaxEntries",
                new { leaderboardKey, MaxEntries }),
        });
        songs.MapPost("/leaderboard", (SongScore sent) =>
        {
            if (!double.IsFinite(sent.Value)) return Results.BadRequest(); // JSON has no such numbers
            data.Run("""
                insert into songScores values (@LeaderboardKey, @DeviceId, @UserKey, @Value)
                on conflict do update set playerId = excluded.playerId, score = max(score, excluded.score)
                """, sent);
            return Results.Ok(new { success = true });
        });

        object BestOf(string mode) => new
        {
            topPlayers = data.Find<ModeEntry>("""
                select name, playerId, gamePackageId, avatarId, score from modeScores
                where mode = @mode order by score desc limit @MaxEntries
                """, new { mode, MaxEntries }),
        };
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) =>
        [("LEADERBOARD_TOKEN", ModeToken), ("SONG_LEADERBOARD_TOKEN", SongToken), ("IENSLE", 1)];
}
