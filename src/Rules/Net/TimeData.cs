using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>A date, as the time service returns it.</summary>
public sealed class TimeData
{
    public int year, month, day;

    /// <summary>Fetches today's date. If there is no response, the date of the computer is used.</summary>
    public static void FetchDate(Action<TimeData> callback)
    {
        var url = GameConfig.TIME_SERVER_URL + "/api/Time/current/zone";
        var request = WebRequestHelper.Get(url, ("timeZone", "Europe/Amsterdam"));
        if (GameConfig.IS_CALL_API_REQUEST <= 0) UseLocalDate();
        else ApiRequestRunner.SendRequest(request, callback, UseLocalDate);

        void UseLocalDate() => callback(new() { year = Clock.Now.Year, month = Clock.Now.Month, day = Clock.Now.Day });
    }
}
