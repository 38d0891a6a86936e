using System.Reflection;
using System.Text;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Play;

public sealed class SongScriptTests : FreshGame
{
    const string Notes = "op1:0 2:1 3:2 4:3 5:0 6:1~1 8:2 9:3 10:0 11:1 12:2 13:3 14:0 15:1";

    RunSimulator simulator = new();
    SongScript script = null!;

    Run Run => script.Run;

    /// <param name="members">More fields of the stage's file.</param>
    /// <param name="events">Fields of the stage's script.</param>
    void Begin(string events, string members = "", Func<RunSetup, RunSetup>? shape = null, string notes = Notes)
    {
        var reader = new RecordReader("stage");
        var stage = reader.Read<StageRecord>(Json.Parse($$"""{ {{members}} "script": { {{events}} } }"""));
        Assert.Empty(reader.Problems);
        simulator = new();
        var setup = new RunSetup(new(new() { id = "song" }) { customChart = TestRun.Chart(notes) }, stage) { Dice = new(7) };
        setup = shape?.Invoke(setup) ?? setup;
        var level = setup.LoadLevel();
        var run = setup.NewRun(level, simulator);
        script = simulator.Script = new(setup, run, level);
        script.Begin();
    }

    void Call(params string[] calls) => script.CallAll([.. calls]);

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void The_result_is_the_same_at_any_frame_rate_with_a_pause_a_loss_and_a_jump(double framesPerSecond)
    {
        Assert.Equal(Play(97), Play(framesPerSecond));

        string Play(double rate)
        {
            Begin("""
                "things": [{ "name": "sign", "triggers": [{ "time": 2.345, "numTriggerRandom": 1,
                  "calls": ["AddGameScore(3)", "AddGameScore(50)", "AddGameScore(700)"] }] }],
                "listNoteEvents": [
                  { "noteTag": "fast", "curBeats": [3, 20], "onTrigger": ["ChangeScrollSpeed(1.4:0.8)"] },
                  { "noteTag": "slow", "startTimes": [3.3, 11.111],
                    "triggerType": "Change_Scroll_Speed", "mappingEventData1": "0.9", "mappingEventData2": "0.5" },
                  { "noteTag": "heavy", "startTimes": [3.7], "onTrigger": ["changeGameSpeed(0.6:0.5)"] },
                  { "noteTag": "light", "startTimes": [12.3], "onTrigger": ["changeGameSpeed(1.3:0)"] },
                  { "noteTag": "blow", "startTimes": [4.5], "delayTime": 0.321, "onTrigger": ["ChangeMainPlayerHealth(-99)"] },
                  { "noteTag": "left out", "startTimes": [8.5, 8.6], "onTrigger": ["AddGameScore(2.0)", "AddGameScore(1)"] }]
                """);
            var music = new SilentMusic();
            var clock = new RunClock(Run, music);
            clock.Begin(new PlayRange(0, 17), delay: 0);
            clock.Start();
            var (hasPaused, hasJumped, losses) = (false, false, 0);
            for (var next = 2; !Run.IsOver || Run.IsLost;)
            {
                if (Run.IsLost)
                {
                    losses++;
                    Run.Health.Set(10);
                    clock.Rewind(2);
                    clock.Start();
                }
                if (!hasPaused && Run.Now > 1.5)
                {
                    hasPaused = true;
                    clock.Pause();
                    clock.Resume();
                }
                if (!hasJumped && Run.Now > 7.5)
                {
                    hasJumped = true;
                    clock.Jump(9.5);
                }
                music.Advance(1 / rate);
                var until = clock.Read(1 / rate);
                for (; next <= 15 && next + 0.02 <= until; next++)
                {
                    var (time, x) = (next + 0.02, Field.Portrait(-3.6f).LaneX[(next - 1) % 4]);
                    foreach (var phase in (LaneTouchPhase[])[LaneTouchPhase.Down, LaneTouchPhase.Up])
                        if (time > Run.Now) Run.Handle(new(time, 0, phase, Side.Player, x, true));
                }
                clock.FinishFrame();
            }
            Assert.Equal(1, losses);
            using var record = new MemoryStream();
            RunReport.Write(record, Run, DataTransaction.Instance, simulator.WrongPresses);
            return Encoding.UTF8.GetString(record.ToArray());
        }
    }

