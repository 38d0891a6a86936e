using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>Finds out from which country the computer is connected to the internet.</summary>
public static class GeoCountry
{
    const int MaxBytes = 4 << 10;

    sealed class Response
    {
        public string status = "", countryCode = "";
    }

    /// <param name="callback">Receives whether the country is known, and its two-letter code.</param>
    public static void GetCurrentGeoCountry(Action<bool, string> callback)
    {
        if (GameConfig.IS_CALL_API_REQUEST <= 0 || GameConfig.COUNTRY_SERVER_URL.Length == 0)
        {
            callback(false, "");
            return;
        }
        var request = WebRequestHelper.Get(GameConfig.COUNTRY_SERVER_URL + "/json") with { MaxBytes = MaxBytes };
        ApiRequestRunner.SendRequest<Response>(
            request,
            onSuccess: response => callback(response.status == "success", response.countryCode),
            onFailed: () => callback(false, ""));
    }
}
