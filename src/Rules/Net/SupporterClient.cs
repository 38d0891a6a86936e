using System.Text.Json.Serialization;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>Client of the service that receives feedback from players.</summary>
public static class SupporterClient
{
    static readonly ApiRequestRunner service = new("/supporter", () => GameConfig.SUPPORTER_TOKEN);

    public static void SendFeedback(Feedback feedback, Action<SendFeedbackResponse> onSuccess, Action onFailed) =>
        service.Post("/feedback", new SendFeedbackRequest { feedback = feedback }, onSuccess, onFailed);

    /// <summary>Registers an email address for news from the developers.</summary>
    public static void FollowUs(string email, Action<GeneralResponse> onSuccess, Action onFailed) =>
        service.Post("/follow-us", new FollowUsRequest { email = email }, onSuccess, onFailed);

    /// <summary>Fetches what the service already knows about this player.</summary>
    public static void GetUserInformation(Action<GetUserInformationResponse> onSuccess, Action onFailed) =>
        service.Get("/user-information", ExtendedRequest.Queries, onSuccess, onFailed);

    sealed class SendFeedbackRequest
    {
        public required Feedback feedback;
    }

    sealed class FollowUsRequest : ExtendedRequest
    {
        public required string email;
    }
}

public enum FeedbackType { Others = 0, Bug = 1, NewFeature = 2 }

/// <summary>A message from a player to the developers.</summary>
public sealed class Feedback
{
    [JsonInclude] readonly string userId = ExtendedRequest.DeviceId;
    public FeedbackType type;
    [JsonInclude] readonly string gamePackageId = GameConfig.PACKAGE_ID;
    public string email = "", content = "";
}

public sealed class SendFeedbackResponse : GeneralResponse
{
    /// <summary>Reason for a refusal, to be shown to the player.</summary>
    public string message = "";
}

public sealed class GetUserInformationResponse
{
    /// <summary>Empty if the service knows none.</summary>
    public string email = "";
}
