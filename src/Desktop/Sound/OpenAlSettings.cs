namespace Hitline.Desktop.Sounds;

/// <summary>
/// Sets the length of the sound library's buffers. The library reads it only from a file, whose name it takes from an
/// environment variable. Nothing is changed for players who have such a file of their own, nor on systems where this hasn't
/// been tested.
/// </summary>
static class OpenAlSettings
{
    public const string Variable = "ALSOFT_CONF";

    public static string ShortBuffers { get; } = Path.Combine(AppContext.BaseDirectory, "short-buffers.conf");

    public static bool CanBeSet { get; } =
        !OperatingSystem.IsMacOS()
        && File.Exists(ShortBuffers)
        && Environment.GetEnvironmentVariable(Variable) is null
        && !HasFile(Environment.SpecialFolder.UserProfile, ".alsoftrc")
        && !HasFile(Environment.SpecialFolder.ApplicationData, OperatingSystem.IsWindows() ? "alsoft.ini" : "alsoft.conf");

    static bool HasFile(Environment.SpecialFolder folder, string name) =>
        File.Exists(Path.Combine(Environment.GetFolderPath(folder), name));
}
