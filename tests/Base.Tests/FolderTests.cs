namespace Hitline.Base.Tests;

public sealed class FolderTests : IDisposable
{
    readonly TestFolder behind = new(), main = new();

    [Fact]
    public void Missing_files_are_read_from_the_fallback_folder_but_nothing_is_written_there()
    {
        behind.Folder.Write("a", [1]);
        behind.Folder.Write("b", [2]);
        var folder = new Folder(main.Folder.Root) { Fallbacks = () => [behind.Folder] };
        Assert.Equal([1], folder.Read("a"));
        folder.Write("a.new", [9, 9]); // left by an interrupted save
        folder.Write("a", [3]);
        folder.Delete("b");
        Assert.Equal([3, 2], [.. folder.Read("a")!, .. folder.Read("b")!]);
        Assert.Equal([1], behind.Folder.Read("a"));
        Assert.False(folder.Has("c") || folder.Has($"../{Path.GetFileName(behind.Folder.Root)}/a"));
    }

    public void Dispose()
    {
        behind.Dispose();
        main.Dispose();
    }
}
