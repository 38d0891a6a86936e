using System.Text.Json;
using Hitline.Base;

namespace Hitline.Rules.Storage;

/// <summary>Lists of numbers that a tool keeps for people to look at; the game reads none of them.</summary>
public static class BinarySaveFile
{
    /// <exception cref="ArgumentException">The name is empty or leads to another folder.</exception>
    public static void Save(IReadOnlyList<float> data, string name = "gamedata")
    {
        if (!Folder.IsPlainName(name)) throw new ArgumentException($"'{name}' is no file name", nameof(name));
        Folder.Data.Write(name + ".dat", JsonSerializer.SerializeToUtf8Bytes(data));
    }
}
