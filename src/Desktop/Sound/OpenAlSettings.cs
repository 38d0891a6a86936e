namespace Hitline.Desktop.Sounds;

/// <summary>
/// The sound library takes the length of its buffers only from a file, whose name it looks for in a variable. For
/// players who have such a file themselves, and on systems where it wasn't tried, everything stays as it is.
/// </summary>
static class OpenAlSettings
{
    public const string Variable = "ALSOFT_CONF";

    public static string ShortBuffers { get; } = Path.Combine(AppContext.BaseDirectory, "short-buffers.conf");

    public static bool AreOurs { get; } = !OperatingSystem.IsMacOS() && File.Exists(ShortBuffers)
        && Environment.GetEnvironmentVariable(Variable) is null && !HasOwn(Environment.SpecialFolder.UserProfile, ".alsoftrc")
        && !HasOwn(Environment.SpecialFolder.ApplicationData, OperatingSystem.IsWindows() ? "alsoft.ini" : "alsoft.conf");

    static bool HasOwn(Environment.SpecialFolder folder, string name) => File.Exists(Path.Combine(Environment.GetFolderPath(folder), name));
}
