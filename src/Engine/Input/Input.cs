using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// The player's input, frame by frame. Hosts report events from any thread, and each frame takes them over at its start.
/// Every touch begins and ends exactly once, in different frames.
/// </summary>
public static class Input
{
    record struct KeyReport(Key Key, bool Down, double Time);

    const int FirstKeyTouch = -1000;

    static readonly Lock gate = new();
    static readonly List<Touch> reports = [];
    static readonly List<Touch> pendingTouches = [];
    static readonly List<Touch> touchEvents = [];
    static readonly List<KeyReport> keyReports = [];
    static readonly List<char> charReports = [];
    static readonly List<Touch> touches = [];
    static readonly List<KeyStroke> strokes = [];
    static readonly List<char> typed = [];
    static readonly HashSet<Key> held = [], repeatReports = [], repeated = [];
    static float wheelReport;

    /// <summary>All touches of this frame, oldest first.</summary>
    public static List<Touch> Touches => touches;

    /// <summary>
    /// All events of fingers, mouse and lane keys since the last frame, sorted by time. Several events of one finger within
    /// a frame stay separate here.
    /// </summary>
    public static List<Touch> TouchEvents => touchEvents;

    /// <summary>Keys pressed or released since the last frame, in order, without key repeats.</summary>
    public static List<KeyStroke> Strokes => strokes;

    /// <summary>Characters typed or pasted since the last frame, in order; a backspace deletes the character before it.</summary>
    public static List<char> Typed
    {
        get
        {
            IsTextWanted = true;
            return typed;
        }
    }

    /// <summary>Whether <see cref="Typed"/> has been read in this frame. If not, letters are ordinary keys.</summary>
    public static bool IsTextWanted { get; private set; }

    /// <summary>Notches that the mouse wheel has turned since the last frame; above 0 is up.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Last position of the mouse, in screen pixels, pressed or not.</summary>
    public static Vector2 Pointer { get; set; } = new(-1, -1);

    /// <summary>Returns the screen position that a key presses, for keys that work like fingers; null for all others.</summary>
    public static Func<Key, Vector2?>? KeyPosition { get; set; }

    /// <summary>Returns the letter that this keyboard has on a key; null if it isn't a Latin one.</summary>
    public static Func<Key, char?>? KeyLabel { get; set; }

    public static bool IsHeld(Key key) => held.Contains(key);

    /// <param name="repeats">Whether to include key repeats while the key is held.</param>
    public static bool WentDown(Key key, bool repeats = false)
    {
        if (repeats && repeated.Contains(key)) return true;
        foreach (var stroke in strokes)
            if (stroke.Key == key && stroke.Down) return true;
        return false;
    }

    /// <summary>Like <see cref="WentDown"/>, but removes the key press, so later callers in this frame don't see it.</summary>
    public static bool Consume(Key key, bool repeats = false)
    {
        var isDown = repeats && repeated.Remove(key);
        for (var i = strokes.Count - 1; i >= 0; i--)
        {
            if (strokes[i].Key != key || !strokes[i].Down) continue;
            strokes.RemoveAt(i);
            isDown = true;
        }
        return isDown;
    }

    public static void ReportTouch(int id, Vector2 position, TouchPhase phase, double time, bool isKey = false)
    {
        lock (gate) reports.Add(new(id, position, phase, time, isKey));
    }

    public static void ReportKey(Key key, bool down, double time)
    {
        lock (gate) keyReports.Add(new(key, down, time));
    }

    /// <summary>Reports that a key is held long enough to repeat its letter.</summary>
    public static void ReportRepeat(Key key)
    {
        lock (gate) repeatReports.Add(key);
    }

    public static void ReportTyped(char letter)
    {
        lock (gate) charReports.Add(letter);
    }

    public static void ReportWheel(float notches)
    {
        lock (gate) wheelReport += notches;
    }

