using Hitline.Base;
using Hitline.Desktop.CommandLine;

namespace Hitline.Desktop;

/// <summary>The folder for everything that the game writes: one for each user, or a temporary one for headless runs.</summary>
sealed class DataFolder : IDisposable
{
    readonly string? tempPath;

    DataFolder(string? tempPath) => this.tempPath = tempPath;

    public static DataFolder Open(Switches switches)
    {
        var tempPath = switches.Headless && switches.Data is null ? Directory.CreateTempSubdirectory("hitline-").FullName : null;
        Folder.Data = new(switches.Data ?? tempPath ?? UserFolder);
        Prefs.Open(Folder.Data);
        return new(tempPath);
    }

    // Created when the preferences are opened. If it can't be created, the game runs without it
    static string UserFolder => Path.Combine(
        Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Hitline");

    public void Dispose()
    {
        Prefs.Reset();
        if (tempPath is not null) Directory.Delete(tempPath, recursive: true);
    }
}
