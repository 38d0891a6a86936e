using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Play;

/// <summary>How the run of a mode differs from a whole song on four lanes. Everything else is in <see cref="Mode"/>.</summary>
public sealed record RunKind
{
    static readonly RunKind standard = new();

    static readonly Dictionary<GameMode, RunKind> byMode = new()
    {
        [GameMode.SkywayFreePlay] = new() { IsStoneHop = true },
        [GameMode.FreePlayShottingGame] = new()
        {
            CreateInput = () => new GunInput(),
            FieldAt = _ => Field.Portrait(GameConfig.SHOTTING_GAME_LINE_POS_Y),
        },
        [GameMode.TwoRumbler] = new() { FieldAt = _ => Field.Half, HasTraps = false }, // only one player would have them
        [GameMode.Food] = new()
        {
            HasTraps = false,
            RangeOf = (setup, level, length) =>
                PlayRange.BetweenSingers(level, GameConfig.TIME_FOOD_SONG, length, setup.Dice),
        },
        [GameMode.CharacterTest] = new()
        {
            IsScripted = false,
            CreateInput = () => new AnyTapInput(),
            HasMusic = false,
            Soloist = (usual, tested) => tested?.characterID ?? usual.myPlayer.character,
            LanesFollowPitch = tested => tested is { singsByLane: false } && CastRecord.Load(tested.characterID).HasVoiceData,
            RangeOf = (setup, level, length) => PlayRange.FromNote(level, setup.SwapSides, 0, length), // nobody else sings
        },
        [GameMode.CharacterTestV2] = new()
        {
            IsScripted = false,
            CreateInput = () => new AnyTapInput(),
            Soloist = (usual, _) => usual.opPlayer.character,
            RangeOf = (setup, level, length) =>
                PlayRange.RandomPart(level, setup.SwapSides, GameConfig.TIME_CHARACTER_TEST_SONG, length, setup.Dice),
        },
    };

    public static RunKind Of(GameMode mode) => byMode.GetValueOrDefault(mode, standard);

    /// <summary>Creates what hits, holds and releases the notes.</summary>
    public Func<LaneInput> CreateInput { get; init; } = () => new();

    /// <summary>Whether the notes are platforms, along which a ball hops.</summary>
    public bool IsStoneHop { get; init; }

    /// <summary>Whether the run has notes that must be avoided.</summary>
    public bool HasTraps { get; init; } = true;

    /// <summary>Returns the lanes on an upright screen, given the height that the player has chosen for the hit line.</summary>
    public Func<float, Field> FieldAt { get; init; } = Field.Portrait;

    /// <summary>Returns the part of the music to play, given the length of the music in seconds.</summary>
    public Func<RunSetup, LevelData, double, PlayRange> RangeOf { get; init; } = (setup, _, length) => PlayRange.For(
        setup.Music.startTime, setup.Music.endTime, setup.Choice.startTimeCustom, setup.Choice.endTimeCustom, length);

    /// <summary>Whether the song's own music is heard.</summary>
    public bool HasMusic { get; init; } = true;

    /// <summary>Whether the script of the stage is carried out.</summary>
    public bool IsScripted { get; init; } = true;

    /// <summary>
    /// Chooses the single singer from the song's usual stage and the singer to be tested, and returns the singer's id
    /// in the cast. The song waits for this singer at each note. Null for runs with two singers.
    /// </summary>
    public Func<StageRecord, CharacterData?, string>? Soloist { get; init; }

    /// <summary>Whether a note's pitch decides its lane, because the tested singer has a voice that follows pitches.</summary>
    public Func<CharacterData?, bool> LanesFollowPitch { get; init; } = _ => false;
}
