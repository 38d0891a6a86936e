using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Rules.Tests.Achievements;

public sealed class GameActivityTests : FreshGame
{
    readonly GameActivityCenter center = GameActivityCenter.Instance;
    readonly List<string> heard = [];

    [ActivityTypes(typeof(FinishedGameActivity))]
    sealed class Listener(string id, List<string> heard, Action? then = null) : ActivityHandler
    {
        public string Id => id;

        public void Handle(GameActivity activity)
        {
            heard.Add(id);
            then?.Invoke();
        }
    }

    [Fact]
    public void A_finished_run_is_delivered_once_to_each_handler_even_if_it_registers_later()
    {
        center.PushActivity(new FinishedGameActivity(new PlayResult()));
        center.PushActivity(new LostGameActivity(new PlayResult()));
        center.Step();
        center.Register(new Listener("a", heard));
        center.Register(new Listener("a", heard));
        center.Register(new Listener("b", heard));
        center.Step();
        center.Step();
        Assert.Equal(["a", "b"], heard);
    }

    [Fact]
    public void An_exception_in_one_handler_stops_neither_the_others_nor_later_activities()
    {
        center.Register(new Listener("a", heard, () => throw new InvalidOperationException("broken")));
        center.Register(new Listener("b", heard, () =>
        {
            if (heard.Count == 2) center.PushActivity(new FinishedGameActivity(new PlayResult()));
        }));
        center.PushActivity(new FinishedGameActivity(new PlayResult()));
        center.Step();
        Assert.Equal(["a", "b"], heard);
        center.Step();
        center.Step();
        Assert.Equal(["a", "b", "a", "b"], heard);
    }

    [Theory]
    [InlineData("https://host.org/a b/pic.png?x=1", "banners", "banners/host.org/a20b/picpngx=1")]
    [InlineData("https://host.org/../../x", "../..", "")]
    [InlineData("pic.png", "banners", "")]
    public void Cache_paths_of_downloads_stay_inside_the_cache_folder(string url, string folder, string expected) =>
        Assert.Equal(expected, TextUtils.GetLocalCachePath(url, folder));
}
