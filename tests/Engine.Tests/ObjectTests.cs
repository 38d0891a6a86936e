namespace Hitline.Engine.Tests;

public class ObjectTests : World
{
    [Fact]
    public void A_pool_hands_out_what_came_back_before_it_grows()
    {
        var pool = new GameObjectPool();
        Assert.Null(pool.Get(grow: true));
        var template = Place(new Node("note"));
        template.Add(new Diary(Told));
        pool.AddInstance(template, Scenes.Root);
        Assert.Equal("create show", Take()); // from the template itself, not from the copy
        var first = pool.Get(grow: false)!;
        Assert.Null(pool.Get(grow: false));
        var second = pool.Get(grow: true)!;
        Assert.True(first.IsActive && second.IsActive && first != second);

        pool.Release(first, active: false);
        pool.Release(first);
        Assert.Same(first, Assert.Single(pool.Free));
        first.DestroyNow();
        Assert.Null(pool.Get(grow: false));
    }

    [Fact]
    public void A_delayed_return_leaves_the_next_user_alone()
    {
        var pool = new GameObjectPool();
        pool.AddInstance(new Node("spark"), Scenes.Root);
        var spark = pool.Get(grow: false)!;
        pool.ReleaseAfter(spark, 1);
        pool.Release(spark, active: false);
        Assert.Same(spark, pool.Get(grow: false));
        Frame(2, times: 2);
        Assert.True(spark.Active);

        pool.ReleaseAfter(spark, 1);
        Frame(2, times: 2);
        Assert.False(spark.Active);
    }

    [Fact]
    public void App_wide_components_are_made_once_and_survive_their_scene()
    {
        Scenes.Register("next", _ => { });
        var placed = Place(new Node("manager")).Add<Manager>();
        Assert.Same(placed, Manager.Instance);
        placed.Node.DestroyNow();
        var made = Manager.Instance!;
        var service = Service.Instance;
        Place(new Node("double")).Add<Service>();
        Scenes.Load("next");
        Frame(times: 2);
        Assert.True(made.IsActive && service.IsActive);
        Assert.Same(service, Assert.Single(Scenes.FindAll<Service>()));

        Loop.Quit();
        made.Node.DestroyNow();
        Assert.Null(Manager.Instance);
    }

    sealed class Manager : Singleton<Manager>;

    sealed class Service : ServiceSingleton<Service>;
}
