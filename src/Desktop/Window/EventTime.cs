using Hitline.Base;

namespace Hitline.Desktop.Window;

/// <summary>
/// Tells how long ago the player did what is being taken over. While a frame is drawn nothing is taken over, so that on
/// a busy machine presses would count late. X servers say when each event happened; other systems don't, or less exactly.
/// </summary>
static unsafe class EventTime
{
    public const uint SystemEvent = 0x201;

    const int KeyPress = 2, PointerMotion = 6, Extended = 35;
    const double Longest = 1; // a server on another machine has another clock

    static uint happenedAt; // in milliseconds; 0 when the server doesn't tell

    public static void Start()
    {
        if (Sdl.VideoDriver == "x11") Sdl.PassOnSystemEvents();
    }

    /// <summary>The system's own event. Those of SDL that are made from it follow.</summary>
    public static void Take(SystemEvent* happened)
    {
        var x = (XHead*)((XMessage*)happened->Message + 1);
        happenedAt = x->Type switch
        {
            >= KeyPress and <= PointerMotion => (uint)((XInput*)x)->Time,
            Extended when (XExtendedInput*)((XExtended*)x)->Input is var input && input != null => (uint)input->Time,
            _ => 0,
        };
    }

    /// <summary>Seconds since then.</summary>
    public static double Age
    {
        get
        {
            if (happenedAt == 0) return 0;
            var age = unchecked((int)((uint)(long)(Clock.Watch * 1000) - happenedAt)) / 1000.0;
            return age is > 0 and < Longest ? age : 0;
        }
    }
}
