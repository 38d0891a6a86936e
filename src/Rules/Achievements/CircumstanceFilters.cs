using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Rules.Achievements;

public sealed class DifficultyModeFilter : BaseAchievementFilter
{
    public Difficulty difficultMode;

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && play.difficulty == difficultMode;

    public override string Description => Say("Play in {0} mode", Say(difficultMode.ToString()));
}

/// <summary>Requires a certain mode, or any mode except that one.</summary>
public sealed class GameModeFilter : BaseAchievementFilter
{
    public GameMode gameMode;
    public bool playedInMode = true;

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && (play.gameMode == gameMode) == playedInMode;

    public override string Description => Say("Finish song in <color=#00FF00>{0}</color> mode", ModeName);

    public override string ReplaceKeywords(string text) => text.Replace("~mode~", Highlighted(ModeName));

    string ModeName => Say(TextUtils.GetEnumDescription(gameMode));
}

/// <summary>Requires the player to press exactly this many different lanes.</summary>
public sealed class LimitLaneFilter : BaseAchievementFilter
{
    public int limitLane;

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && play.pressedLaneCount == limitLane;

    public override bool IsBroken(PlayResult play) => play.pressedLaneCount > limitLane;

    public override string Description => Say("Only press on {0} lanes", limitLane);

    public override string DescribeResult(PlayResult play) => Colored(!IsBroken(play), Description);

    public override string DescribeContext(PlayResultContext context) => Colored(Check(context), Description);

    public override int ResultHash(PlayResult play) => IsBroken(play) ? 1 : 0;
}

/// <summary>Requires the song to end on a weekday between two hours, both included: 23 lasts until midnight.</summary>
public sealed class PlayAtDayOfWeekFilter : BaseAchievementFilter
{
    public DayOfWeek dayOfWeek;
    public float fromHour, toHour;

    public override bool Check(AchievementContext context)
    {
        if (context is not PlayResultContext { PlayResult.date: var date }) return false;
        return date.DayOfWeek == dayOfWeek && date.Hour >= fromHour && date.Hour <= toHour;
    }

    public override string Description => Say("Playing from {0} to {1} on {2}", fromHour, toHour, Say(dayOfWeek.ToString()));
}

/// <summary>
/// Requires an event that a stage fires with FireActionEvent. Can't be combined with other conditions, as those are checked only
/// at the end of a song.
/// </summary>
public sealed class ActionEventFilter : BaseAchievementFilter
{
    public string eventId = "";

    public override bool Check(AchievementContext context) =>
        context is ActionEventContext happened && happened.EventId == eventId;

    public override string Description => $"{Say("Hit")} {eventId}";
}
