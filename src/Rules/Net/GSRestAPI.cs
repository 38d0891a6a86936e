using System.Text;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>Runs functions of the cloud-code service. The address holds its key and secret, so it is never logged.</summary>
public static class GSRestAPI
{
    static bool PrefersStored => GameConfig.IS_USE_BACKUP_SERVER > 0;

    /// <summary>There is somebody to ask.</summary>
    public static bool HasServer => (PrefersStored ? GameConfig.BACKUP_SERVER_URL : GameConfig.CLOUD_CODE_URL).Length > 0;

    /// <param name="json">Names the function and its arguments.</param>
    /// <param name="successCallback">Is given whatever the service answers, also its errors.</param>
    /// <param name="backupObject">The stored answer that serves as well, where the settings prefer those.</param>
    public static void GetRequest(string json, Action<string>? successCallback, Action? failCallback, string backupObject = "")
    {
        var isStored = PrefersStored && backupObject.Length > 0;
        var request = new WebRequest(isStored ? $"{GameConfig.BACKUP_SERVER_URL}/{backupObject}" : CallbackUrl())
        {
            Method = isStored ? HttpMethod.Get : HttpMethod.Post,
            Body = isStored ? null : Encoding.UTF8.GetBytes(json), // with one it wouldn't be led on
            BodyType = "application/json;charset=utf-8",
        };
        Web.Send(request, answer => answer.Text, text => successCallback?.Invoke(text), fault =>
        {
            Log.Warning("Error While Sending: " + fault);
            failCallback?.Invoke();
        });
    }

    /// <summary>The project stands in it twice: before the host, and in the path.</summary>
    static string CallbackUrl()
    {
        var (key, domain) = (GameConfig.CLOUD_CODE_KEY, GameConfig.CLOUD_CODE_URL.Split("://"));
        return $"{domain[0]}://{key}.{GameConfig.CLOUD_CODE_STAGE}.{domain[^1]}/callback/{key}/{GameConfig.CLOUD_CODE_CREDENTIAL}/{GameConfig.CLOUD_CODE_SECRET}";
    }
}
