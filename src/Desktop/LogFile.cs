using Hitline.Base;
using Hitline.Desktop.Window;

namespace Hitline.Desktop;

/// <summary>
/// Keeps what the game says in the data folder, and what it said the time before. The file is named when the game ends by
/// an error: who starts it by its icon sees no console.
/// </summary>
static class LogFile
{
    const string Name = "log.txt", Before = "log-before.txt";

    /// <summary>Where nothing can be written, the game goes on without.</summary>
    public static void Open()
    {
        var path = Path.Combine(Folder.Data.Root, Name);
        TextWriter file;
        try
        {
            Directory.CreateDirectory(Folder.Data.Root);
            if (File.Exists(path)) File.Move(path, Path.Combine(Folder.Data.Root, Before), overwrite: true);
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
            // In English and without letters that the system's own box may lack
            Sdl.ShowMessage("Hitline", $"Sorry, an error has ended the game.\nWhat happened stands in {path}");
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
