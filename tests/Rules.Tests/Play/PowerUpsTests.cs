using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Play;

/// <summary>Tests boosts, skills and lucky stars.</summary>
public class PowerUpsTests : FreshGame
{
    static readonly Field field = Field.Portrait(-3.6f);

    /// <summary>Notes far ahead, because no more stars fall than the song has notes.</summary>
    const string Later = "99:0 99:1 99:2";

    static (Run Run, PowerUps PowerUps) Start(
        string notes, BoostType boosts = BoostType.None, ActiveSkill? skill = null, ulong seed = 0,
        GameMode mode = GameMode.FreePlay)
    {
        var setup = new RunSetup(new(new(), mode), new()) { Boosts = boosts, Dice = new(seed) };
        var (level, owner) = (TestRun.Level(notes), new RunSimulator());
        var run = setup.NewRun(level, owner);
        owner.PowerUps = new(setup, run, level, skill is null ? [] : [skill]);
        run.Begin(0, 1000);
        return (run, owner.PowerUps);
    }

    static void Tap(Run run, double time, int lane)
    {
        run.Handle(new(time, 0, LaneTouchPhase.Down, Side.Player, field.LaneX[lane]));
        run.Handle(new(time, 0, LaneTouchPhase.Up, Side.Player, 0));
    }

    [Theory]
    [InlineData(BoostType.None, 1, 1, 5)]
    [InlineData(BoostType.SpeedUp, 2, 1, 10)]
    [InlineData(BoostType.SpeedDown, 0.8f, 1, 4)]
    [InlineData(BoostType.SpeedUp | BoostType.SpeedDown, 1.6f, 1, 8)]
    [InlineData(BoostType.Health, 1, 2, 5)]
    public void Boosts_change_speed_points_and_health(BoostType boosts, float speed, float health, int points)
    {
        var (plain, run) = (Start("2:0").Run, Start("2:0", boosts).Run);
        Assert.Equal((plain.Lanes.Speed * speed, plain.Health.Max * health, plain.Health.Current * health),
            (run.Lanes.Speed, run.Health.Max, run.Health.Current));
        Tap(run, 2, 0); // a perfect hit with a combo of 1 is worth 3 points, and normal difficulty adds 2
        Assert.Equal((points, boosts), (run.Tally.Score, run.Rules.Boosts));
    }

    [Theory]
    [InlineData(BoostType.None, 1)]
    [InlineData(BoostType.GhostTap, 0)]
    public void The_ghost_tap_boost_makes_wrong_presses_free(BoostType boosts, int misses)
    {
        var run = Start("2:0", boosts).Run;
        var health = run.Health.Current;
        Tap(run, 1.9, 3);
        Assert.Equal((misses, misses == 0), (run.Tally.Misses, run.Health.Current == health));
    }

    [Theory]
    [InlineData(GameMode.FreePlay, GameMode.FreePlay, "Health, SpeedDown, SpeedUp, GhostTap, LuckyStar")]
    [InlineData(GameMode.SkywayFreePlay, GameMode.FreePlay, "Health, SpeedDown, SpeedUp")]
    [InlineData(GameMode.FreePlayShottingGame, GameMode.FreePlay, "Health, SpeedDown, SpeedUp, LuckyStar")]
    [InlineData(GameMode.Challenge, GameMode.FreePlay, "Health, SpeedDown, SpeedUp, GhostTap, LuckyStar")]
    [InlineData(GameMode.Challenge, GameMode.FreePlayShottingGame, "Health, SpeedDown, SpeedUp, LuckyStar")]
    [InlineData(GameMode.TwoRumbler, GameMode.FreePlay, "SpeedDown, SpeedUp")]
    public void Each_mode_allows_only_the_boosts_that_work_in_it(GameMode mode, GameMode challenge, string usable)
    {
        foreach (var boost in Enum.GetValues<BoostType>()) BoostSpeedState.Active |= boost;
        Assert.Equal(usable, BoostSpeedState.Usable(new(new(), mode) { gameModeChallenge = challenge }).ToString());
    }