    [Theory]
    [InlineData("ChangeScrollSpeed(1.5:0)", "speed 1.5")]
    [InlineData("AddScrollSpeed(3.125:0)", "speed 1.5")]
    [InlineData("changeGameSpeed(0.5:0)", "game 0.5")]
    [InlineData("AddGameScore(7)", "score 1008")]
    [InlineData("AddGameScore(0.5)", "score 500")]
    [InlineData("AddGameScore(2147483647)", "score 2147483647")]
    [InlineData("SetPlayerHealth(7)", "health 7")]
    [InlineData("SetPlayerMaxHealth(12)", "health 12 most 12")]
    [InlineData("ChangeMainPlayerHealthPercent(0.5)", "health 10")]
    [InlineData("ChangeMainPlayerHealth(-3)", "health 16")] // takes 4.5, cut to 4
    [InlineData("ChangeMainPlayerHealth(-3.0)", "health 15.5")]
    [InlineData("ChangeMainPlayerHealth(3)", "health 23")]
    [InlineData("ChangePlayerHealth(-4)", "health 14")]
    [InlineData("ChangePlayerHealth(-4)", "health 24", true)]
    [InlineData("ChangePlayerHealthHasMinHp(-100)", "health 5")]
    [InlineData("ChangePlayerHealthPercent(0.1)", "health 22")]
    [InlineData("ChangePlayerHealthPercent(0.1)", "health 18", true)]
    [InlineData("ChangePlayerHealthPercentHasMinHp(-2)", "health 5")]
    [InlineData("ChangePlayerHealth2(-4)", "second 3")]
    [InlineData("SetPlayerHealth2(99)", "second 9")]
    [InlineData("ChangeEnemyDamage(2.5)", "enemy 2.5")]
    [InlineData("ChangeMinHPRemainWhenEnemyDamage(8)", "floor 8")]
    [InlineData("ChangeHPReduceWhenMissNote(6)", "miss 6")]
    [InlineData("ChangeHPReduceWhenMissNote(6) ResetHPReduceWhenMissNote()", "")]
    [InlineData("ChangeHPReduceWhenPressWrongNote(6)", "wrong 6")]
    [InlineData("ChangeHPReduceWhenPressWrongNote(6) ResetHPReduceWhenPressWrongNote()", "")]
    [InlineData("ChangeHealthIncreaseRatio(3)", "gain 3")]
    [InlineData("ChangeHealthIncreaseRatio(3) ResetHealthIncreaseRatio()", "")]
    [InlineData("ChangeHpBonusByLongNoteRatio(4)", "hold 4")]
    [InlineData("ChangeHpBonusByLongNoteRatio(4) ResetHpBonusByLongNoteRatio()", "")]
    [InlineData("Show(sign)", "sign")]
    [InlineData("Show(sign) Hide(sign)", "")]
    [InlineData("ShowOneOf(sign)", "sign")]
    [InlineData("MappingNote(all-left)", "lanes 0000")]
    [InlineData("ShowTextGameController(5)", "riddle")]
    public void Each_script_operation_changes_the_run(string calls, string wanted, bool swaps = false)
    {
        Begin("""
            "things": [{ "name": "sign", "isHidden": true }],
            "playerHealth2": { "maxHealth": 9, "currentHealth": 7 }, "puzzle": {},
            "noteMappings": { "all-left": { "list": [{ "id": -2, "mappingId": 0 }] } }
            """,
            """ "minHPRemainWhenEnemyDamage": 5, "mapDataConfig": { "normal": { "playerDamageReceivedRatio": 1.5 } }, """,
            setup => setup with { Choice = setup.Choice with { isSwapCharacter = swaps } });
        Run.Health.Set(20);
        Run.Tally.SetScore(1001);
        var before = State();
        Call(calls.Split(' '));
        Assert.Equal(wanted, string.Join(' ', State().Except(before)));
        Assert.Empty(Complaints);

        string[] State() =>
        [
            $"speed {Run.Lanes.Speed / Run.Rules.StartSpeed:0.#}", $"score {Run.Tally.Score}",
            $"health {Run.Health.Current}", $"most {Run.Health.Max}", $"second {script.PlayerHealth2!.currentHealth}",
            $"game {Run.GameSpeed.At(Run.Now)}", $"enemy {Run.Health.EnemyDamage}", $"floor {Run.Health.EnemyDamageFloor}",
            $"miss {Run.Health.MissDamage}", $"wrong {Run.Health.WrongTapDamage}",
            $"gain {Run.Health.IncreaseRatio}", $"hold {Run.Health.LongNoteRatio}",
            script.Things[0].IsVisible ? "sign" : "", script.Puzzle!.IsOpen ? "riddle" : "",
            $"lanes {string.Concat(script.Level.boxes.Take(4).Select(note => note.note_id))}",
        ];
    }

