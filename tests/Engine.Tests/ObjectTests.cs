/*
 * Covers the reuse of nodes by GameObjectPool and the single instances kept by Singleton and
 * ServiceSingleton. The pool tests take nodes with Get and hand them back with Release or
 * ReleaseAfter, and tell by identity whether a node was reused. The singleton test replaces a
 * destroyed instance, changes the scene and finally quits the loop.
 */
namespace Hitline.Engine.Tests;

public class ObjectTests : World
{
    [Fact]
    public void A_pool_grows_only_when_asked_and_keeps_each_released_node_once()
    {
        var pool = new GameObjectPool();
        // Without a template there is nothing to copy, so even a pool that may grow returns null.
        Assert.Null(pool.Get(grow: true));
        var template = AddToScene(new Node("note"));
        template.Add(new CallbackRecorder(Recorded));
        pool.AddInstance(template, Scenes.Root);
        Assert.Equal("create show", Take()); // from the template itself, not from the copy
        // AddInstance has put one copy in stock. It serves this call, and the next one without
        // growth finds nothing.
        var first = pool.Get(grow: false)!;
        Assert.Null(pool.Get(grow: false));
        var second = pool.Get(grow: true)!;
        Assert.True(first.IsActive && second.IsActive && first != second);

        pool.Release(first, active: false);
        pool.Release(first);
        Assert.Same(first, Assert.Single(pool.Free));
        // A destroyed node is not handed out, although it was in the free list.
        first.DestroyNow();
        Assert.Null(pool.Get(grow: false));
    }

    [Fact]
    public void A_delayed_release_is_cancelled_if_the_node_has_been_reused()
    {
        var pool = new GameObjectPool();
        pool.AddInstance(new Node("spark"), Scenes.Root);
        var spark = pool.Get(grow: false)!;
        pool.ReleaseAfter(spark, 1);
        // The node goes back and out again before its second has passed. The pending release
        // belongs to the earlier use and must not switch off the new one.
        pool.Release(spark, active: false);
        Assert.Same(spark, pool.Get(grow: false));
        Frame(2, times: 2);
        Assert.True(spark.Active);

        pool.ReleaseAfter(spark, 1);
        Frame(2, times: 2);
        Assert.False(spark.Active);
    }

    [Fact]
    public void Singletons_are_created_once_and_survive_a_scene_change()
    {
        Scenes.Register("next", _ => { });
        var manager = AddToScene(new Node("manager")).Add<Manager>();
        Assert.Same(manager, Manager.Instance);
        manager.Node.DestroyNow();
        var made = Manager.Instance!;
        var service = Service.Instance;
        AddToScene(new Node("double")).Add<Service>();
        Scenes.Load("next");
        Frame(times: 2);
        Assert.True(made.IsActive && service.IsActive);
        Assert.Same(service, Assert.Single(Scenes.FindAll<Service>()));

        // After quitting, Instance returns null instead of making a replacement as it did above.
        Loop.Quit();
        made.Node.DestroyNow();
        Assert.Null(Manager.Instance);
    }

    sealed class Manager : Singleton<Manager>;

    sealed class Service : ServiceSingleton<Service>;
}
