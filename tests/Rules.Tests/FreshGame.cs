using Hitline.Base;
using Hitline.Rules.App;

namespace Hitline.Rules.Tests;

/// <summary>Tests that use static state must not run in parallel.</summary>
[CollectionDefinition("static state", DisableParallelization = true)]
public class StaticStateCollection;

/// <summary>Gives each test a newly installed game, and restores the previous state afterwards.</summary>
[Collection("static state")]
public abstract class FreshGame : IDisposable
{
    readonly (Folder Content, Folder Data) folders = (Folder.Content, Folder.Data);
    readonly List<Folder> made = [];

    protected FreshGame()
    {
        StaticState.Reset();
        Log.Written += Listen;
    }

    /// <summary>Warnings and errors that the test has logged.</summary>
    protected List<string> Complaints { get; } = [];

    /// <summary>Makes an empty folder that is deleted when the test ends.</summary>
    protected Folder NewFolder()
    {
        made.Add(new(Directory.CreateTempSubdirectory("hitline-").FullName));
        return made[^1];
    }

    public virtual void Dispose()
    {
        Log.Written -= Listen;
        StaticState.Reset();
        (Folder.Content, Folder.Data) = folders;
        foreach (var folder in made) Directory.Delete(folder.Root, recursive: true);
        GC.SuppressFinalize(this);
    }

    void Listen(LogLevel level, string line)
    {
        if (level > LogLevel.Info) Complaints.Add(line);
    }
}
