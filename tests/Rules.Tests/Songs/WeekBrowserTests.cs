using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Songs;

/// <summary>Tests three groups of weeks: "up" has the weeks 0 and 2, the others have one each.</summary>
public sealed class WeekBrowserTests : FreshGame
{
    readonly WeekBrowser browser = new();

    public WeekBrowserTests()
    {
        LevelController.ins.PrepareListSong(new SongData
        {
            listSong =
            [
                Song("toll", 0, "up"), Song("reef", 1, "reefs"), Song("Último", 2, "up"),
                Song("ferry", 2, "up"), Song("UP_late", 3, ""),
            ],
        });
        browser.Search("");
    }

    static Song Song(string id, int week, string mod) =>
        new() { id = id, songName = "Song", singer = "Week " + week, week = week, weekId = "w" + week, modId = mod };

    string Shown => string.Join(" ", browser.Weeks.Select(week => week.weekId));

    void Press(int week, int chosen) => browser.ToggleGroup(browser.Weeks.Find(shown => shown.week == week)!, week == chosen);

    [Fact]
    public void A_press_expands_a_group_or_collapses_it_if_it_is_already_selected()
    {
        Assert.Equal("w0 w1 w3", Shown);
        Press(0, chosen: 1);
        Assert.Equal("w0 w2 w1 w3", Shown);
        Press(0, chosen: 2);
        Press(2, chosen: 2);
        Assert.Equal("w0 w2 w1 w3", Shown);
        Press(1, chosen: 0);
        Press(0, chosen: 0);
        Assert.Equal("w0 w1 w3", Shown);
    }

    [Theory]
    [InlineData("song", "w0 w1 w2 w3")]
    [InlineData("FERRY", "w2")]
    [InlineData("up", "w0 w2 w3")]
    [InlineData("último", "w2")]
    [InlineData("ultimo", "")]
    [InlineData("week 1", "w1")]
    public void Search_shows_each_week_with_a_matching_song(string text, string weeks)
    {
        Press(0, chosen: 1);
        browser.Search(text);
        Assert.Equal(weeks, Shown);
        browser.Search("");
        Assert.Equal("w0 w1 w3", Shown);
    }

    [Fact]
    public void Search_does_not_find_weeks_that_are_still_hidden()
    {
        GameConfig.MAX_WEEK_SHOW_IN_GAME = 1;
        LevelController.ins.PrepareListSong();
        browser.Search("song");
        Assert.Equal("w0 w1", Shown);
    }
}
