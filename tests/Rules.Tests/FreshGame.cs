using Hitline.Base;
using Hitline.Rules.App;

namespace Hitline.Rules.Tests;

/// <summary>Tests that use what there is once for the whole game don't run beside each other.</summary>
[CollectionDefinition("static state", DisableParallelization = true)]
public class StaticStateCollection;

/// <summary>A game that has just been installed; afterwards everything is as before.</summary>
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

    /// <summary>Warnings and errors that the test has caused.</summary>
    protected List<string> Complaints { get; } = [];

    /// <summary>An empty folder that goes when the test ends.</summary>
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
