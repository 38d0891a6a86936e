using Hitline.Base;
using Hitline.Desktop.Window;

namespace Hitline.Desktop;

/// <summary>
/// Writes the log to a file in the data folder, and keeps the file of the previous start. If an error ends the game, a
/// message box names the file, because players who start the game by its icon see no console.
/// </summary>
static class LogFile
{
    const string Name = "log.txt", PreviousName = "log-before.txt";

    /// <summary>Starts the log file. If it can't be written, the game runs without it.</summary>
    public static void Open()
    {
        var path = Path.Combine(Folder.Data.Root, Name);
        TextWriter file;
        try
        {
            Directory.CreateDirectory(Folder.Data.Root);
            if (File.Exists(path)) File.Move(path, Path.Combine(Folder.Data.Root, PreviousName), overwrite: true);
            file = TextWriter.Synchronized(new StreamWriter(path) { AutoFlush = true });
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return;
        }
        Log.Written += (_, text) => Write(file, text);
        AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
        {
            Write(file, $"{crash.ExceptionObject}");
            // In English, as the system's message box may lack the letters of other languages
            Sdl.ShowMessage("Hitline", $"Sorry, an error has ended the game.\nDetails are in {path}");
        };
    }

    static void Write(TextWriter file, string text)
    {
        try
        {
            file.WriteLine(text);
        }
        catch (IOException)
        {
            // The disk is full
        }
    }
}
