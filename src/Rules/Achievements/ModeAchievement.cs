using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Achievements;

/// <summary>Announces that a story week has unlocked a mode. It appears in no list and has no rewards.</summary>
public sealed class ModeAchievement : GeneralAchievement
{
    public required GameMode Mode { get; init; }

    /// <summary>Also met by any won song if the mode is already open, because an ad has unlocked a later week.</summary>
    public override bool Check(GameActivity activity) =>
        base.Check(activity) || (IsWonSong(activity) && LevelController.ins.IsModeOpen(Songs.Mode.Of(Mode)));

    /// <summary>One for each mode that a story week unlocks under the current settings, as some modes may need none.</summary>
    public static IEnumerable<ModeAchievement> All => Every().Where(news => UnlockWeekOf(news.Mode) >= 0);

    static ModeAchievement[] Every() =>
    [
        Of(GameMode.TwoRumbler, "Two Rumbler", "TwoRumblerModeAchievement"),
        Of(GameMode.FreePlayShottingGame, "Shooting", "ShottingModeAchievement"),
        Of(GameMode.SkywayFreePlay, "Skyway", "SkywayModeAchievement"),
        Of(GameMode.Challenge, "Challenge", "ChallengeAchievement"),
        Of(GameMode.StoryModeNoteUp, "Note Up", "NodeUpModeAchievement"),
    ];

    static ModeAchievement Of(GameMode mode, string name, string id) => new()
    {
        Mode = mode,
        show = false,
        id = id,
        icon = "unlock",
        title = $"{name} mode is unlocked",
        content = $"You unlock {name} mode! Let's enjoy!",
        filters = [new StoryModeWeekFilter { weekFilter = new() { week = UnlockWeekOf(mode) } }],
    };

    static int UnlockWeekOf(GameMode mode) => LevelController.ins.GetUnlockWeek(Songs.Mode.Of(mode));
}
