using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Play;

public class MatchTests : FreshGame
{
    static readonly Side[] sides = [Side.Player, Side.Opponent];

    [Fact]
    public void Match_points_include_the_combo_and_are_rounded_only_for_display()
    {
        var match = new RumblerMatchResult(60, 40, firstIsPlayer1: false);
        var (first, second) = (match.FirstPlayer, match.SecondPlayer);
        Assert.Equal(("P2", "P1", 0.8, 1.2, 0.5f),
            (first.Tag, second.Tag, first.ScoreRatio, second.ScoreRatio, match.ScoreShare));

        JudgementKind[] hits = [JudgementKind.PERFECT, JudgementKind.PERFECT, JudgementKind.GOOD, JudgementKind.BAD];
        foreach (var kind in hits) second.RecordHit(kind);
        Assert.Equal((14, 4), (second.Score, second.Combo)); // 1.2 × (4 + 5 + 2 + 1) is 14.4
        second.RecordMiss();
        second.RecordHit(JudgementKind.COOL);
        Assert.Equal((16, 1, 1), (second.Score, second.Combo, second.MissCount)); // 15.6
        Assert.Equal((MatchOutcome.SecondPlayerWin, 50 / 116f), (match.Outcome, match.ScoreShare)); // both started with 50

        for (var i = 0; i < 10; i++) first.RecordHit(JudgementKind.GOOD);
        Assert.Equal((16, MatchOutcome.Draw, 0.5f), (first.Score, match.Outcome, match.ScoreShare));
    }

    [Theory]
    [InlineData(10, 0)]
    [InlineData(0, 0)]
    public void Match_points_are_not_scaled_if_a_player_has_no_notes(int first, int second)
    {
        var match = new RumblerMatchResult(first, second, firstIsPlayer1: true);
        match.FirstPlayer.RecordHit(JudgementKind.GOOD);
        Assert.Equal((2, MatchOutcome.FirstPlayerWin, 1.0),
            (match.FirstPlayer.Score, match.Outcome, match.SecondPlayer.ScoreRatio));
    }

    [Fact]
    public void On_normal_difficulty_the_notes_of_both_players_are_thinned_out_equally()
    {
        var row = string.Join(' ', Enumerable.Range(0, 4).Select(lane => $"5:{lane} op5:{lane} op9:{lane}"));
        var run = NewRun(new(new()) { customChart = TestRun.Chart(row) });
        Assert.Equal((2, 4), (run.Lanes.CountNotes(Side.Player), run.Lanes.CountNotes(Side.Opponent)));
    }

    [Fact]
    public void No_song_favours_one_of_two_equal_players()
    {
        var dice = new Dice(3);
        foreach (var song in SongData.Load("SongData").listSong)
            foreach (var difficulty in Enum.GetValues<Difficulty>())
            {
                var run = NewRun(new(song, gameDifficultMode: difficulty));
                var notes = sides.Select(run.Lanes.CountNotes).ToArray();
                run.Apply(new Effect(Buff.AutoPlay));
                RunSimulator.Play(run, new PlayRange(0, 1000), [], 10);
                Assert.All(sides,
                    side => Assert.Equal(notes[(int)side], run.Notes.Count(note => note.IsTouched && note.Side == side)));

                var wins = new int[3];
                for (var i = 0; i < 1000; i++) wins[(int)RandomMatch(notes, dice).Outcome]++;
                Assert.All(sides, side => Assert.True(wins[1 + (int)side] is >= 400 and <= 600,
                    $"{song.id}, {difficulty}: {string.Join(' ', wins)}"));
            }
    }

    static Run NewRun(SongChoice choice)
    {
        var setup = new RunSetup(choice with { gameMode = GameMode.TwoRumbler }, new());
        return setup.NewRun(setup.LoadLevel(), new RunSimulator());
    }

    /// <summary>Plays a random match in which both players miss one note in twenty and hit three in four perfectly.</summary>
    static RumblerMatchResult RandomMatch(int[] notes, Dice dice)
    {
        var match = new RumblerMatchResult(notes[0], notes[1], firstIsPlayer1: true);
        foreach (var side in sides)
            for (var note = 0; note < notes[(int)side]; note++)
            {
                if (dice.Int(0, 20) == 0) match[side].RecordMiss();
                else match[side].RecordHit((JudgementKind)Math.Max(0, dice.Int(-8, 4)));
            }
        return match;
    }
}