    /// <summary>Takes over the input reported since the last call.</summary>
    public static void BeginFrame()
    {
        IsTextWanted = false;
        strokes.Clear();
        repeated.Clear();
        typed.Clear();
        touchEvents.Clear();
        for (var i = touches.Count - 1; i >= 0; i--)
        {
            if (touches[i].Phase is TouchPhase.Ended or TouchPhase.Cancelled) touches.RemoveAt(i);
            else touches[i] = touches[i] with { Phase = TouchPhase.Stationary };
        }
        lock (gate)
        {
            foreach (var report in reports) AddTouch(report);
            reports.Clear();
            foreach (var report in keyReports)
            {
                var hasChanged = report.Down ? held.Add(report.Key) : held.Remove(report.Key);
                if (hasChanged) ProcessKey(report);
            }
            keyReports.Clear();
            repeated.UnionWith(repeatReports);
            repeatReports.Clear();
            typed.AddRange(charReports);
            charReports.Clear();
            Wheel = wheelReport;
            wheelReport = 0;
        }
        ProcessTouches();
    }

    /// <summary>Releases all fingers and keys, as when the window loses focus, and discards input since the last frame.</summary>
    public static void ReleaseAll()
    {
        lock (gate)
        {
            reports.Clear();
            keyReports.Clear();
        }
        var now = Clock.Seconds;
        foreach (var touch in (Touch[])[.. touches, .. pendingTouches])
            if (touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled))
                ReportTouch(touch.Id, touch.Position, TouchPhase.Cancelled, now, touch.IsKey);
        pendingTouches.Clear();
        foreach (var key in held) ReportKey(key, false, now);
    }

    public static void Reset()
    {
        lock (gate)
        {
            reports.Clear();
            keyReports.Clear();
            repeatReports.Clear();
            charReports.Clear();
            wheelReport = 0;
        }
        pendingTouches.Clear();
        touchEvents.Clear();
        touches.Clear();
        strokes.Clear();
        repeated.Clear();
        typed.Clear();
        held.Clear();
        Wheel = 0;
        Pointer = new(-1, -1);
        KeyPosition = null;
    }

    // A key that works like a finger also makes a touch, but not while the player is typing.
    static void ProcessKey(in KeyReport report)
    {
        strokes.Add(new(report.Key, report.Down, report.Time));
        var id = FirstKeyTouch - (int)report.Key;
        if (report.Down && UIInput.FocusedField is null && KeyPosition?.Invoke(report.Key) is { } position)
            AddTouch(new(id, position, TouchPhase.Began, report.Time, IsKey: true));
        else if (!report.Down && LastPosition(id) is { } last)
            AddTouch(new(id, last, TouchPhase.Ended, report.Time, IsKey: true));
    }

    static void AddTouch(in Touch report)
    {
        if (report.Phase != TouchPhase.Hovered) pendingTouches.Add(report);
        var at = touchEvents.Count;
        while (at > 0 && touchEvents[at - 1].Time > report.Time) at--;
        touchEvents.Insert(at, report);
    }

    static Vector2? LastPosition(int id)
    {
        foreach (var report in pendingTouches)
            if (report.Id == id) return report.Position;
        var at = IndexOf(id);
        return at >= 0 ? touches[at].Position : null;
    }

    // Each frame changes the phase of a touch only once; moves are merged. Further events wait for the next frame, in order.
    static void ProcessTouches()
    {
        var kept = 0;
        for (var i = 0; i < pendingTouches.Count; i++)
        {
            var report = pendingTouches[i];
            if (HasEarlier(report.Id, kept) || !TryApply(report)) pendingTouches[kept++] = report;
        }
        pendingTouches.RemoveRange(kept, pendingTouches.Count - kept);
    }

    static bool HasEarlier(int id, int kept)
    {
        for (var i = 0; i < kept; i++)
            if (pendingTouches[i].Id == id) return true;
        return false;
    }

    static bool TryApply(in Touch report)
    {
        var at = IndexOf(report.Id);
        if (at < 0)
        {
            if (report.Phase == TouchPhase.Began) touches.Add(report);
            return true;
        }
        if (touches[at].Phase is TouchPhase.Ended or TouchPhase.Cancelled or TouchPhase.Began) return false;
        if (report.Phase != TouchPhase.Began) touches[at] = report;
        return true;
    }

    static int IndexOf(int id)
    {
        for (var i = 0; i < touches.Count; i++)
            if (touches[i].Id == id) return i;
        return -1;
    }
}
