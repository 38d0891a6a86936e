using System.Diagnostics;

namespace Hitline.Base;

public enum LogLevel { Info, Warning, Error }

/// <summary>The program's log. Lines go to the console and to the subscribers of <see cref="Written"/>.</summary>
public static class Log
{
    static readonly Lock gate = new();
    static readonly HashSet<string> loggedOnce = [];

    /// <summary>Raised for every line, on the thread that wrote it.</summary>
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Logs an error that the game survives, with the code that caused it.</summary>
    public static void Error(string where, Exception error) => Write(LogLevel.Error, $"{where}: {error}");

    // For faults that would otherwise be logged in every frame or at every use

    public static void WarningOnce(string text) => WriteOnce(LogLevel.Warning, text);

    public static void ErrorOnce(string text) => WriteOnce(LogLevel.Error, text);

    /// <summary>Diagnostics for developers; release builds leave the calls out.</summary>
    [Conditional("DEBUG")]
    public static void Debug(string text) => Write(LogLevel.Info, text);

    [Conditional("DEBUG")]
    public static void DebugOnce(string text) => WriteOnce(LogLevel.Info, text);

    public static void Reset()
    {
        lock (gate) loggedOnce.Clear();
    }

    static void WriteOnce(LogLevel level, string text)
    {
        lock (gate)
            if (!loggedOnce.Add(text)) return;
        Write(level, text);
    }

    static void Write(LogLevel level, string text)
    {
        var prefix = level switch { LogLevel.Warning => "warning: ", LogLevel.Error => "error: ", _ => "" };
        try
        {
            lock (gate) Console.Error.WriteLine(prefix + text);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The terminal was closed, or the disk with the log file is full: the game continues without this line.
        }
        Written?.Invoke(level, text);
    }
}
