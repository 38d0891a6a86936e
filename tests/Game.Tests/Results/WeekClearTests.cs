using Hitline.Game.Results;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class WeekClearTests : GameTest
{
    static LevelController Level => LevelController.ins;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_cleared_week_pays_once_and_opens_the_next_unless_it_was_a_try(bool isTry)
    {
        var last = Level.GetWeekSong(0).Last(song => !song.isFreePlayOnly);
        Level.gameMode = GameMode.StoryMode;
        Level.currentWeek = 0;
        Level.StartGame(GameMode.StoryMode, last.id, isTry);
        Level.AddScore(100, postToLeaderboard: false);
        var coins = PlayerDataStore.GetCoin();
        var bonus = Level.GetCoinBonusWhenClearWeek();

        OpenResult();
        var flow = GameResultSceneController.ins!;
        flow.OnBtnNextClick();
        Run(4);
        Assert.True(flow.gWeekClear!.Active && !flow.gGameResult.Active);
        Assert.Equal(!isTry, flow.gWeekClear.Child("new week")!.Active);
        Assert.Equal(!isTry, PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, "w0"));

        flow.OnBtnClearWeekClick();
        flow.OnBtnClearWeekClick();
        Run(1);
        Assert.Equal(coins + bonus, PlayerDataStore.GetCoin());
        Assert.Equal(!isTry, Level.IsWeekUnlocked(GameMode.StoryMode, 1));
    }
}