    [Fact]
    public void A_skill_lasts_for_its_duration_and_then_recharges()
    {
        var autoPlay = new AutoPlaySkill { autoPlayInSeconds = 5, refillTimeInSeconds = 30 };
        var (run, powerUps) = Start("2:0 4:1 9:2 20:3", skill: autoPlay);
        var skill = powerUps.Skills.Single();
        run.Schedule(1, () => powerUps.Use(skill));
        run.Advance(3.5);
        Assert.Equal((2.5, 0f, false), (skill.SecondsLeft, skill.CooldownFraction, skill.IsReady));
        run.Schedule(5, () => powerUps.Use(skill)); // too soon
        run.Advance(21);
        Assert.Equal((2, 2, 0.5f), (run.Tally.Perfect, run.Tally.Misses, skill.CooldownFraction));
        run.Advance(36);
        Assert.True(skill.IsReady);
        Assert.Equal([(1.0, "AutoPlaySkill")], powerUps.Used);
    }

    [Fact]
    public void Healing_restores_a_share_of_the_maximum_health_but_never_exceeds_it()
    {
        var (run, powerUps) = Start("", skill: new HealingSkill { refillRate = 40, refillTimeInSeconds = 10 });
        var most = run.Health.Max;
        run.Health.Set(most * 0.2f);
        run.Advance(1);
        powerUps.Use(powerUps.Skills[0]);
        powerUps.Use(powerUps.Skills[0]);
        Assert.Equal(most * 0.6f, run.Health.Current, 1.0);
        run.Advance(10.5);
        powerUps.Use(powerUps.Skills[0]);
        Assert.Equal(most, run.Health.Current);
    }

    [Fact]
    public void A_lucky_star_waits_to_be_used_and_then_protects_for_ten_seconds()
    {
        var (run, powerUps) = Start("2:0 3:1 15:2", BoostType.LuckyStar);
        Assert.False(powerUps.BoostStar.IsWaiting);
        run.Advance(1);
        Assert.True(powerUps.BoostStar.IsWaiting);
        var health = run.Health.Current;
        powerUps.UseStar();
        powerUps.UseStar();
        Tap(run, 2, 0);
        run.Advance(10.9);
        Assert.Equal((10, 1), (run.Tally.Score, run.Tally.Misses)); // twice the points
        Assert.True(run.Health.Current > health);
        run.Advance(17);
        Assert.Equal((2, 1), (run.Tally.Misses, powerUps.Used.Count));
        Assert.Empty(Complaints); // the shipped file has no faults
        Assert.True(run.Health.Current < health + 1);
    }

    [Fact]
    public void Protection_from_damage_does_not_block_healing()
    {
        var run = Start("").Run;
        var health = run.Health.Current;
        run.Apply(new Effect(Buff.NoDamage));
        run.Health.TakeDamage(3);
        run.Health.TakeDamage(-2);
        Assert.Equal(health + 2, run.Health.Current);
    }

    [Fact]
    public void Stars_fall_when_the_player_loses_health_and_are_caught_at_the_hit_line()
    {
        var (run, powerUps) = Start(Later);
        run.Health.Set(1);
        var hurts = 0;
        for (; !powerUps.FallingStars[0].IsFalling; hurts++) run.Health.TakeDamage(0.001f);
        Assert.InRange(hurts, 2, 200);
        var star = powerUps.FallingStars[0];
        Assert.True(star.Height > field.Travel);
        Assert.False(powerUps.TryCatchStar(new(run.Now, 0, LaneTouchPhase.Down, Side.Player, star.X)));

        while (star.Height > 1) run.Advance(run.Now + 0.01);
        Assert.False(powerUps.TryCatchStar(new(run.Now, 0, LaneTouchPhase.Down, Side.Player, star.X + 2.1f)));
        Assert.True(powerUps.TryCatchStar(new(run.Now, 0, LaneTouchPhase.Down, Side.Player, star.X + 1.9f)));
        Assert.False(powerUps.TryCatchStar(new(run.Now, 0, LaneTouchPhase.Down, Side.Player, star.X)));
        run.Health.TakeDamage(1);
        Assert.Equal((true, false, true), (run.Has(Buff.NoDamage), star.IsFalling, run.Health.Current > 0.5f));
        run.Advance(run.Now + 5);
        Assert.False(star.IsActivating);

        for (var i = 0; i < 1000; i++) run.Health.TakeDamage(0.0001f);
        Assert.All(powerUps.FallingStars.Skip(1), other => Assert.True(other.IsFalling)); // there are three stars in all
    }

