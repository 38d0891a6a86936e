using System.Text;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>
/// Client of the cloud-code service, which runs functions. Its address contains a key and a secret, so it must never be logged.
/// </summary>
public static class GSRestAPI
{
    static bool UsesBackupServer => GameConfig.IS_USE_BACKUP_SERVER > 0;

    /// <summary>Whether there is a server to ask.</summary>
    public static bool HasServer => (UsesBackupServer ? GameConfig.BACKUP_SERVER_URL : GameConfig.CLOUD_CODE_URL).Length > 0;

    /// <param name="json">Name of the function and its arguments.</param>
    /// <param name="successCallback">Receives every response of the service, including errors.</param>
    /// <param name="backupObject">Name of a stored response to use instead, if the settings prefer stored ones.</param>
    public static void GetRequest(string json, Action<string>? successCallback, Action? failCallback, string backupObject = "")
    {
        var isStored = UsesBackupServer && backupObject.Length > 0;
        var request = new WebRequest(isStored ? $"{GameConfig.BACKUP_SERVER_URL}/{backupObject}" : CallbackUrl())
        {
            Method = isStored ? HttpMethod.Get : HttpMethod.Post,
            Body = isStored ? null : Encoding.UTF8.GetBytes(json), // requests with a body don't follow redirects
            BodyType = "application/json;charset=utf-8",
        };
        Web.Send(
            request,
            read: response => response.Text,
            onSuccess: text => successCallback?.Invoke(text),
            onFailed: fault =>
            {
                Log.Warning("Error While Sending: " + fault);
                failCallback?.Invoke();
            });
    }

    /// <summary>
    /// Returns the address of the service. It contains the project's key twice: before the host, and in the path.
    /// </summary>
    static string CallbackUrl()
    {
        var key = GameConfig.CLOUD_CODE_KEY;
        var domain = GameConfig.CLOUD_CODE_URL.Split("://");
        var host = $"{key}.{GameConfig.CLOUD_CODE_STAGE}.{domain[^1]}";
        return $"{domain[0]}://{host}/callback/{key}/{GameConfig.CLOUD_CODE_CREDENTIAL}/{GameConfig.CLOUD_CODE_SECRET}";
    }
}
