using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>
/// The operations by which a stage changes a run and its result. Those that are only seen or heard are in the Game
/// project.
/// </summary>
public sealed class RunOperations : Operations<SongScript>
{
    public static readonly RunOperations All = new();

    protected override Dictionary<string, Operation> Table { get; } = new()
    {
        ["Show"] = Text((song, thing) => song.Show(thing, true)).WithCheck(CheckThing),
        ["Hide"] = Text((song, thing) => song.Show(thing, false)).WithCheck(CheckThing),
        ["ShowOneOf"] = Text(ShowOneOf)
            .WithCheck((things, stage) => Array.ForEach(Split(things), thing => CheckThing(thing, stage))),

        // Speed, score and notes
        ["ChangeScrollSpeed"] = Pair((song, multiple, seconds) => song.Run.ChangeScrollSpeed(multiple, seconds)),
        ["AddScrollSpeed"] = Pair((song, amount, seconds) => song.Run.AddScrollSpeed(amount, seconds)),
        ["changeGameSpeed"] = Pair((song, speed, seconds) => song.Run.GameSpeed.ChangeTo(speed, seconds, song.Run.Now)),
        ["AddGameScore"] = Amount(
            (song, points) => song.Run.SetScore((long)song.Run.Tally.Score + points),
            (song, factor) => song.Run.SetScore((long)(song.Run.Tally.Score * factor))),
        ["MappingNote"] = Text(MapNotes).WithCheck((name, stage) => FindNoteMapping(stage.Script, name)),

        ["ShowTextGameController"] = Integer((song, seconds) => song.Puzzle?.Play(seconds))
            .WithCheck((_, stage) => CheckExists(stage.Script.puzzle, "puzzle")),

        // Health
        ["SetPlayerHealth"] = Number((song, health) => song.Run.Health.Set(health)),
        ["SetPlayerMaxHealth"] = Number((song, max) => song.Run.Health.SetMax(max)),
        ["ChangeMainPlayerHealthPercent"] = Number((song, factor) => song.Run.Health.Set(song.Run.Health.Current * factor)),
        ["ChangeMainPlayerHealth"] = Amount(
            (song, health) => Change(song, health < 0 ? (int)(health * song.Run.Health.EnemyDamageRatio) : health),
            (song, health) => Change(song, Damage(song, health))),
        ["ChangePlayerHealth"] = Number((song, health) => ChangeSide(song, health)),
        ["ChangePlayerHealthHasMinHp"] = Number((song, health) => ChangeSide(song, health, song.Run.Health.EnemyDamageFloor)),
        ["ChangePlayerHealthPercent"] = Number((song, fraction) => ChangeSideByFraction(song, fraction)),
        ["ChangePlayerHealthPercentHasMinHp"] =
            Number((song, fraction) => ChangeSideByFraction(song, fraction, song.Run.Health.EnemyDamageFloor)),
        ["ChangePlayerHealth2"] = Integer((song, health) => song.PlayerHealth2?.Change(health)).WithCheck(CheckSecondHealth),
        ["SetPlayerHealth2"] = Integer((song, health) => song.PlayerHealth2?.SetHP(health)).WithCheck(CheckSecondHealth),

        // Gains and losses of health
        ["ChangeEnemyDamage"] = Number((song, damage) => song.Run.Health.EnemyDamage = damage),
        ["ChangeMinHPRemainWhenEnemyDamage"] = Integer((song, floor) => song.Run.Health.EnemyDamageFloor = floor),
        ["ChangeHPReduceWhenMissNote"] = Number((song, damage) => song.Run.Health.MissDamage = damage),
        ["ResetHPReduceWhenMissNote"] = NoArgs(song => song.Run.Health.MissDamage = song.Setup.MissDamage(song.Setup.Difficulty)),
        ["ChangeHPReduceWhenPressWrongNote"] = Number((song, damage) => song.Run.Health.WrongTapDamage = damage),
        ["ResetHPReduceWhenPressWrongNote"] =
            NoArgs(song => song.Run.Health.WrongTapDamage = song.Setup.WrongTapDamage(song.Setup.Difficulty)),
        ["ChangeHealthIncreaseRatio"] = Number((song, ratio) => song.Run.Health.IncreaseRatio = ratio),
        ["ResetHealthIncreaseRatio"] = NoArgs(song => song.Run.Health.IncreaseRatio = GameConfig.HEALTH_INCREASE_AMOUNT),
        ["ChangeHpBonusByLongNoteRatio"] = Number((song, ratio) => song.Run.Health.LongNoteRatio = ratio),
        ["ResetHpBonusByLongNoteRatio"] = NoArgs(song => song.Run.Health.LongNoteRatio = GameConfig.HP_BONUS_BY_LONG_NOTE_RATIO),
    };

    /// <summary>Checks that there is a thing with this name. Singers and scenery can't be hidden.</summary>
    static void CheckThing(string name, IStageNames stage)
    {
        if (!stage.Script.AllThings.Any(thing => thing.name == name)) throw StageCall.Missing(name);
    }

    static void CheckSecondHealth(string health, IStageNames stage) => CheckExists(stage.Script.playerHealth2, "playerHealth2");

    static void CheckExists(object? record, string field)
    {
        if (record is null) throw new FormatException($"the stage has no {field}");
    }

    static NoteMappingData FindNoteMapping(StageScript script, string name) =>
        script.noteMappings.GetValueOrDefault(name)
        ?? throw new FormatException($"the stage has no '{name}' among its noteMappings");

    static void ShowOneOf(SongScript song, string things)
    {
        var names = Split(things);
        var chosen = song.Setup.Dice.Pick(names);
        foreach (var name in names) song.Show(name, name == chosen);
    }

    /// <summary>Applies the note rules with this name to all notes to come. They go before the stage's usual rules.</summary>
    static void MapNotes(SongScript song, string name)
    {
        var stage = song.Setup.Stage;
        var added = FindNoteMapping(stage.script, name).list;
        var runtime = stage.noteMappingData.listRuntime;
        runtime.RemoveAll(old => added.Exists(rule => (rule.id, rule.tag, rule.noteType) == (old.id, old.tag, old.noteType)));
        runtime.AddRange(added);
        song.Level.ProcessData();
    }

    static float Damage(SongScript song, float health) => health < 0 ? health * song.Run.Health.EnemyDamageRatio : health;

    static void Change(SongScript song, float health, int floor = -1)
    {
        if (!song.Setup.Choice.RunMode.IsIgnoreHealthChangeFromTool) song.Run.Health.TakeDamage(-health, floor);
    }

    /// <summary>Changes the health of the player's side. A player who sings the other side loses what this side gains.</summary>
    static void ChangeSide(SongScript song, float health, int floor = -1) =>
        Strike(song, Damage(song, song.Setup.Choice.isSwapCharacter ? -health : health), floor);

    static void ChangeSideByFraction(SongScript song, float fraction, int floor = -1) =>
        Strike(song, song.Run.Health.Current * (song.Setup.Choice.isSwapCharacter ? -fraction : fraction), floor);

    static void Strike(SongScript song, float health, int floor)
    {
        Change(song, health, floor);
        song.Run.Raise(RunEventType.StageChangedHealth, Side.Player);
    }
}
