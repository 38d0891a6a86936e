namespace Hitline.Studio.Tests;

/// <summary>Finds the project's folder, wherever the tests run.</summary>
static class Repository
{
    static readonly string root = Find(AppContext.BaseDirectory);

    public static string Folder(string name) => Path.Combine(root, name);

    static string Find(string folder)
    {
        if (File.Exists(Path.Combine(folder, "Hitline.slnx"))) return folder;
        return Find(Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("Hitline.slnx"));
    }
}
