using Hitline.Base;
using Hitline.Rules.Challenges;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Stages;
using static Hitline.Rules.Play.RunResult;

namespace Hitline.Rules.Tests.Challenges;

/// <summary>Plays all challenges of the shipped road, from its start to each of its ends.</summary>
public sealed class ChallengeRoadTests : FreshGame
{
    const int Mouse = -1;

    /// <summary>
    /// Goals that become impossible during a song, which ends it at once. All others are decided at the end of the song.
    /// </summary>
    static readonly string[] broken = ["small-change", "crab-hop", "last-drop-of-oil", "three-lanes"];

    public ChallengeRoadTests()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
        LevelController.ins.Load();
    }

    sealed class Watched : IRunOwner
    {
        public GoalWatch? Watch;

        public bool TakesOver(EventTriggerType question, Note note) => false;
        public bool TryCollect(in LaneTouch touch) => false;
        public void OnRunEvent(in RunEvent runEvent) => Watch?.Check();
    }

    [Fact]
    public void Every_challenge_can_be_passed_and_failed_in_each_of_its_modes()
    {
        var walked = 0;
        Walk(ChallengeRoadMap.Instance.start);
        Assert.Equal(7, walked);
        Assert.Empty(Complaints);

        void Walk(ChallengeStop stop)
        {
            foreach (var goal in stop.challengeAchievements)
            {
                foreach (var mode in goal.Modes)
                {
                    Assert.Equal((goal.id, mode, broken.Contains(goal.id) ? CHALLENGE_BROKEN : LOSE, 0),
                        (goal.id, mode, Sing(goal, mode, well: false), DataTransaction.Instance.coinBonus));
                    Assert.Equal(mode != goal.Modes[0], goal.IsPassed);
                    var coins = mode == GameMode.SkywayFreePlay ? 10 : 5 + 5 * (int)goal.difficultMode;
                    Assert.Equal((goal.id, mode, WIN, coins),
                        (goal.id, mode, Sing(goal, mode, well: true), DataTransaction.Instance.coinBonus));
                    Assert.True(goal.IsPassed && stop.IsPassed);
                }
                walked++;
            }
            stop.nextChallenges.ForEach(Walk);
        }
    }

    /// <param name="well">Whether to reach the goal. Otherwise every third note is missed, which costs no health.</param>
    static RunResult Sing(ChallengeAchievement goal, GameMode mode, bool well)
    {
        var state = LevelController.ins;
        state.runSeed = 1;
        state.StartGame(new(goal.Song!, GameMode.Challenge, goal.difficultMode) { gameModeChallenge = mode });
        var setup = RunSetup.Of(state.Choice);
        var level = setup.LoadLevel();
        var owner = new Watched();
        var run = setup.NewRun(level, owner);
        owner.Watch = new(setup, run, goal);
        var end = level.boxes.Max(note => note.end_time) + 3;
        run.Begin(0, end);
        if (!well) run.Apply(new Effect(Buff.NoDamage));

        if (run.Course is StoneHopCourse road) Hop(run, road, well);
        else
        {
            var sparesLane = well && goal.id == "three-lanes";
            var touches = run.Input is GunInput ? Aim(run, setup.Field, well) : Press(run, setup.Field, well, sparesLane);
            foreach (var touch in touches) run.Handle(touch);
        }
        run.Advance(end + 1);
        owner.Watch.Save(owner.Watch.IsBroken ? CHALLENGE_BROKEN : run.IsLost ? LOSE : WIN);
        return DataTransaction.Instance.gameResult;
    }

    static IEnumerable<Note> Mine(Run run) =>
        run.Notes.Where(note => note is { Side: Side.Player, Data.isSkip: false }).OrderBy(note => note.Start);

    /// <param name="sparesLane">Whether to leave out lane 2.</param>
    static IEnumerable<LaneTouch> Press(Run run, Field field, bool well, bool sparesLane) => Mine(run).Index()
        .Where(one => (well || one.Index % 3 > 0) && !(sparesLane && one.Item.Lane == 2))
        .SelectMany(one => (LaneTouch[])
        [
            new(one.Item.Start, one.Index, LaneTouchPhase.Down, Side.Player, field.LaneX[one.Item.Lane]),
            new(Math.Max(one.Item.Start + 0.05, one.Item.End), one.Index,
                LaneTouchPhase.Up, Side.Player, field.LaneX[one.Item.Lane]),
        ]).OrderBy(touch => touch.Time).ToList();

    /// <summary>Moves the sight to each note in time, or to another lane for those to be missed.</summary>
    static IEnumerable<LaneTouch> Aim(Run run, Field field, bool well) => Mine(run).Index().Select(one => new LaneTouch(
        one.Item.Start, Mouse, one.Index == 0 ? LaneTouchPhase.Down : LaneTouchPhase.Moved, Side.Player,
        field.LaneX[(one.Item.Lane + (well || one.Index % 3 > 0 ? 0 : 2)) % 4])).ToList();

    static void Hop(Run run, StoneHopCourse road, bool well)
    {
        for (var number = 0; road.Platforms.Skip(road.At + 1).Any(platform => platform.Note is not null) && !run.IsOver; number++)
        {
            var next = road.Platforms[road.At + 1];
            var x = next.XAt(next.Time);
            var elsewhere = x > 0 ? x - 3 : x + 3;
            var aim = well || number % 3 > 0 ? x : elsewhere;
            run.Handle(new(run.Now, Mouse, LaneTouchPhase.Up, Side.Player, (float)aim));
            run.Advance(next.Time);
        }
    }
}
