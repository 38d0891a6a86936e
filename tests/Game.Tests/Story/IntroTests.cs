using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Audio;
using Hitline.Game.Story;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class IntroTests : StartTest
{
    static GameIntroController Intro => Scenes.Root.Find<GameIntroController>(withHidden: true)!;
    static bool IsSeen => PlayerDataStore.IsIntroPlayed("crossing");
    static string? Music => AudioManager2.Instance.GetBgmClip()?.Name is { } file ? Path.GetFileNameWithoutExtension(file) : null;

    [Fact]
    public void The_intro_is_shown_once_on_the_second_launch_with_music_and_text()
    {
        Start();
        Assert.Equal((false, false), (Intro.IsActive, IsSeen));
        Start();
        Assert.Equal((true, true), (Intro.IsActive, IsSeen));
        Run(1);
        Assert.Equal(("crossing", "Home"), (Music, Scenes.Active));
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text.StartsWith("Rio wants"));
        Run(5);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text.StartsWith("No ferry"));
        Run(17);
        Assert.Equal((false, "menu"), (Intro.IsActive, Music));
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal(Hub, Scenes.Active);

        Start();
        Assert.False(Intro.IsActive);
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Enter)]
    public void A_key_skips_the_intro_without_leaving_the_start_screen(Key key)
    {
        Start();
        Start();
        Run(1);
        Press(key);
        Run(1);
        Assert.Equal((false, "menu", "Home"), (Intro.IsActive, Music, Scenes.Active));
    }

    [Fact]
    public void A_country_notice_waits_until_the_intro_has_ended()
    {
        Start();
        Start();
        Scenes.Root.Find<NoticeContactAdmin>()!.OnCountryResult(isKnown: true, "CN");
        Run(1);
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name == "Close");
        Press(Key.Escape);
        Run();
        Assert.Equal((false, true), (Intro.IsActive, Button("Close").Active));
    }

    [Fact]
    public void The_intro_is_postponed_if_the_player_starts_before_it_begins()
    {
        Start();
        PlayerDataStore.isFirstHomeVisit = true;
        RemoteConfig.Reset();
        RemoteConfig.Start(LocalSettings.Empty, delay: 1);
        var now = Clock.Seconds;
        Clock.RealTime = () => now;
        Open("Home");
        Press(Key.Enter);
        now += 1;
        Run(1);
        Assert.Equal((Hub, false), (Scenes.Active, IsSeen));
    }
}
