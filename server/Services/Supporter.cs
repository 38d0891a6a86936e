using System.Text.Json.Nodes;

namespace Hitline.Server.Services;

/// <summary>Receives players' feedback, and the e-mail addresses of those who subscribe to news.</summary>
sealed class Supporter : IService
{
    const string Token = "support";
    const int MaxTextLength = 4000;

    sealed record Message(Feedback Feedback);

    sealed record Feedback(string UserId, int Type, string GamePackageId, string Email, string Content);

    sealed record Follower(string DeviceId, string GamePackageId, string Email);

    public void Map(WebApplication server, Database data)
    {
        data.Run("""
            create table if not exists feedback (
                id text, userId text, gamePackageId text, type int, email text, content text)
            """);
        data.Run("""
            create table if not exists followers (
                deviceId text, gamePackageId text, email text,
                primary key (deviceId, gamePackageId))
            """);

        var supporter = server.MapGroup("/supporter").RequireToken(Token);
        supporter.MapPost("/feedback", (Message sent) =>
        {
            var feedback = sent.Feedback;
            if (feedback.Content.Length > MaxTextLength)
                return new { success = false, id = "", message = $"Please write at most {MaxTextLength} letters." };
            var id = Guid.NewGuid().ToString();
            data.Run("insert into feedback values (@id, @UserId, @GamePackageId, @Type, @Email, @Content)",
                new { id, feedback.UserId, feedback.GamePackageId, feedback.Type, feedback.Email, feedback.Content });
            return new { success = true, id, message = "" };
        });
        supporter.MapPost("/follow-us", (Follower sent) =>
        {
            data.Run("insert or replace into followers values (@DeviceId, @GamePackageId, @Email)", sent);
            return new { success = true, subscribed = true };
        });
        supporter.MapGet("/user-information", (string deviceId, string gamePackageId) =>
        {
            var known = data.Find<string>(
                "select email from followers where deviceId = @deviceId and gamePackageId = @gamePackageId",
                new { deviceId, gamePackageId });
            return new { email = known.FirstOrDefault(""), subscribed = known.Count > 0 };
        });
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) => [("SUPPORTER_TOKEN", Token)];
}
