using Hitline.Engine;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class TwoPlayerTests : RunTest
{
    const int Notes = 30;

    static readonly Key[] letters = [Key.D, Key.F, Key.J, Key.K], arrows = [Key.Left, Key.Down, Key.Up, Key.Right];

    RumblerMatchResult Match => Game.CurrentRun.Match!;

    static void Press(Key key, bool down = true) => Input.ReportKey(key, down, Base.Clock.Seconds);

    /// <summary>
    /// Plays a song in which both sides always sing at the same moment, in different lanes, and every third note is held.
    /// </summary>
    void PlayDuet()
    {
        var boxes = new List<BoxBaseData>();
        for (var i = 0; i < Notes; i++)
            foreach (var isPlayers in (bool[])[true, false])
            {
                var lane = isPlayers ? i % 4 : 3 - i % 4;
                var length = i % 3 == 0 ? 0.6f : 0;
                boxes.Add(new() { start_time = 2 + i, note_id = lane, length = length, mustHitSection = isPlayers });
            }
        var chart = new SongChart
        {
            Bpm = 120, OffsetSpeed = 0, NumNote = boxes.Count, Notes = boxes, Tempo = TempoTimeline.FromSections(120, []),
        };
        AdjustChoice = choice => choice with { customChart = chart };
        Play("pay-the-crow", GameMode.TwoRumbler);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Simultaneous_presses_of_both_players_are_all_counted(bool firstIsBelow)
    {
        LevelController.ins.isSelectPlayer1 = firstIsBelow;
        PlayDuet();
        var run = Game.CurrentRun;
        for (var i = 0; i < Notes; i++)
        {
            RunUntil(() => run.Now > 1.99 + i);
            var keys = (Key[])[(firstIsBelow ? letters : arrows)[i % 4], (firstIsBelow ? arrows : letters)[3 - i % 4]];
            foreach (var key in keys) Press(key);
            Run(i % 3 == 0 ? 0.5 : 0.05);
            foreach (var key in keys) Press(key, down: false);
        }
        RunUntil(() => run.IsOver);
        foreach (var player in (RumblerStats[])[Match.FirstPlayer, Match.SecondPlayer])
            Assert.Equal((Notes, 0, Notes), (player.PerfectCount, player.MissCount, player.Combo));
        Assert.Equal(firstIsBelow ? "P1" : "P2", Match.FirstPlayer.Tag);
        Assert.All(run.Notes, note => Assert.Equal(note.IsLong, note.HeldLength > 0));

        // Awards count both players' notes
        var play = run.Tally.Result;
        Assert.Equal((GameMode.TwoRumbler, 2 * Notes, 0, 100f),
            (play.gameMode, play.perfectCount, play.missCount, play.accuracy));
        Assert.Equal(MatchOutcome.Draw, DataTransaction.Instance.twoRumblerGamePlay!.Outcome);
        Assert.Equal(0, PlayerDataStore.GetHighScore(GameMode.TwoRumbler, "pay-the-crow"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_TWO_RUMBLER_GAME_RESULT);
    }

    [Fact]
    public void Misses_count_only_for_the_player_who_made_them()
    {
        PlayDuet();
        RunUntil(() => Game.CurrentRun.Now > 1.99);
        Press(Key.D);
        Press(Key.Left); // wrong, as this player's note is in the fourth lane
        Run();
        Assert.Equal((1, 0), (Match.FirstPlayer.Combo, Match.FirstPlayer.MissCount));
        Assert.Equal((0, 1), (Match.SecondPlayer.Combo, Match.SecondPlayer.MissCount));
        RunUntil(() => Game.CurrentRun.Now > 5.5);
        Assert.Equal((2, 4), (Match.FirstPlayer.MissCount, Match.SecondPlayer.MissCount));
        Assert.Equal(MatchOutcome.FirstPlayerWin, Match.Outcome);
    }

    [Fact]
    public void A_touch_turns_the_upper_half_around_and_a_key_turns_it_back()
    {
        PlayDuet();
        var (layout, run) = (Game.Layout, Game.CurrentRun);
        var upright = layout.PositionOf(Side.Opponent, 3, 0);
        RunUntil(() => run.Now > 1.99);
        Touch(Engine.Touch.Mouse, new(0, 1));
        Assert.False(layout.IsUpsideDown(Side.Opponent));

        Touch(1, upright); // hits the note that comes there
        Assert.Equal((1, true), (Match.SecondPlayer.Combo, layout.IsUpsideDown(Side.Opponent)));
        Assert.Equal(upright with { X = -upright.X }, layout.PositionOf(Side.Opponent, 3, 0));
        RunUntil(() => run.Now > 2.99);
        Touch(1, layout.PositionOf(Side.Opponent, 2, 0));
        Assert.Equal((2, false), (Match.SecondPlayer.Combo, layout.IsUpsideDown(Side.Player)));

        RunUntil(() => run.Now > 3.99);
        Press(Key.Down);
        Run();
        Assert.Equal((3, false), (Match.SecondPlayer.Combo, layout.IsUpsideDown(Side.Opponent)));
        Assert.Equal(upright, layout.PositionOf(Side.Opponent, 3, 0));

        void Touch(int finger, System.Numerics.Vector2 at)
        {
            foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
                Input.ReportTouch(finger, Game.mainCamera.WorldToScreen(at), phase, Base.Clock.Seconds);
            Run();
        }
    }

    [Fact]
    public void Players_choose_their_characters_or_have_them_picked_at_random()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        var choice = TwoRumblerSongUIDetail.Build(Scenes.Root.Canvas("choice"));
        var started = 0;
        choice.Show(new(LevelController.ins.songData.listSong[0], GameMode.TwoRumbler), () => started++);
        choice.SelectCharacter2();
        Assert.False(LevelController.ins.isSelectPlayer1);

        choice.SelectRandomCharacter();
        Run(1.4);
        choice.SelectRandomCharacter(); // ignored until the random choice is made
        choice.PlaySong();
        Assert.Equal((true, 0), (choice.isRandomPicking, started));
        RunUntil(() => !choice.isRandomPicking, 2.5);
        var chosen = LevelController.ins.isSelectPlayer1;
        Run(1);
        Assert.Equal(chosen, LevelController.ins.isSelectPlayer1);
        choice.PlaySong();
        Assert.Equal(1, started);

        choice.SelectRandomCharacter();
        choice.Hide();
        choice.Show(new(LevelController.ins.songData.listSong[1], GameMode.TwoRumbler), () => started++);
        choice.PlaySong();
        Assert.Equal(2, started);
    }
}
