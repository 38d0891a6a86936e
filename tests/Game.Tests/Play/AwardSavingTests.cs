using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class AwardSavingTests : RunTest
{
    [Fact]
    public void An_award_is_saved_even_if_the_player_leaves_during_the_closing_cutscene()
    {
        Prefs.Open(Folder.Data);
        LevelController.ins.UnlockWeek(LevelController.ins.GetSong("last-lantern")!.week, GameMode.StoryMode);
        Play("last-lantern", GameMode.StoryMode);
        Game.CurrentRun.Finish(lost: false);
        Run(2);
        Assert.True(Game.StageAnimations.IsPlaying);
        Assert.True(PlayerDataStore.IsAchievementCollected("far-bank"));
    }

    [Fact]
    public void A_loss_counts_towards_awards_even_if_the_game_is_closed_at_once()
    {
        LevelController.ins.gameDifficultMode = Difficulty.hell;
        Play();
        App.App.Close();
        Assert.False(PlayerDataStore.IsAchievementCollected("on-the-sign"));
        LoseAllHealth();
        App.App.Close();
        Assert.True(PlayerDataStore.IsAchievementCollected("on-the-sign"));
    }
}
