using System.Text;
using Hitline.Base;

namespace Hitline.Rules.Storage;

/// <summary>Cached downloads, by their paths inside the player's folder. Paths that lead out of it count as missing.</summary>
public static class FileStore
{
    static readonly Lock writing = new();

    public static bool Exists(string path) => Folder.Data.Has(path);

    public static void DeleteFile(string path) => Folder.Data.Delete(path);

    public static void DeleteFolder(string path)
    {
        if (Folder.Data.PathOf(path) is { } folder && Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
    }

    /// <exception cref="FileNotFoundException">Missing or unreadable.</exception>
    public static byte[] ReadBytes(string path) => Folder.Data.Read(path) ?? throw new FileNotFoundException($"'{path}' can't be read", path);

    public static string ReadText(string path) => new StreamReader(new MemoryStream(ReadBytes(path))).ReadToEnd();

    public static string WriteText(string path, string text) => WriteBytes(path, Encoding.UTF8.GetBytes(text));

    /// <returns>The path, or nothing when the write failed; an older file is whole then.</returns>
    public static string WriteBytes(string path, ReadOnlySpan<byte> data)
    {
        try
        {
            lock (writing) Folder.Data.Write(path, data); // the same file may be downloaded twice at once
            return path;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{path}' can't be written", error);
            return "";
        }
    }
}