    [Fact]
    public void A_falling_star_changes_to_a_neighbouring_lane_on_the_beat()
    {
        var seen = new HashSet<float>();
        for (ulong seed = 0; seed < 40; seed++)
        {
            var (run, powerUps) = Start(Later, BoostType.SpeedDown, seed: seed); // the star takes longer to fall
            run.Advance(0.4);
            while (!powerUps.FallingStars[0].IsFalling) run.Health.TakeDamage(0.0001f);
            var (star, from) = (powerUps.FallingStars[0], powerUps.FallingStars[0].X);
            run.Advance(1.99);
            Assert.Equal(from, star.X);
            run.Advance(2.2);
            Assert.Equal(0.6f, Math.Abs(star.X - from), 0.01);
            seen.Add(MathF.Round(star.X - from, 1));
        }
        Assert.Equal(2, seen.Count);
    }

    [Theory]
    [InlineData(GameMode.FreePlay, 0.6f)]
    [InlineData(GameMode.FreePlayLandscape, 0)] // the next lane may be far away
    public void A_falling_star_keeps_its_position_after_a_rewind(GameMode mode, float aside)
    {
        var (run, powerUps) = Start(Later, BoostType.SpeedDown, mode: mode);
        run.Advance(0.4);
        while (!powerUps.FallingStars[0].IsFalling) run.Health.TakeDamage(0.0001f);
        var (star, from) = (powerUps.FallingStars[0], powerUps.FallingStars[0].X);
        run.Advance(2.2);
        Assert.Equal(aside, Math.Abs(star.X - from), 0.01);
        var position = (star.X, star.Height);
        new RunClock(run, new SilentMusic()).Rewind(1);
        Assert.Equal(position.X, star.X, 0.01);
        Assert.Equal(position.Height, star.Height, 0.01);
    }

    [Fact]
    public void The_same_presses_catch_the_same_stars_at_any_frame_rate()
    {
        var notes = string.Join(' ', Enumerable.Range(4, 150).Select(i => FormattableString.Invariant($"{i * 0.25}:{i % 4}")));
        var presses = string.Join('\n',
            Enumerable.Range(10, 350).Select(i => FormattableString.Invariant($"{i * 0.11} {i % 3}")));
        var outcomes = new double[] { 7, 30, 60, 144 }.Select(rate =>
        {
            var setup = new RunSetup(new(new()), new()) { Boosts = BoostType.Health | BoostType.LuckyStar, Dice = new(3) };
            var (level, owner) = (TestRun.Level(notes), new RunSimulator());
            var run = setup.NewRun(level, owner);
            var powerUps = owner.PowerUps = new(setup, run, level, [new AutoPlaySkill { refillTimeInSeconds = 5 }]);
            foreach (var time in (double[])[3.21, 7, 15.4, 30]) run.Schedule(time, () => powerUps.Use(powerUps.Skills[0]));
            run.Schedule(9.87, powerUps.UseStar);
            run.Schedule(12, () => run.Health.Set(30));
            RunSimulator.Play(run, new(0, 40), TapFile.Read(presses, field), rate);
            return $"{run.Tally.Score} {run.Tally.Misses} {run.Health.Current} {run.Now} {string.Join(' ', powerUps.Used)}";
        }).ToList();
        Assert.Contains("FallingStar", outcomes[0]);
        Assert.Single(outcomes.Distinct());
    }

    static readonly (string Name, BoostType Boost, ActiveSkill? Skill)[] helps =
    [
        ("auto play", BoostType.None, new AutoPlaySkill()), ("healing", BoostType.None, new HealingSkill()),
        ("lucky star", BoostType.LuckyStar, null), ("more health", BoostType.Health, null),
        ("ghost taps", BoostType.GhostTap, null),
        ("slower notes", BoostType.SpeedDown, null), ("faster notes", BoostType.SpeedUp, null),
    ];