    [Fact]
    public void Each_script_operation_has_a_test_case()
    {
        var method = GetType().GetMethod(nameof(Each_script_operation_changes_the_run))!;
        var called = method.GetCustomAttributes<InlineDataAttribute>()
            .SelectMany(data => data.GetData(method))
            .SelectMany(data => ((string)data[0]).Split(' '));
        Assert.Empty(RunOperations.All.Names.Except(called.Select(call => StageCall.Read(call).Name)));
    }

    [Fact]
    public void Invalid_calls_are_reported_once_and_the_others_are_made()
    {
        Begin("""
            "listNoteEvents": [{ "noteTag": "all", "startTimes": [1, 2], "onTrigger": [
            "AddGameScore", "AddGameScore(much)", "ChangeScrollSpeed(2)", "Hide(nobody)",
            "ChangeHealthIncreaseRatio(1e999)", "ResetHealthIncreaseRatio(now)", "AddGameScore(5)"] }]
            """);
        Run.Advance(3);
        Assert.Equal((10, 6), (Run.Tally.Score, Complaints.Count));
    }

    [Fact]
    public void Calls_that_keep_triggering_more_calls_are_cut_off()
    {
        var bands = Enumerable.Range(1, 13).Select(health =>
        {
            var calls = string.Join(", ", Enumerable.Repeat($"\"SetPlayerHealth2({health + 1})\"", 6));
            return $$"""{ "minHealth": {{health}}, "maxHealth": {{health}}, "calls": ["AddGameScore(1)", {{calls}}] }""";
        });
        Begin($$"""
            "playerHealth2": { "maxHealth": 99, "currentHealth": 50, "listHealthChangeTrigger": [{{string.Join(", ", bands)}}] },
            "listNoteEvents": [
              { "noteTag": "fall", "startTimes": [1], "onTrigger": ["SetPlayerHealth2(1)"] },
              { "noteTag": "pay", "startTimes": [2], "onTrigger": ["AddGameScore(10000)"] }]
            """);
        Run.Advance(3);
        Assert.InRange(Run.Tally.Score, 10_100, 12_000);
        Assert.Contains("more than 2000 calls at the same time", Assert.Single(Complaints));
    }

    [Fact]
    public void Only_the_first_event_with_a_tag_happens_together_with_its_auto_events()
    {
        Begin("""
            "listNoteEvents": [
              { "noteTag": "pay", "startTimes": [1], "onTrigger": ["AddGameScore(1)"],
                "eventName": "Pay", "mappingEventData1": "a" },
              { "noteTag": "pay", "startTimes": [2], "delayTime": 0.5, "onTrigger": ["AddGameScore(100)"] },
              { "noteTag": "asked", "eventType": "NONE", "startTimes": [1], "onTrigger": ["AddGameScore(1000)"] }],
            "autoEvents": [{ "eventName": "Pay", "mappingEventItems": [{ "eventName": "Slow",
              "triggerType": "Change_Scroll_Speed", "mappingEventData1": "0.5", "onTrigger": ["AddGameScore(10)"] }] }]
            """);
        Run.Advance(3);
        Assert.Equal((22, Run.Rules.StartSpeed / 2), (Run.Tally.Score, Run.Lanes.Speed));
        Assert.Contains("AddGameScore(100): an earlier event has the same noteTag", Assert.Single(Complaints));
    }

