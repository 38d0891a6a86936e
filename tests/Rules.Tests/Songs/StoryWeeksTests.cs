using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using static Hitline.Rules.Config.GameMode;

namespace Hitline.Rules.Tests.Songs;

/// <summary>
/// Tests how the story leads from week to week, also after a change of the catalogue. Clearing the first week opens the second
/// and the third, and the second opens the fourth.
/// </summary>
public sealed class StoryWeeksTests : FreshGame
{
    /// <summary>Loads a catalogue with the given weeks, each of which has one song.</summary>
    static StoryWeeks Load(string weeks)
    {
        var story = new StoryWeeks(new()
        {
            listSong = [.. weeks.Split(' ').Select((id, number) => new Song { week = number, weekId = id, singer = id + "-a" })],
            weeksRelationships =
            [
                new() { weekId = "w1", nextWeeksId = ["w2", "w3", "secret"], nextWeeksIdCanUnlock = ["w2", "w3"] },
                new() { weekId = "w2", nextWeeksIdCanUnlock = ["w4"] },
            ],
        });
        story.OpenNext(StoryMode);
        return story;
    }

    static string OpenWeeks(StoryWeeks story) => string.Join(' ',
        story.All.Select(week => week.weekId).Where(id => PlayerDataStore.IsWeekUnlocked(StoryMode, id)));

    [Theory]
    [InlineData("w1 w4")]
    [InlineData("w1 w3 w4")]
    [InlineData("w2 w3 w4")] // the third was opened by the first
    [InlineData("w1 w2 new w3 w4")] // no record opens the new one
    [InlineData("w2 w3 w1 w4")] // a setting can change the order
    public void The_story_leads_through_all_weeks_in_the_order_of_the_catalogue(string weeks)
    {
        var story = Load(weeks);
        List<string> played = [];
        while (story.ToPlay(StoryMode) is { } week)
        {
            played.Add(week.weekId);
            story.Clear(StoryMode, week.week);
        }
        Assert.Equal(weeks, string.Join(' ', played));
    }

    [Fact]
    public void A_week_that_follows_without_being_opened_waits_for_a_song_to_open_it()
    {
        var story = Load("w1 w2 secret");
        story.Clear(StoryMode, 0);
        story.Clear(StoryMode, 1);
        Assert.Equal("w1 w2", OpenWeeks(story));
    }

    [Fact]
    public void Weeks_that_are_not_in_the_catalogue_yet_arrive_locked_unless_their_turn_has_come()
    {
        Assert.Empty(Load("w1").Clear(StoryMode, 0));
        Assert.Equal("w1 w2 w3", OpenWeeks(Load("w1 w2 w3 w4")));
    }

    [Fact]
    public void A_week_added_after_the_last_one_was_cleared_is_unlocked()
    {
        Load("w1 w2 w3 w4").Clear(StoryMode, 3);
        Assert.Equal("w1 w5", OpenWeeks(Load("w1 w2 w3 w4 w5")));
    }

    [Fact]
    public void The_story_does_not_skip_weeks_that_are_still_hidden()
    {
        GameConfig.MAX_WEEK_SHOW_IN_GAME = 0;
        Load("w1 w2 w3 w4").Clear(StoryMode, 0);
        Assert.False(PlayerDataStore.IsWeekUnlocked(StoryMode, "w4"));
    }

    [Fact]
    public void Weeks_without_songs_are_named_by_their_numbers() =>
        Assert.Equal(["w1-a", "Week 9th", "Week 0"], new[] { 0, 9, -1 }.Select(Load("w1").NameOf));
}
