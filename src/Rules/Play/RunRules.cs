using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>What one run is played by, settled from song, stage, difficulty and the player's choices.</summary>
public sealed record RunRules
{
    public Difficulty Difficulty { get; init; } = Difficulty.normal;

    /// <summary>Speed of notes at the start, in world units a second.</summary>
    public float StartSpeed { get; init; } = GameConfig.DEFAULT_BOX_SPEED;

    /// <summary>The player sings what the chart gives the opponent.</summary>
    public bool SwapSides { get; init; }

    /// <summary>Player's notes that follow the last one closer than this (seconds) are left out; the same for special notes of one tag.</summary>
    public float MinTimeBetweenTwoNote { get; init; } = -1;
    public float MinTimeBetweenTwoSpecialNote { get; init; } = -1;

    /// <summary>The stage's special notes.</summary>
    public NoteMappingData? NoteMapping { get; init; }

    /// <summary>What the player and the stage want; the settings may change it in mid-run.</summary>
    public bool ShowOpponentNotes { get; set; } = true;
    /// <summary>A lesson begins with the player's own notes.</summary>
    public bool LessonHidesOpponent { get; set; }

    /// <summary>The game plays for show: by itself, and touches don't count.</summary>
    public bool IsBotPlay { get; init; }

    /// <summary>What the player has bought for it; the other values follow from that already.</summary>
    public BoostType Boosts { get; init; }

    /// <summary>The opponent's side is played by a second player.</summary>
    public bool TwoPlayers { get; init; }

    /// <summary>Of two players, the first has the lower half of the screen.</summary>
    public bool FirstIsPlayer1 { get; init; } = true;

    /// <summary>A singer stands alone: the song waits at each note until it is sung.</summary>
    public bool WaitsForSinger { get; init; }

    /// <summary>The opponent's notes have lanes of their own, and always room.</summary>
    public bool SidesStandApart { get; set; }

    /// <summary>Off in practice and when the game plays by itself for show.</summary>
    public bool KeepsScore { get; init; } = true;

    /// <summary>Off in a lesson and for two players: health never runs out.</summary>
    public bool CanDie { get; init; } = true;
}