    [Theory]
    [InlineData(GameMode.FreePlay)]
    [InlineData(GameMode.FreePlayNoteUp)]
    [InlineData(GameMode.FreePlayShottingGame)]
    [InlineData(GameMode.SkywayFreePlay)]
    public void Boosts_and_skills_never_worsen_the_result_even_if_the_player_stops_pressing(GameMode mode)
    {
        LevelController.ins.Load();
        var harm = new List<string>();
        foreach (var song in LevelController.ins.songData.listSong.Where(song => song.hasNoteUpMode).Take(3))
            foreach (var rests in (bool[])[false, true])
                for (var used = 20.0; used < 21; used += 0.09) // so that the effect ends at different times between two notes
                {
                    var alone = Sing(song, mode, BoostType.None, null, used, rests);
                    foreach (var (name, boost, skill) in helps)
                    {
                        var helped = Sing(song, mode, boost, skill, used, rests);
                        if (!IsWorse(helped, alone, boost)) continue;
                        var way = rests ? "hands off" : "playing on";
                        var situation = FormattableString.Invariant($"{mode} {song.id}, {name} at {used:0.00} s, {way}");
                        harm.Add($"{situation}: {Describe(helped)} instead of {Describe(alone)}");
                    }
                }
        Assert.True(harm.Count == 0, string.Join('\n', harm));

        static bool IsWorse(Run helped, Run alone, BoostType boost)
        {
            if (boost != BoostType.SpeedDown && helped.Tally.Score < alone.Tally.Score) return true;
            if (alone.IsLost) return helped.Now < alone.Now;
            return helped.Tally.Misses > alone.Tally.Misses || helped.Health.Current < alone.Health.Current;
        }

        static string Describe(Run run) => FormattableString.Invariant(
            $"{run.Tally.Misses} misses, {run.Health.Current} health, {run.Tally.Score} points");
    }

    /// <summary>Plays half a minute like a person: slightly early or late, and sometimes in a wrong lane.</summary>
    /// <param name="rests">Whether the player doesn't press anything for the five seconds after using the boost or skill.</param>
    static Run Sing(Song song, GameMode mode, BoostType boost, ActiveSkill? skill, double used, bool rests)
    {
        const double end = 34;
        var setup = new RunSetup(new(song, mode), StageRecord.Load(song.id, "")) { Boosts = boost, Dice = new(4) };
        var (level, owner) = (setup.LoadLevel(), new RunSimulator());
        var run = setup.NewRun(level, owner);
        var powerUps = owner.PowerUps = new(setup, run, level, skill is null ? [] : [skill]);
        run.Begin(0, 1000);
        run.Schedule(used, () =>
        {
            powerUps.UseStar();
            foreach (var ready in powerUps.Skills) powerUps.Use(ready);
        });
        var touches = run.Course is StoneHopCourse road ? Steer(road) : Press(run);
        var done = touches.Where(touch => !rests || touch.Time < used || touch.Time > used + 5);
        foreach (var touch in done.OrderBy(touch => touch.Time).TakeWhile(touch => touch.Time < end)) run.Handle(touch);
        run.Advance(end);
        return run;
    }

    static IEnumerable<LaneTouch> Press(Run run)
    {
        var dice = new Dice(9);
        var notes = run.Notes.Where(note => note.Side == Side.Player && !note.IsTrap && note.Data.note_tag.Length == 0);
        foreach (var (number, note) in notes.Index())
        {
            var time = note.Start + dice.Float(-0.09f, 0.09f);
            var lane = number % 17 == 16 ? (note.Lane + 1) % 4 : note.Lane;
            var length = Math.Max(0.08, note.Data.length - 0.05);
            yield return new(time, number, LaneTouchPhase.Down, Side.Player, field.LaneX[lane]);
            yield return new(time + length, number, LaneTouchPhase.Up, Side.Player, field.LaneX[lane]);
        }
    }

    /// <summary>Steers the ball with keys from platform to platform.</summary>
    static IEnumerable<LaneTouch> Steer(StoneHopCourse road)
    {
        var lane = 0.0;
        foreach (var (from, to) in road.Platforms.Zip(road.Platforms.Skip(1)))
        {
            var next = Math.Round(to.XAt(to.Time) / Platform.LaneWidth);
            var gap = to.Time - from.Time;
            for (var time = from.Time + Math.Min(0.05, gap / 4); lane != next; time += Math.Min(0.12, gap / 4))
            {
                var push = Math.Clamp(next - lane, -2, 2);
                yield return new(time, 1, LaneTouchPhase.Down, Side.Player, (float)push * Platform.LaneWidth, IsSteering: true);
                yield return new(time + 0.03, 1, LaneTouchPhase.Up, Side.Player, 0, IsSteering: true);
                lane += push;
            }
        }
    }

    [Fact]
    public void Skills_describe_their_effect()
    {
        BaseSkill[] skills = [new AutoPlaySkill(), new HealingSkill(), new IncreaseCoinSkill { xTimes = 3 }];
        string[] expected =
        [
            "Takes over for 5 seconds. Ready again after 30 seconds.",
            "Restores 50% health. Ready again after 30 seconds.",
            "You get 3 times the coins at the end of a song.",
        ];
        Assert.Equal(expected, skills.Select(skill => skill.Information));
    }
}
