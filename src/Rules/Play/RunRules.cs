using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>The rules of one run, which follow from song, stage, difficulty and the player's choices.</summary>
public sealed record RunRules
{
    public Difficulty Difficulty { get; init; } = Difficulty.normal;

    /// <summary>Speed of notes at the start, in world units a second.</summary>
    public float StartSpeed { get; init; } = GameConfig.DEFAULT_BOX_SPEED;

    /// <summary>Whether the player sings the notes that the chart gives to the opponent.</summary>
    public bool SwapSides { get; init; }

    /// <summary>Least seconds between the player's notes, and between special notes of a tag. Closer ones are left out.</summary>
    public float MinTimeBetweenTwoNote { get; init; } = -1;
    public float MinTimeBetweenTwoSpecialNote { get; init; } = -1;

    /// <summary>The stage's rules for special notes.</summary>
    public NoteMappingData? NoteMapping { get; init; }

    /// <summary>Whether the opponent's notes are shown. The settings can change this during the run.</summary>
    public bool ShowOpponentNotes { get; set; } = true;
    /// <summary>True while a lesson shows only the player's own notes.</summary>
    public bool LessonHidesOpponent { get; set; }

    /// <summary>Whether the game plays automatically as a demonstration, and ignores touches.</summary>
    public bool IsBotPlay { get; init; }

    /// <summary>The boosts for this run. The other rules already take them into account.</summary>
    public BoostType Boosts { get; init; }

    /// <summary>Whether a second player plays the opponent's side.</summary>
    public bool TwoPlayers { get; init; }

    /// <summary>Whether player 1, who has the lower half of the screen, sings the player's notes.</summary>
    public bool FirstIsPlayer1 { get; init; } = true;

    /// <summary>Whether there is a single singer, and the song waits at each note until it is sung.</summary>
    public bool WaitsForSinger { get; init; }

    /// <summary>Whether the opponent's notes have lanes of their own, where there is always room to show them.</summary>
    public bool HasSeparateLanes { get; set; }

    /// <summary>Whether the run counts points. Not in practice, nor when the game plays by itself as a demonstration.</summary>
    public bool KeepsScore { get; init; } = true;

    /// <summary>Whether health can run out. Not in a lesson, nor with two players.</summary>
    public bool CanDie { get; init; } = true;
}