    [Theory]
    [InlineData("", "$1+$3", "z", "a|a+$3|z")]
    [InlineData("$3", "", "", "c|b|c")]
    [InlineData("$12", "$2$2", "$0", "a2|bb|c")]
    [InlineData("$x", "$", "$7", "a|b|c", 2)]
    public void Auto_events_take_values_from_their_event(string first, string second, string third, string wanted, int faults = 0)
    {
        var item = new NoteEventItem
        {
            eventName = "Y", mappingEventData1 = first, mappingEventData2 = second, mappingEventData3 = third,
        };
        var along = new AutoEvent { eventName = "X", mappingEventItems = [item] };
        var made = along.GetMappingNotes(
            new() { mappingEventData1 = "a", mappingEventData2 = "b", mappingEventData3 = "c" }).Single();
        Assert.Equal((wanted, "Y_" + wanted.Replace('|', '_')),
            (string.Join('|', made.mappingEventData1, made.mappingEventData2, made.mappingEventData3), made.noteTag));
        Assert.Equal(faults, Complaints.Count);
    }

    [Fact]
    public void Events_without_start_times_take_them_from_the_files_of_the_stage()
    {
        Folder.Content = NewFolder();
        Folder.Content.Write("notes.json", """{"song":{"notes":[{"mustHitSection":true,"sectionNotes":[[1000,-1,"pay"]]}]}}"""u8);
        Folder.Content.Write("broken.json", "{"u8);
        Folder.Content.Write("mod.lua", "if curBeat == 4 then\npay(1)\nend"u8);
        Begin("""
            "asset": "notes.json", "eventJsonV2": "broken.json", "eventLua": "mod.lua",
            "listNoteEvents": [
              { "noteTag": "pay", "onTrigger": ["AddGameScore(1)"] },
              { "noteTag": "pay(1)", "onTrigger": ["AddGameScore(10)"] }]
            """);
        Run.Advance(1.9);
        Assert.Equal(1, Run.Tally.Score);
        Run.Advance(2);
        Assert.Equal(11, Run.Tally.Score);
        Assert.Contains("broken.json: line 1", Assert.Single(Complaints));
    }

    [Theory]
    [InlineData(true, 11)]
    [InlineData(false, 10)]
    public void Flashing_events_happen_only_if_the_player_allows_them(bool mayFlash, int score)
    {
        SettingController.isFlashLightEnable.Value = mayFlash;
        Begin("""
            "listNoteEvents": [
              { "noteTag": "white", "eventName": "Big FLASH", "startTimes": [1], "onTrigger": ["AddGameScore(1)"] },
              { "noteTag": "calm", "startTimes": [1], "onTrigger": ["AddGameScore(10)"] }]
            """);
        Run.Advance(2);
        Assert.Equal(score, Run.Tally.Score);
    }

    const string Sparks = """
        "listNoteEvents": [
          { "eventType": "TOUCHED_NOTE", "noteTag": "hurt", "onTrigger": ["ChangeMainPlayerHealth(-2)"] },
          { "eventType": "MISS_NOTE", "noteTag": "hurt" }]
        """;

    [Theory]
    [InlineData(false, false, 15)]
    [InlineData(true, false, 13)]
    [InlineData(false, true, 15)] // who plays by itself lets it pass
    public void A_trap_costs_health_only_if_it_is_hit(bool isTouched, bool playsItself, float health)
    {
        Begin(Sparks, notes: "2:1");
        script.Level.boxes[0].note_tag = "hurt";
        if (playsItself) Run.Apply(new Effect(Buff.AutoPlay));
        if (isTouched) Run.Handle(new(2, 0, LaneTouchPhase.Down, Side.Player, Field.Portrait(-3.6f).LaneX[1], true));
        Run.Advance(4);
        Assert.Equal((health, 0, 0, 0, 100f),
            (Run.Health.Current, Run.Tally.Score, Run.Tally.Combo, Run.Tally.Misses, Run.Tally.Accuracy));
    }

    [Fact]
    public void Hidden_stage_things_do_not_react_until_they_are_shown()
    {
        Begin("""
            "things": [{ "name": "sign", "isHidden": true, "health": [{ "min": 0, "max": 0.25, "calls": ["AddGameScore(1)"] }] }]
            """);
        Run.Health.Set(2);
        Assert.Equal(0, Run.Tally.Score);
        Call("Show(sign)");
        Run.Health.Set(3);
        Assert.Equal(1, Run.Tally.Score);
    }

