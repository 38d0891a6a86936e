using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Play;

public class RunSetupTests : FreshGame
{
    // A speed of 0 is ignored, as the notes would stand still
    static readonly Song song = new() { id = "a", speedMultipleEasy = 0, speedMultipleHard = 1.5f };

    [Theory]
    [InlineData(Difficulty.easy, 6.25f, 30, 1, 4, 0, 0.2f)]
    [InlineData(Difficulty.normal, 6.25f, 30, 1, 4, 1, -1)]
    [InlineData(Difficulty.hard, 9.375f, 50, 2.5f, 3, 1, -1)]
    [InlineData(Difficulty.hell, 18.75f, 30, 1, 4, 1, -1)]
    public void Stage_and_difficulty_set_speed_health_and_damage(
        Difficulty difficulty, float speed, float health, float miss, float wrongTap, float enemyRatio, float gap)
    {
        var stage = new StageRecord { hpReduceWhenPressWrong = 4 };
        stage.mapDataConfig.hard = new()
        {
            maxHealth = 50, damageReceivedWhenMissNote = 2.5f, damageReceivedWhenPressWrongNote = 3,
        };
        var run = new RunSetup(new(song, gameDifficultMode: difficulty), stage);
        var level = TestRun.Level("1:0");
        var rules = run.Rules(level);
        var made = run.NewHealth();
        Assert.Equal((speed, gap), (rules.StartSpeed, rules.MinTimeBetweenTwoNote));
        Assert.Equal((health, health / 2, miss, wrongTap, enemyRatio),
            (made.Max, made.Current, made.MissDamage, made.WrongTapDamage, made.EnemyDamageRatio));
        Assert.Equal(difficulty == Difficulty.hell ? (2, 5) : (0, 0), (made.EnemyDamage, made.EnemyDamageFloor));
    }

    [Fact]
    public void A_character_test_has_the_music_and_notes_of_the_songs_stage_but_no_traps()
    {
        Folder.Content = NewFolder();
        Folder.Content.Write("maps/a.json", """{ "musicInst": "own.mp3", "noteDatas": ["own.json"] }"""u8);
        Folder.Content.Write("own.json",
            """{"song":{"bpm":100,"notes":[{"sectionNotes":[[1000,0,0],[2000,2,0],[3000,0,0,"hurt"]]}]}}"""u8);
        var setup = RunSetup.Of(new(song, GameMode.CharacterTestV2));
        Assert.Equal(("own.mp3", 2), (setup.Stage.musicInst, setup.LoadLevel().boxes.Count(box => !box.isSkip)));
    }

    [Theory]
    [InlineData(GameMode.FreePlay, 3)]
    [InlineData(GameMode.TwoRumbler, 2)]
    [InlineData(GameMode.Food, 2)]
    public void Traps_are_left_out_in_the_two_player_and_food_modes(GameMode mode, int left)
    {
        var stage = new StageRecord();
        stage.script.listNoteEvents.Add(new() { eventType = EventTriggerType.TOUCHED_NOTE, noteTag = "hurt" });
        var chart = TestRun.Chart("1:0 2:1 op3:0");
        chart.Notes[1].note_tag = "hurt";
        Assert.Equal(left,
            new RunSetup(new(song, mode) { customChart = chart }, stage).LoadLevel().boxes.Count(box => !box.isSkip));
    }

    [Theory]
    [InlineData(GameMode.FreePlay, false, "PP")]
    [InlineData(GameMode.FreePlay, true, "PP")]
    [InlineData(GameMode.CharacterTestV2, false, "PP")]
    [InlineData(GameMode.TwoRumbler, false, "POPO")]
    public void A_chart_for_one_side_gives_notes_to_everyone_who_plays(GameMode mode, bool swapped, string sides)
    {
        var setup = new RunSetup(new(song, mode) { isSwapCharacter = swapped, customChart = TestRun.Chart("1:0 2:1") }, new());
        Assert.Equal(sides,
            string.Concat(setup.LoadLevel().boxes.Select(box => box.mustHitSection != setup.SwapSides ? 'P' : 'O')));
    }

    [Fact]
    public void Swapping_sides_twice_restores_the_sides_of_the_chart()
    {
        var swapped = new Song { id = "a", isDataSwap = true };
        Assert.False(new RunSetup(new(swapped) { isSwapCharacter = true }, new()).Rules(new LevelData()).SwapSides);
        var rules = new RunSetup(new(swapped), new()).Rules(new LevelData());
        Assert.Equal([Side.Opponent, Side.Player], new TestRun("1:0 op2:0", rules).Run.Lanes.All.Select(note => note.Side));
    }

    [Fact]
    public void A_bot_run_ignores_presses_and_keeps_no_score()
    {
        var (level, field, owner) = (TestRun.Level("1:0 2:1~1"), Field.Portrait(-3.6f), new RunSimulator());
        var run = new RunSetup(new(song) { isBotPlay = true }, new()).NewRun(level, owner);
        RunSimulator.Play(run, new(0, 5), TapFile.Read("1.5 3", field), 60);
        Assert.Equal((2, 0, 0, 0), (run.Tally.Perfect, run.Tally.Misses, owner.WrongPresses.Count, run.Tally.Score));
    }

    [Theory]
    [InlineData(false, false, 3)]
    [InlineData(true, false, 2)]
    [InlineData(false, true, 2)]
    [InlineData(true, true, 3)]
    public void Thinning_out_notes_takes_swapped_sides_into_account(bool isDataSwap, bool swapsCharacters, int left)
    {
        var chart = TestRun.Chart("op1:0 op1:1 op1:2");
        var song = new Song { id = "a", isDataSwap = isDataSwap };
        var setup = new RunSetup(new(song) { isSwapCharacter = swapsCharacters, customChart = chart }, new());
        Assert.Equal(left, setup.LoadLevel().boxes.Count(box => !box.isSkip));
    }

    [Theory]
    [InlineData("a", GameMode.FreePlay, true, true)]
    [InlineData("a", GameMode.PracticeFreePlay, false, true)]
    [InlineData("tutorial", GameMode.StoryMode, true, false)]
    [InlineData("tutorial", GameMode.StoryModeNoteUp, true, true)]
    [InlineData("tutorial", GameMode.FreePlay, true, true)]
    public void Practice_keeps_no_score_and_the_story_tutorial_cannot_be_lost(
        string id, GameMode mode, bool keepsScore, bool canDie)
    {
        var rules = new RunSetup(new(new() { id = id }, mode), new()).Rules(new LevelData());
        Assert.Equal((keepsScore, canDie), (rules.KeepsScore, rules.CanDie));
    }

    [Fact]
    public void Note_pools_hold_as_many_notes_as_are_ever_visible_at_once()
    {
        var level = TestRun.Level("1:0 1.1:1 1.2:2 5:0~1 6.5:1 9:0");
        Assert.Equal([4, 2, 2, 4], new[]
        {
            level.GetMaxNoteByTag("", null, 1), level.GetMaxNoteByTag("", true, 1), level.GetMaxNoteByTag("hurt", null, 1),
            level.GetMaxNoteByTag("", false, 5.5f),
        });
    }

    [Fact]
    public void The_next_change_of_singer_is_found()
    {
        var level = TestRun.Level("1:0 2:1 op3:2 4:3");
        Assert.Equal((3f, 4f), (level.GetNextNoteSwap(0)!.start_time, level.GetNextNoteSwap(2)!.start_time));
        Assert.Null(level.GetNextNoteSwap(3));
        Assert.Equal(4, level.GetNoteByTime(2, mustHit: true)!.start_time);
    }
}
