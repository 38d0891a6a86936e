using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Net;

/// <summary>Records what players do in the log on this computer. Nothing is sent anywhere.</summary>
public static class AnalyticsEvents
{
    public static void OnDesignEvent(string eventId) => Log.Info("event " + eventId);
    public static void OnDesignEvent(string eventId, float value) => LogValue("event", eventId, value);

    public static void OnProgressionStart(string progressionId) => Log.Info("start " + progressionId);
    public static void OnProgressionComplete(string progressionId, int score) => LogValue("complete", progressionId, score);
    public static void OnProgressionFail(string progressionId, int score) => LogValue("fail", progressionId, score);

    public static void OnCollectedAchievement(string id) => OnDesignEvent("ICustomGameEvent:OnCollectedAchievement:" + id);
    public static void OnAdShown(string kind, string unit) => Log.Info($"advert {kind} {unit}");
    public static void OnBannerClick(string adsId) => OnDesignEvent("BannerAds:Click-" + adsId);
    public static void OnMenuClick(string label) => OnDesignEvent("INavigationMenu:click:" + label);
    public static void OnBotPlay(string label) => OnDesignEvent("FreePlay:BotPlay::" + label);
    public static void OnCustomTime(string label) => OnDesignEvent("FreePlay:CustomTime::" + label);

    public static void OnStartedChallenge(string id, string goalId) => OnChallenge("OnStartedChallenge", id, goalId);
    public static void OnChallengeCollected(string id, string goalId) => OnChallenge("OnChallengeCollected", id, goalId);
    public static void OnWatchAdsToGetOver(string id, string goalId) => OnChallenge("OnWatchAdsToGetOver", id, goalId);
    public static void OnWatchAdsToPlay(string id, string goalId) => OnChallenge("OnWatchAdsToPlay", id, goalId);
    public static void OnChallengeFailed(string id, string goalId) => OnChallenge("OnChallengeFailed", id, goalId);
    public static void OnBrokeChallengeWhilePlaying(string id, string goalId) =>
        OnChallenge("OnBrokeChallenge", id, goalId + ":playing");
    public static void OnBrokeChallengeAtEnd(string id, string goalId) =>
        OnChallenge("OnBrokeChallenge", id, goalId + ":endGame");

    static void OnChallenge(string what, string id, string goalId) => OnDesignEvent($"IChallengeEvent:{what}:{id}:{goalId}");

    static void LogValue(string kind, string id, float value) =>
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{kind} {id} {value}"));
}
