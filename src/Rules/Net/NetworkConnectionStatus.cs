using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>Checks whether there is a network connection.</summary>
public static class NetworkConnectionStatus
{
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(5);

    /// <summary>Requests the address that the settings name for this check. Without one, a connection is assumed.</summary>
    public static void checkNetwork(Action<bool> callback)
    {
        if (GameConfig.CHECK_NETWORK_URL.Length == 0)
        {
            callback(true);
            return;
        }
        var request = WebRequestHelper.Get(GameConfig.CHECK_NETWORK_URL) with
        {
            IdleTimeout = timeout,
            FollowsRedirects = false,
        };
        Web.Send(request, read: _ => true, onSuccess: callback, onFailed: _ => callback(false));
    }
}
