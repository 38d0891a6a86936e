using Hitline.Base;

namespace Hitline.Desktop.Window;

/// <summary>
/// Tells how long ago the current event happened. No events are processed while a frame is being drawn, so on a busy
/// machine presses would count as late. X servers give the time of each event; other systems don't, or less exactly.
/// </summary>
static unsafe class EventTime
{
    public const uint SystemEvent = 0x201;

    const int KeyPress = 2, PointerMotion = 6, Extended = 35;
    const double MaxAge = 1; // in seconds; an X server on another machine has another clock

    static uint happenedAt; // in milliseconds; 0 if unknown

    public static void Start()
    {
        if (Sdl.VideoDriver == "x11") Sdl.PassOnSystemEvents();
    }

    /// <summary>Reads the time of a system event, which SDL's own events for it follow.</summary>
    public static void Read(SystemEvent* happened)
    {
        var x = (XHead*)((XMessage*)happened->Message + 1);
        happenedAt = x->Type switch
        {
            >= KeyPress and <= PointerMotion => (uint)((XInput*)x)->Time,
            Extended => TimeOf((XExtendedInput*)((XExtended*)x)->Input),
            _ => 0,
        };
    }

    static uint TimeOf(XExtendedInput* input) => input == null ? 0 : (uint)input->Time;

    /// <summary>Seconds since the current event happened; 0 if unknown.</summary>
    public static double Age
    {
        get
        {
            if (happenedAt == 0) return 0;
            var now = unchecked((uint)(long)(Clock.SystemSeconds * 1000));
            var age = unchecked((int)(now - happenedAt)) / 1000.0;
            return age is > 0 and < MaxAge ? age : 0;
        }
    }
}
