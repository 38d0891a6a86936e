using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Achievements;

/// <summary>Tells that a week of the story has opened a mode. It is in no list, and brings nothing else.</summary>
public sealed class ModeAchievement : GeneralAchievement
{
    /// <summary>What has opened.</summary>
    public required GameMode Mode { get; init; }

    /// <summary>A week that was opened by an advert can have opened the mode before.</summary>
    public override bool Check(GameActivity activity) =>
        base.Check(activity) || (IsWonSong(activity) && LevelController.ins.IsModeOpen(Songs.Mode.Of(Mode)));

    /// <summary>As the settings of the moment have it; some modes may need no week.</summary>
    public static IEnumerable<ModeAchievement> All => Every().Where(news => LevelController.ins.GetUnlockWeek(Songs.Mode.Of(news.Mode)) >= 0);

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
        filters = [new StoryModeWeekFilter { weekFilter = new() { week = LevelController.ins.GetUnlockWeek(Songs.Mode.Of(mode)) } }],
    };
}