    [Fact]
    public void Stage_things_react_only_when_a_value_enters_a_new_range()
    {
        Begin("""
            "things": [{ "name": "sign",
              "health": [
                { "min": 0, "max": 0.25, "calls": ["AddGameScore(1)"] },
                { "min": 0.25, "max": 0.75, "calls": ["AddGameScore(10)"] }],
              "accuracy": [{ "min": 0, "max": 50, "calls": ["AddGameScore(100)"] }] }]
            """, notes: "1:0 2:0");
        foreach (var health in (float[])[7, 6, 15, 22.5f, 22]) Run.Health.Set(health); // the maximum is 30
        Assert.Equal(21, Run.Tally.Score);
        Run.Advance(5);
        Assert.Equal((2, 121), (Run.Tally.Misses, Run.Tally.Score));
    }

    [Fact]
    public void A_song_can_be_played_on_the_stage_of_another()
    {
        var stage = StageRecord.Read("night-market").UseMusicOf(StageRecord.Load("pay-the-crow", ""));
        Assert.Equal(("market", "Level/pay-the-crow-easy.json"), (stage.backdrop, stage.noteDatas[0]));
        Assert.NotEmpty(stage.script.things);
    }

    [Fact]
    public void Overdue_triggers_of_a_hidden_thing_fire_when_it_is_shown()
    {
        Begin("""
            "things": [{ "name": "cart", "isHidden": true, "parts": [{ "name": "bell", "triggers": [
              { "time": 1, "calls": ["AddGameScore(1)", "AddGameScore(1)"], "numTriggerRandom": 1 },
              { "time": 4, "calls": ["AddGameScore(10)"] }] }] }]
            """);
        Run.Advance(2);
        Assert.Equal(0, Run.Tally.Score);
        Call("Show(cart)", "Hide(cart)", "Show(cart)");
        Assert.Equal(1, Run.Tally.Score);
        Run.Advance(5);
        Assert.Equal(11, Run.Tally.Score);
    }

    [Fact]
    public void A_part_can_stay_hidden_when_its_parent_is_shown_again()
    {
        Begin("""
            "things": [{ "name": "other" }, { "name": "wind", "isHidden": true, "parts": [
              { "name": "leaf" }, { "name": "hat", "staysHidden": true }] }]
            """);
        Call("Hide(other)", "Show(wind)");
        Assert.Equal("wind leaf hat", Seen());
        Call("Hide(wind)", "Show(wind)");
        Assert.Equal("wind leaf", Seen());
        Call("Show(hat)");
        Assert.Equal("wind leaf hat", Seen());

        string Seen() => string.Join(' ', script.Things.Where(thing => thing.IsVisible).Select(thing => thing.Record.name));
    }

    [Fact]
    public void ShowOneOf_shows_one_random_thing_and_start_calls_apply_only_in_their_modes()
    {
        HashSet<string> seen = [];
        for (var seed = 0; seed < 20; seed++)
        {
            Begin("""
                "things": [{ "name": "a" }, { "name": "b", "isHidden": true }, { "name": "c" },
                  { "name": "story", "isHidden": true, "starts": [
                    { "gameModes": ["StoryMode"], "calls": ["Show(story)"] },
                    { "gameModes": ["FreePlay"], "calls": ["ShowOneOf(a, b, c)"] }] }]
                """, shape: setup => setup with { Dice = new((ulong)seed) });
            seen.Add(string.Concat(script.Things.Where(thing => thing.IsVisible).Select(thing => thing.Record.name)));
        }
        Assert.Equal(["a", "b", "c"], seen.Order());
    }

    const string Riddle = """
        "puzzle": {
          "dataConfig": [
            { "time": 3.9, "percent": 30, "listText": ["R I O"] }, { "time": 4, "percent": 70, "listText": ["BOMBO?!"] },
            { "time": 9, "percent": 900, "listText": ["X"] }],
          "onTrueText": ["AddGameScore(1)"], "onCompleteText": ["AddGameScore(10)"], "onWrongText": ["AddGameScore(100)"],
          "onOutOfTime": ["AddGameScore(1000)"], "onClose": ["AddGameScore(10000)"] }
        """;

