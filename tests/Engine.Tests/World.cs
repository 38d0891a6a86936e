[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Hitline.Engine.Tests;

/// <summary>Gives each test a new engine, and runs its frames by hand.</summary>
public abstract class World : IDisposable
{
    protected readonly List<string> Recorded = [];
    readonly DrawList list = new();

    protected World() => Loop.Reset();

    public void Dispose()
    {
        Loop.Reset();
        GC.SuppressFinalize(this);
    }

    protected void Frame(double seconds = 1 / 60.0, int times = 1)
    {
        for (var i = 0; i < times; i++)
        {
            Loop.Step(seconds);
            Loop.Draw(list);
            Loop.EndFrame();
        }
    }

    protected Node AddToScene(Node node)
    {
        node.SetParent(Scenes.Root);
        return node;
    }

    /// <summary>Logs each of its lifecycle callbacks.</summary>
    protected sealed class CallbackRecorder(List<string> recorded, string name = "") : Component
    {
        protected override void OnCreate() => Write("create");
        protected override void OnShow() => Write("show");
        protected override void OnStart() => Write("start");
        protected override void OnFixedStep() => Write("fixed");
        protected override void OnFrame() => Write("frame");
        protected override void OnLateFrame() => Write("late");
        protected override void OnHide() => Write("hide");
        protected override void OnDestroy() => Write("destroy");

        void Write(string step) => recorded.Add(name + step);
    }

    protected sealed class Blank : Component;

    protected string Take()
    {
        var text = string.Join(" ", Recorded);
        Recorded.Clear();
        return text;
    }
}
