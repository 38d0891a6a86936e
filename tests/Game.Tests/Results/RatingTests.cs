using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>Tests the question after a song whether the player would rate the game.</summary>
public sealed class RatingTests : GameTest
{
    readonly List<Uri> opened = [];

    public RatingTests()
    {
        Dice.Shared = new(1); // players are asked at random, so another seed might ask nobody in twelve tries
        Links.Opener = opened.Add;
        (GameConfig.STORE_URL, GameConfig.PACKAGE_ID) = ("https://store.example", "hitline");
    }

    [Theory]
    [InlineData("night-market", RunResult.WIN, 10, true)]
    [InlineData("night-market", RunResult.WIN, 11, false)]
    [InlineData("night-market", RunResult.LOSE, 1, false)]
    [InlineData("pay-the-crow", RunResult.WIN, 1, false)] // in the week of the tutorial
    [InlineData("night-market", RunResult.WIN, 1, false, "coins-50")] // hears of that
    public void Only_players_with_a_good_result_are_sometimes_asked_to_rate_the_game(
        string song, RunResult result, int topPercent, bool isAsked, string? won = null)
    {
        if (won is not null) RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards([won]), delay: 60);
        Assert.Equal(isAsked, TimesAsked(song, result, topPercent) is > 0 and < 12);
    }

    [Fact]
    public void Without_a_store_page_nobody_is_asked_to_rate_the_game()
    {
        GameConfig.STORE_URL = "";
        Assert.Equal(0, TimesAsked("night-market", RunResult.WIN, 1));
    }

    [Theory]
    [InlineData("Very much", "Gladly", 1)]
    [InlineData("Very much", "Later", 0)]
    [InlineData("Not really", null, 0)]
    public void Players_who_have_rated_the_game_are_not_asked_again(string first, string? second, int pages)
    {
        while (TimesAsked("night-market", RunResult.WIN, 1, times: 1) == 0) { }
        Run(1);
        Answer(first);
        if (second is not null) Answer(second);
        Assert.Equal((false, pages), (CommonPopup.ins!.IsShown, opened.Count));
        Assert.All(opened, page => Assert.Equal("https://store.example/store/apps/details?id=hitline", page.AbsoluteUri));
        Assert.Equal(pages == 0, TimesAsked("night-market", RunResult.WIN, 1) > 0);
    }

    int TimesAsked(string song, RunResult result, int topPercent, int times = 12)
    {
        var asked = 0;
        for (var i = 0; i < times; i++)
        {
            LevelController.ins.StartGame(GameMode.FreePlay, song, isTryWeek: false);
            OpenResult(result, topPercent);
            Scenes.Root.Find<Results.GameResultSceneController>()!.AskForReview();
            if (CommonPopup.ins!.IsShown) asked++;
        }
        return asked;
    }

    void Answer(string choice)
    {
        var caption = Scenes.FindAll<Label>().First(label => label.Text == choice).Node;
        Tap(caption);
        Tap(caption); // a double click answers only one question
        Run(0.4);
    }
}
