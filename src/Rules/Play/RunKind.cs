using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Play;

/// <summary>How the run of a mode differs from a whole song on four lanes. What else a mode is stands in <see cref="Mode"/>.</summary>
public sealed record RunKind
{
    static readonly RunKind usual = new();

    static readonly Dictionary<GameMode, RunKind> others = new()
    {
        [GameMode.SkywayFreePlay] = new() { IsStoneHop = true },
        [GameMode.FreePlayShottingGame] = new() { Hands = () => new Gun(), FieldAt = _ => Field.Portrait(GameConfig.SHOTTING_GAME_LINE_POS_Y) },
        [GameMode.TwoRumbler] = new() { FieldAt = _ => Field.Half, HasTraps = false }, // only one of the two would have them
        [GameMode.Food] = new() { HasTraps = false, RangeOf = (setup, level, length) => PlayRange.BetweenSingers(level, GameConfig.TIME_FOOD_SONG, length, setup.Dice) },
        [GameMode.CharacterTest] = new()
        {
            IsScripted = false, Hands = () => new AnyTap(), HasMusic = false,
            Soloist = (usual, tested) => tested?.characterID ?? usual.myPlayer.character,
            SingsKeys = tested => tested is { singsByLane: false } && CastRecord.Load(tested.characterID).HasVoiceData,
            RangeOf = (setup, level, length) => PlayRange.FromNote(level, setup.SwapSides, 0, length), // nobody else sings
        },
        [GameMode.CharacterTestV2] = new()
        {
            IsScripted = false, Hands = () => new AnyTap(), Soloist = (usual, _) => usual.opPlayer.character,
            RangeOf = (setup, level, length) => PlayRange.Somewhere(level, setup.SwapSides, GameConfig.TIME_CHARACTER_TEST_SONG, length, setup.Dice),
        },
    };

    public static RunKind Of(GameMode mode) => others.GetValueOrDefault(mode, usual);

    /// <summary>What takes the notes, and lets them go.</summary>
    public Func<Hands> Hands { get; init; } = () => new();

    /// <summary>The notes are stones to hop along.</summary>
    public bool IsStoneHop { get; init; }

    /// <summary>Notes that hurt come, too.</summary>
    public bool HasTraps { get; init; } = true;

    /// <summary>The lanes on an upright screen, for a player who wants the hit line at some height.</summary>
    public Func<float, Field> FieldAt { get; init; } = Field.Portrait;

    /// <summary>The part of the music that is played, of so many seconds.</summary>
    public Func<RunSetup, LevelData, double, PlayRange> RangeOf { get; init; } = (setup, _, length) =>
        PlayRange.For(setup.Music.startTime, setup.Music.endTime, setup.Choice.startTimeCustom, setup.Choice.endTimeCustom, length);

    /// <summary>The song's own is heard.</summary>
    public bool HasMusic { get; init; } = true;

    /// <summary>Stages do what their scripts say.</summary>
    public bool IsScripted { get; init; } = true;

    /// <summary>
    /// Who sings alone, by the id in the cast, of the song's usual stage and the singer to be tested. The song waits for this
    /// singer at each note.
    /// </summary>
    public Func<StageRecord, CharacterData?, string>? Soloist { get; init; }

    /// <summary>The tested singer has a voice, and the lanes follow the keys that it sings.</summary>
    public Func<CharacterData?, bool> SingsKeys { get; init; } = _ => false;
}
