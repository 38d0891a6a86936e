using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Results;
using Hitline.Game.Story;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class ResultTests : GameTest
{
    static LevelController Level => LevelController.ins;

    void Finish(GameMode mode, string song, RunResult result)
    {
        Arrive(mode, song, result);
        Run(0.4);
    }

    void Arrive(GameMode mode, string song, RunResult result)
    {
        Level.StartGame(mode, song, isTryWeek: false);
        OpenResult(result);
    }

    [Theory]
    [InlineData(false, "rio")]
    [InlineData(true, "corvan")]
    public void The_winner_is_shown_large_in_the_middle_together_with_the_song_title(bool swapped, string winner)
    {
        Arrive(GameMode.FreePlay, "pay-the-crow", RunResult.WIN);
        var setup = RunSetup.Of(Level.Choice with { isSwapCharacter = swapped });
        DataTransaction.Instance = DataTransaction.Instance with { Setup = setup };
        Open(SceneNames.SCENE_GAME_RESULT);
        var stage = Scenes.Root.Find<MapData>()!;
        var (first, second) = (stage.myPlayer!, stage.opPlayer!);
        Assert.Equal((winner, 0f), (first.Id, first.Node.LocalPosition.X));
        Assert.True(Math.Abs(first.Node.LocalScale.X) > 1.3f * Math.Abs(second.Node.LocalScale.X));
        Run(2);
        Assert.Equal(("SingLongStart2", "MissNote0"), (first.animator!.State!.Name, second.animator!.State!.Name[..9]));
        Assert.Contains(Scenes.FindAll<Label>(),
            label => label.Text.EndsWith("Pay the Crow") && label.Node.ToWorld(default).X >= 0);
    }

    static Node? Find(string button) =>
        Scenes.FindAll<Button>().FirstOrDefault(found => found.Node.Name == button)?.Node;

    [Theory]
    [InlineData(GameMode.FreePlay, RunResult.WIN, "Next song, Play again, Songs")]
    [InlineData(GameMode.FreePlay, RunResult.LOSE, "Play again, Practice, Songs")]
    [InlineData(GameMode.FreePlay, RunResult.WIN, "Next song, Play again, Songs", "wingbeat")] // costs coins, but no ads
    [InlineData(GameMode.StoryMode, RunResult.WIN, "Next song, Story")]
    [InlineData(GameMode.StoryMode, RunResult.LOSE, "Play again, Practice, Story")]
    [InlineData(GameMode.StoryMode, RunResult.WIN, "Story", "pay-the-crow")]
    [InlineData(GameMode.PracticeFreePlay, RunResult.WIN, "Next song, Play again, Songs")]
    [InlineData(GameMode.CharacterTestV2, RunResult.WIN, "Play again, Songs")]
    [InlineData(GameMode.CharacterTest, RunResult.WIN, "Play again, Character test")]
    [InlineData(GameMode.EventMode, RunResult.WIN, "Next song, Lantern Fair")]
    public void The_result_buttons_depend_on_the_mode_and_outcome(
        GameMode mode, RunResult result, string expected, string? song = null)
    {
        Level.SetGameMode(mode);
        Finish(mode, song ?? Level.listSong[0].id, result);
        string[] all =
        [
            "Next song", "Unlock next song", "Play again", "Play the week again", "Practice",
            "Songs", "Story", "Character test", "Lantern Fair",
        ];
        Assert.Equal(expected, string.Join(", ", all.Where(name => Find(name) is not null)));
    }

    [Fact]
    public void The_last_song_of_a_list_and_a_solo_song_offer_no_next_song()
    {
        Finish(GameMode.FreePlay, Level.listSong[^1].id, RunResult.WIN);
        Assert.Null(Find("Next song"));
        Finish(GameMode.CharacterTestV2, "pay-the-crow", RunResult.WIN);
        Assert.Equal((true, true), (Find("Next song") is null, Find("Play again") is not null));
    }

    [Fact]
    public void Escape_returns_to_the_menu_and_the_next_song_resets_swapped_sides()
    {
        Finish(GameMode.StoryMode, "pay-the-crow", RunResult.WIN);
        Press(Key.Escape);
        Run(1);
        Assert.Equal(SceneNames.SCENE_MODE_SELECT, Scenes.Active);
        Finish(GameMode.FreePlay, "pay-the-crow", RunResult.WIN);
        Level.Choose(Level.Choice with { isSwapCharacter = true });
        Tap(Find("Next song")!);
        Run(1);
        Assert.Equal((SceneNames.SCENE_GAME, false), (Scenes.Active, Level.Choice.isSwapCharacter));
    }

    [Theory]
    [InlineData(GameMode.FreePlay, GameMode.FreePlay, true)]
    [InlineData(GameMode.FreePlayNoteUp, GameMode.FreePlay, true)]
    [InlineData(GameMode.FreePlayNoteUpLandscape, GameMode.FreePlayLandscape, true)]
    [InlineData(GameMode.FreePlayLandscape, GameMode.FreePlay, false)]
    [InlineData(GameMode.PracticeFreePlay, GameMode.FreePlay, false)]
    public void Songs_are_bought_once_per_song_list_and_never_by_pressing_Enter(GameMode played, GameMode opened, bool isOpen)
    {
        var priced = Level.songData.listSong.FindIndex(song => song.unlockType == SongUnlockType.BY_COIN);
        PlayerDataStore.SetSongUnlocked(opened, Level.songData.listSong[priced].id);
        PlayerDataStore.SetCoin(1000);
        Finish(played, Level.songData.listSong[priced - 1].id, RunResult.WIN);
        Assert.Equal((isOpen, !isOpen), (Find("Next song") is not null, Find("Unlock next song") is not null));
        if (isOpen) return;
        Press(Key.Enter);
        Run(0.5);
        Assert.Equal(1000, PlayerDataStore.GetCoin());
    }

    [Theory]
    [InlineData(GameMode.FreePlayNoteUp, false, GameMode.FreePlay)]
    [InlineData(GameMode.FreePlayNoteUpLandscape, false, GameMode.FreePlayLandscape)]
    [InlineData(GameMode.FreePlayNoteUpLandscape, true, GameMode.FreePlayNoteUpLandscape)]
    public void The_next_song_has_rising_notes_only_if_the_player_has_unlocked_them(GameMode played, bool isOpen, GameMode next)
    {
        GameConfig.IS_LOCK_NOTE_UP = 1;
        Finish(played, "pay-the-crow", RunResult.WIN);
        if (isOpen) Level.GetNextSong()!.UnlockNoteUp(GameMode.FreePlayLandscape);
        Tap(Find("Next song")!);
        Run(1);
        Assert.Equal(next, Level.Choice.gameMode);
        Assert.Equal(isOpen, Level.GetSong("pinch") is null); // the song has no rising notes, but the list of all songs has it
    }

    [Fact]
    public void A_locked_next_song_is_paid_for_only_once()
    {
        var priced = Level.listSong.FindIndex(song => song.unlockType == SongUnlockType.BY_COIN);
        var next = Level.listSong[priced];
        Level.listSong[priced + 1].unlockType = SongUnlockType.BY_COIN;
        Level.listSong[priced + 1].unlock = false;
        PlayerDataStore.SetCoin(next.GetUnlockCoinPrice() - 1);
        Finish(GameMode.FreePlay, Level.listSong[priced - 1].id, RunResult.WIN);
        Tap(Find("Unlock next song")!);
        Assert.False(next.IsUnlocked(GameMode.FreePlay));

        PlayerDataStore.SetCoin(next.GetUnlockCoinPrice() + 500);
        Tap(Find("Unlock next song")!);
        Scenes.FindAll<GameResultPanel>().Single().OnClickButtonUnlockByCoinAndNext();
        Assert.True(next.IsUnlocked(GameMode.FreePlay));
        Assert.Equal((500, next), (PlayerDataStore.GetCoin(), Level.GetCurrentSong()));
    }

    [Fact]
    public void A_tap_right_after_the_result_appears_is_ignored()
    {
        Arrive(GameMode.FreePlay, "tutorial", RunResult.LOSE);
        Tap(Find("Play again")!);
        Run(1);
        Assert.Equal(SceneNames.SCENE_GAME_RESULT, Scenes.Active);
    }

    [Theory]
    [InlineData("Play again", "pay-the-crow")]
    [InlineData("Play the week again", "tutorial")]
    public void A_lost_song_or_its_week_can_be_retried_at_another_difficulty(string way, string song)
    {
        Finish(GameMode.StoryMode, "pay-the-crow", RunResult.LOSE);
        Tap(Find("Easy")!);
        Tap(Find(way)!);
        Run(1);
        Assert.Equal((song, true, Difficulty.easy), (Level.Choice.Song.id, Level.Choice.IsRetry, Level.Choice.gameDifficultMode));
        Finish(GameMode.StoryMode, "pay-the-crow", RunResult.WIN);
        Assert.Null(Find("Hard"));
    }

    [Fact]
    public void Notices_appear_below_the_buttons_after_a_week_is_won()
    {
        DataTransaction.Instance = DataTransaction.Instance with { coinBonus = 5 };
        Finish(GameMode.StoryMode, "pay-the-crow", RunResult.WIN);
        var home = Find("Story")!;
        var foot = home.ToWorld(new(0, home.MakeArea().Bottom)).Y;
        Assert.True(GameResultSceneController.ins!.NotificationTop > Screen.Height - foot);
    }

    [Fact]
    public void Only_the_first_press_on_a_result_button_counts()
    {
        Finish(GameMode.FreePlay, "tutorial", RunResult.WIN);
        var panel = Scenes.FindAll<GameResultPanel>().Single();
        panel.OnClickBtnNext();
        panel.OnClickBtnNext();
        panel.OnClickBtnHome();
        panel.OnClickBtnReplayPractice();
        Run(1);
        Assert.Equal((GameMode.FreePlay, 1), (Level.gameMode, Level.currentSongId));
        Assert.Equal(SceneNames.SCENE_GAME, Scenes.Active);
    }

    [Fact]
    public void A_recommended_song_can_be_bought_and_played_in_the_same_mode()
    {
        Finish(GameMode.StoryMode, "pay-the-crow", RunResult.WIN);
        Assert.Null(Recommended());
        Finish(GameMode.FreePlay, "pay-the-crow", RunResult.WIN);
        Run(10);
        var button = Recommended()!;
        var song = Level.GetSong(button.Node.Name)!;
        var price = song.GetUnlockCoinPrice();
        PlayerDataStore.SetCoin(price - 1);
        button.Press();
        Assert.False(song.IsUnlocked(GameMode.FreePlay));
        PlayerDataStore.SetCoin(price);
        button.Press();
        Assert.Equal((0, true, SceneNames.SCENE_GAME_RESULT),
            (PlayerDataStore.GetCoin(), song.IsUnlocked(GameMode.FreePlay), Scenes.Active));
        button.Press();
        Run(1);
        Assert.Equal((SceneNames.SCENE_GAME, GameMode.FreePlay, song), (Scenes.Active, Level.gameMode, Level.GetCurrentSong()));

        static Button? Recommended() => Scenes.FindAll<Button>()
            .FirstOrDefault(found => Level.GetSong(found.Node.Name)?.IsUnlocked(GameMode.FreePlay) == false);
    }

    [Fact]
    public void Practice_replays_the_lost_story_song_and_leads_back_to_the_story()
    {
        PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = nameof(GameMode.StoryMode);
        var last = Level.listSong.FindLast(song => !song.isFreePlayOnly)!;
        Finish(GameMode.StoryMode, last.id, RunResult.LOSE);
        Tap(Find("Practice")!);
        Run(1);
        Assert.Equal((GameMode.PracticeFreePlay, last.id), (Level.gameMode, Level.GetCurrentSong()!.id));
        Finish(GameMode.PracticeFreePlay, last.id, RunResult.WIN);
        Tap(Find("Story")!);
        Run(1);
        Assert.True(WeekSelect.ins!.IsActive);
    }
}
