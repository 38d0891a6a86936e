using System.Diagnostics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Rules.Config;

namespace Hitline.Server.Tests;

/// <summary>Runs the whole game without a window, connected to the stand-in server through real sockets.</summary>
[Collection("static state")]
public abstract class OnlineTest : IAsyncLifetime
{
    readonly Folder dataBefore = Folder.Data;
    readonly string folder = Directory.CreateTempSubdirectory("hitline-").FullName;

    protected MockServer Server { get; private set; } = null!;

    /// <summary>Every line of the game's log.</summary>
    protected List<string> Lines { get; } = [];

    protected IEnumerable<string> Errors => Lines.Where(line => line.StartsWith("Error"));

    public async Task InitializeAsync()
    {
        Server = await MockServer.Start(folder, more: new GuestbookService());
        App.Reset();
        Log.Written += Listen;
        Folder.Data = new(Path.Combine(folder, "player"));
        Prefs.Open(Folder.Data);
        Scenes.Register("Test", _ => { });
        App.Start(LocalSettings.Load(new(folder)), "Test");
        Web.DefaultIdleTimeout = TimeSpan.FromSeconds(4); // this also shortens the time between retries
        Frame();
    }

    public async Task DisposeAsync()
    {
        App.Reset();
        Log.Written -= Listen;
        Folder.Data = dataBefore;
        await Server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    protected string FileOnServer(string name, byte[] bytes)
    {
        File.WriteAllBytes(Path.Combine(folder, "files", name), bytes);
        return $"{Server.Address}/files/{name}";
    }

    /// <summary>Makes the server send this response from now on, instead of its usual one.</summary>
    protected void SetResponse(string path, string response, int status = 200) =>
        Server.Data.Run("insert or replace into responses values (@path, @status, @response)", new { path, status, response });

    protected static void Frame()
    {
        Loop.Step(1 / 60.0);
        Loop.EndFrame();
    }

    /// <summary>Runs the game until a request has an outcome, and returns that.</summary>
    protected static T Wait<T>(Action<Action<T>> ask)
    {
        var outcomes = new List<T>();
        ask(outcomes.Add);
        Wait(() => outcomes.Count > 0);
        Frame();
        return Assert.Single(outcomes);
    }

    protected static void Wait(Func<bool> until)
    {
        for (var watch = Stopwatch.StartNew(); !until(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed.TotalSeconds < 20, "The condition was not met within 20 s");
            Frame();
        }
    }

    void Listen(LogLevel level, string line)
    {
        lock (Lines) Lines.Add($"{level}: {line}");
    }
}
