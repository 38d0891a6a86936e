namespace Hitline.Base.Tests;

/// <summary>An empty folder that is deleted when the test ends.</summary>
sealed class TestFolder : IDisposable
{
    public Folder Folder { get; } = new(Directory.CreateTempSubdirectory("hitline-").FullName);

    public string Root => Folder.Root;

    public void Dispose() => Directory.Delete(Root, recursive: true);
}
