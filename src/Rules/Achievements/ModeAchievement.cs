using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Achievements;

/// <summary>Tells that a week of the story has opened a mode. It is in no list, and brings nothing else.</summary>
public sealed class ModeAchievement : GeneralAchievement
{
    /// <summary>What has opened.</summary>
    public required GameMode Mode { get; init; }

    /// <summary>As the settings of the moment have it.</summary>
    public static IEnumerable<ModeAchievement> All =>
    [
        Of(GameMode.TwoRumbler, "Two Rumbler", "TwoRumblerModeAchievement", GameConfig.TWO_RUMBLER_MODE_UNLOCK_WEEK),
        Of(GameMode.FreePlayShottingGame, "Shooting", "ShottingModeAchievement", GameConfig.SHOTTING_GAME_MODE_UNLOCK_WEEK),
        Of(GameMode.SkywayFreePlay, "Skyway", "SkywayModeAchievement", GameConfig.SKYWAY_MODE_UNLOCK_WEEK),
        Of(GameMode.Challenge, "Challenge", "ChallengeAchievement", GameConfig.CHALLENGE_UNLOCK_WEEK),
        Of(GameMode.StoryModeNoteUp, "Note Up", "NodeUpModeAchievement", GameConfig.NODE_UP_MODE_UNLOCK_WEEk),
    ];

    static ModeAchievement Of(GameMode mode, string name, string id, int week) => new()
    {
        Mode = mode,
        show = false,
        id = id,
        icon = "unlock",
        title = $"{name} mode is unlocked",
        content = $"You unlock {name} mode! Let's enjoy!",
        // A week that doesn't exist could never be cleared
        filters = [new StoryModeWeekFilter { weekFilter = new() { week = Math.Min(week, LevelController.ins.GetMaxWeekLocal()) } }],
    };
}
