using System.Diagnostics;

namespace Hitline.Base;

public enum LogLevel { Info, Warning, Error }

/// <summary>The one log of the program. Lines go to the console and to everyone who listens.</summary>
public static class Log
{
    static readonly Lock gate = new();
    static readonly HashSet<string> saidOnce = [];

    /// <summary>Every line, on the thread that wrote it.</summary>
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>An error that the game survives, with the place where it happened.</summary>
    public static void Error(string where, Exception error) => Write(LogLevel.Error, $"{where}: {error}");

    // For faults that would otherwise be told again in every frame or at every use

    public static void WarningOnce(string text) => WriteOnce(LogLevel.Warning, text);

    public static void ErrorOnce(string text) => WriteOnce(LogLevel.Error, text);

    /// <summary>Diagnostics for developers; release builds leave the calls out.</summary>
    [Conditional("DEBUG")]
    public static void Debug(string text) => Write(LogLevel.Info, text);

    [Conditional("DEBUG")]
    public static void DebugOnce(string text) => WriteOnce(LogLevel.Info, text);

    public static void Reset()
    {
        lock (gate) saidOnce.Clear();
    }

    static void WriteOnce(LogLevel level, string text)
    {
        lock (gate)
            if (!saidOnce.Add(text)) return;
        Write(level, text);
    }

    static void Write(LogLevel level, string text)
    {
        var mark = level switch { LogLevel.Warning => "warning: ", LogLevel.Error => "error: ", _ => "" };
        try
        {
            lock (gate) Console.Error.WriteLine(mark + text);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The terminal was closed, or the disk of the log is full: the game goes on without.
        }
        Written?.Invoke(level, text);
    }
}