    [Theory]
    [InlineData(0, false, 6)] // one second longer: then the next note of the player comes into sight
    [InlineData(0, true, 0)] // it would hide the notes of who sings the opponent's part
    [InlineData(7, false, 0)] // long past where the song begins
    public void A_word_puzzle_opens_only_while_the_player_has_nothing_to_sing(double start, bool swaps, double seconds)
    {
        Begin("""
            "puzzle": { "dataConfig": [{ "time": 5, "percent": 1, "listText": ["RIO"] }],
              "onClose": ["ResetHPReduceWhenPressWrongNote()"] },
            "listNoteEvents": [{ "noteTag": "ask", "startTimes": [2], "onTrigger": [
              "ChangeHPReduceWhenPressWrongNote(9)", "ShowTextGameController(5)", "ChangeScrollSpeed(0.5:0)"] }]
            """,
            shape: setup => setup with { Choice = setup.Choice with { isSwapCharacter = swaps } },
            notes: "op1:0 op3:0 9.5:1 op12:0");
        new RunClock(Run, new SilentMusic()).Begin(new PlayRange(start, 20), delay: 0);
        Run.Advance(Math.Max(2, start));
        Assert.Equal((seconds > 0, seconds > 0, Run.Rules.StartSpeed / 2),
            (script.Puzzle!.IsOpen, Run.Health.WrongTapDamage == 9, Run.Lanes.Speed));
        if (seconds > 0) Assert.Equal(seconds, script.Puzzle.Seconds, 1);
    }

    [Theory]
    [InlineData("RIO", 10013)]
    [InlineData("RO", 10101)]
    [InlineData("X", 10100)]
    [InlineData("R", 11001)]
    [InlineData("RIOR", 10013)]
    public void A_word_puzzle_ends_when_it_is_solved_or_failed_or_out_of_time(string pressed, int score)
    {
        Begin(Riddle);
        Call("ShowTextGameController(3)");
        Assert.False(script.Puzzle!.IsOpen && script.Puzzle.Word == "RIO"); // there is no riddle for so short a time
        Call("SetPlayerHealth(20)", "ShowTextGameController(4)");
        while (script.Puzzle.Word != "RIO") Call("ShowTextGameController(4)");
        foreach (var letter in pressed) script.Puzzle.Press(letter);
        Run.Advance(14); // replaced riddles have no effect any more
        Assert.Equal(score, Run.Tally.Score);
    }

    [Fact]
    public void Puzzle_words_are_drawn_by_weight_from_those_that_fit_the_time()
    {
        Begin(Riddle);
        var words = Enumerable.Range(0, 1000).Select(_ =>
        {
            Call("ShowTextGameController(4)");
            Assert.Equal(script.Puzzle!.Word.Order(), script.Puzzle.Letters.Order());
            return (script.Puzzle.Word, script.Puzzle.Seconds);
        }).CountBy(word => word).ToDictionary();
        Assert.Equal([("BOMBO?", 4), ("RIO", 3)], words.Keys.Order());
        Assert.InRange(words[("RIO", 3)], 250, 350);
    }

    [Fact]
    public void The_run_is_lost_when_the_second_health_is_used_up_and_continues_once_it_is_refilled()
    {
        Begin("""
            "playerHealth2": { "maxHealth": 3, "currentHealth": 2, "listHealthChangeTrigger": [
              { "minHealth": 0, "maxHealth": 2, "calls": ["AddGameScore(1)"] },
              { "minHealth": 2, "maxHealth": 3, "calls": ["AddGameScore(10)"] }] }
            """);
        Assert.Equal(11, Run.Tally.Score);
        Run.Advance(5);
        Call("ChangePlayerHealth2(-5)");
        Call("ChangePlayerHealth2(-1)"); // caused by a second note at the same time
        Run.Advance(Run.Now);
        Assert.Equal((13, true), (Run.Tally.Score, Run.IsLost));
        script.PlayerHealth2!.RecoverFull();
        Assert.Equal((3, 23), (script.PlayerHealth2.currentHealth, Run.Tally.Score));
        new RunClock(Run, new SilentMusic()).Rewind(2);
        Run.Advance(6);
        Assert.False(Run.IsLost);
    }
}
