using Hitline.Base;
using Hitline.Rules.Play;
using Hitline.Rules.Results;

namespace Hitline.Rules.Tests.Play;

public class RunSimulatorTests : FreshGame
{
    static readonly Field field = Field.Portrait(-3.6f);

    static string Record(string notes, string taps, double framesPerSecond, bool auto = false)
    {
        Clock.LocalTime = () => new DateTime(2026, 1, 5);
        var simulator = new RunSimulator();
        var result = new PlayResult();
        var (course, health) = (new Lanes(TestRun.Level(notes), field, field), new Health(200) { EnemyDamage = 0.3f });
        var run = new Run(course, new RunRules(), health, result, simulator);
        if (auto) run.Apply(new Effect(Buff.AutoPlay));
        else Script(run);
        RunSimulator.Play(run, new PlayRange(0, 40), TapFile.Read(taps, field), framesPerSecond);
        var outcome = ResultSaver.Save(new(new(new()), new()), run, RunResult.WIN);
        using var file = new MemoryStream();
        RunReport.Write(file, run, outcome, simulator.WrongPresses);
        return System.Text.Encoding.UTF8.GetString(file.ToArray());
    }

    /// <summary>Does everything that a stage, skills and items can do during a song.</summary>
    static void Script(Run run)
    {
        var skill = new Effect(Buff.AutoPlay);
        run.Schedule(8, () => run.Lanes.ChangeScrollSpeed(1.7f, 0.5));
        run.Schedule(12.345, () => run.Health.TakeDamage(20));
        run.Schedule(13, () => run.Schedule(run.Now + 0.3, () => run.Health.Refill(10)));
        run.Schedule(15.01, () => run.Apply(skill, 21));
        run.Schedule(20, () => run.Apply(new Effect(Buff.NoDamage, score: 1), 30));
        run.Schedule(20.5, () => run.Apply(new Effect(Buff.NoDamage | Buff.NoWrongTaps), 22));
        run.Schedule(25, () => run.Lanes.AddScrollSpeed(-4, 0));
    }

    [Fact]
    public void The_same_touches_give_the_same_record_at_any_frame_rate()
    {
        var dice = new Dice(7);
        List<string> notes = [], taps = [];
        for (var time = 500; time < 36000; time += dice.Int(1, 20) * 15)
        {
            var lane = dice.Int(0, 4);
            var held = dice.Int(0, 3) == 0 ? dice.Int(100, 1500) : 0;
            var opponent = dice.Int(0, 4) == 0;
            notes.Add(FormattableString.Invariant($"{(opponent ? "op" : "")}{time / 1000.0}:{lane}~{held / 1000.0}"));
            if (dice.Int(0, 10) > 0)
            {
                var (pressed, rest) = ((time + dice.Int(-150, 170)) / 1000.0, held * dice.Int(0, 3) / 1500.0);
                taps.Add(FormattableString.Invariant($"{pressed} {lane} {rest}"));
            }
            if (dice.Int(0, 10) == 0) taps.Add(FormattableString.Invariant($"{time / 1000.0} {dice.Int(0, 4)}"));
        }
        var (chart, touches) = (string.Join(' ', notes), string.Join('\n', taps));
        var record = Record(chart, touches, 60);
        foreach (var judgement in (string[])["PERFECT", "GOOD", "COOL", "BAD", "MISS", "DROPPED"])
            Assert.Contains(judgement, record);
        Assert.True(Json.Parse(record)["wrongPresses"].Count > 3);
        foreach (var rate in (double[])[7, 30, 59.94, 144, 1000]) Assert.Equal(record, Record(chart, touches, rate));
    }

    [Fact]
    public void Autoplay_hits_every_note_perfectly()
    {
        var record = Json.Parse(Record("1:0 2:1~1 2.5:2 op3:3", "", 60, auto: true));
        Assert.Equal((3, 0, "SFC"), (record["perfectCount"].Int, record["missCount"].Int, record["ratingFC"].Text));
        Assert.Equal(["PERFECT", "PERFECT", "PERFECT"], record["judgements"].Items.Select(note => note["judgement"].Text));
    }

    [Theory]
    [InlineData("5 4", "line 1")]
    [InlineData("# a remark\n5,1,0.5\n5 x", "line 3")]
    [InlineData("5 1 -1", "line 1")]
    [InlineData("5", "line 1")]
    public void An_unreadable_press_is_reported_with_its_line_number(string taps, string location) =>
        Assert.StartsWith(location, Assert.Throws<FormatException>(() => TapFile.Read(taps, field)).Message);
}
