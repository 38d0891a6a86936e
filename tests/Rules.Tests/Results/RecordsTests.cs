using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;

namespace Hitline.Rules.Tests.Results;

public class RecordsTests : FreshGame
{
    [Fact]
    public void Each_pressed_lane_counts_once()
    {
        var result = new PlayResult();
        foreach (var lane in new[] { 2, 0, 2, 3 }) result.AddPressedLane(lane);
        Assert.Equal(3, result.pressedLaneCount);
    }

    [Fact]
    public void The_result_of_a_two_player_match_always_keeps_its_game_mode()
    {
        var result = new TwoRumblerPlayResult
        {
            gameMode = GameMode.Food, songId = "song", accuracy = 97.5f, date = new(2025, 1, 2, 3, 4, 5),
        };
        Assert.Equal(GameMode.TwoRumbler, result.gameMode);
        Assert.Equal("accuracy: 97.5, miss 0, rating 0, date 01/02/2025 03:04:05, difficulty easy, week 0, " +
            "game mode TwoRumbler, clear week False, song id song, pressed lane 0, try week False", result.ToString());
    }

    [Fact]
    public void The_result_screen_has_default_data_if_there_was_no_run()
    {
        Clock.LocalTime = () => new(2025, 1, 2);
        var data = DataTransaction.Instance;
        Assert.Equal((false, "1", Clock.Now), (data.IsWin, data.matchRecorder.songId, data.matchRecorder.date));
    }
}
