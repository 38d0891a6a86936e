using System.Text;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Shipped;

/// <summary>Plays songs with stage scripts without a mistake.</summary>
public sealed class ScriptedSongTests : FreshGame
{
    [Theory]
    [InlineData("own side")]
    [InlineData("other side")]
    [InlineData("from 35 s")]
    [InlineData("match")]
    [InlineData("character test")]
    public void Every_scripted_song_is_won_if_all_notes_are_hit(string way)
    {
        var faults = new List<string>();
        string[] songs = ["night-market", "heavy-lid", "sideways", "wingbeat", "pinch", "round-the-wick", "last-lantern"];
        foreach (var song in songs)
            foreach (var difficulty in Enum.GetValues<Difficulty>())
            {
                // Plays automatically, to find out where the notes are
                var touches = TouchesFor(Perform(song, way, difficulty, 60, []).Run);
                var (run, record) = Perform(song, way, difficulty, 30, touches);
                if (run.Notes.Any(note => note is { IsTouched: true, Data.note_tag: "hurt" }))
                    faults.Add($"{song} {difficulty}: a trap is among the notes to hit");
                var misses = run.Match is { } match
                    ? run.Tally.Misses + match.FirstPlayer.MissCount + match.SecondPlayer.MissCount
                    : run.Tally.Misses;
                var (perfect, all) = (run.Tally.Perfect, touches.Count / 2);
                if (run.IsLost || misses > 0 || perfect != all)
                {
                    var end = $"{(run.IsLost ? "lost" : "won")} at {run.Now}";
                    faults.Add($"{song} {difficulty}: {misses} misses, {perfect} of {all}, {end}");
                }
                if (record != Perform(song, way, difficulty, 144, touches).Record)
                    faults.Add($"{song} {difficulty}: another result at 144 frames a second");
            }
        Assert.Empty(faults.Concat(Complaints));
    }

    static (Run Run, string Record) Perform(
        string id, string way, Difficulty difficulty, double framesPerSecond, List<LaneTouch> touches)
    {
        LevelController.ins.Load();
        var mode = way switch
        {
            "match" => GameMode.TwoRumbler,
            "character test" => GameMode.CharacterTestV2,
            _ => GameMode.FreePlay,
        };
        LevelController.ins.SetGameMode(mode);
        LevelController.ins.runSeed = 3;
        var song = LevelController.ins.songData.listSong.Single(song => song.id == id);
        var setup = RunSetup.Of(new(song, mode, difficulty)
        {
            isSwapCharacter = way == "other side", startTimeCustom = way == "from 35 s" ? 35 : 0,
        });
        var (level, simulator) = (setup.LoadLevel(), new RunSimulator());
        var run = setup.NewRun(level, simulator);
        if (setup.Kind.IsScripted) simulator.Script = new(setup, run, level);
        simulator.Script?.Begin();
        if (touches.Count == 0) run.Apply(new Effect(Buff.AutoPlay));
        RunSimulator.Play(run, setup.Range(level, level.boxes.Max(note => note.end_time) + 3), touches, framesPerSecond);
        using var record = new MemoryStream();
        RunReport.Write(record, run, DataTransaction.Instance, simulator.WrongPresses);
        return (run, Encoding.UTF8.GetString(record.ToArray()));
    }

    static List<LaneTouch> TouchesFor(Run run)
    {
        var notes = run.Notes.Where(note => note.IsTouched && run.IsJudged(note.Side)).ToList();
        return [.. notes.SelectMany((note, finger) =>
        {
            var x = run.Lanes[note.Side].LaneX[note.Lane];
            var end = note.IsLong ? note.End : note.Start + 0.02;
            return (LaneTouch[])
            [
                new(note.Start, finger, LaneTouchPhase.Down, note.Side, x),
                new(end, finger, LaneTouchPhase.Up, note.Side, x),
            ];
        }).OrderBy(touch => touch.Time)];
    }
}
