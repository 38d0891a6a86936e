using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>A day, as the time service tells it.</summary>
public sealed class TimeData
{
    public int year, month, day;

    /// <summary>Asks for today's date; without an answer the computer's own holds.</summary>
    public static void Ask(Action<TimeData> callback)
    {
        var request = WebRequestHelper.Get(GameConfig.TIME_SERVER_URL + "/api/Time/current/zone", ("timeZone", "Europe/Amsterdam"));
        if (GameConfig.IS_CALL_API_REQUEST <= 0) TellOwn();
        else ApiRequestRunner.SendRequest(request, callback, TellOwn);

        void TellOwn() => callback(new() { year = Clock.Now.Year, month = Clock.Now.Month, day = Clock.Now.Day });
    }
}
