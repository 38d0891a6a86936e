using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

// The mode, and events.
public sealed partial class LevelController
{
    public Mode Mode => Mode.Of(gameMode);

    public bool IsStoryMode() => Mode.IsStory;

    public void SetGameMode(GameMode mode)
    {
        if (mode == gameMode) return;
        gameMode = mode;
        BuildListSong();
    }

    public void EnterEventMode()
    {
        if (eventSongData?.eventData is not { } data) return;
        eventId = data.eventId;
        gameMode = GameMode.EventMode;
        BuildListSong();
        currentWeek = GetCurrentWeekUnlock();
    }

    public void QuitEventMode()
    {
        eventId = "";
        gameMode = GameMode.StoryMode;
        BuildListSong();
        currentWeek = 0;
    }

    /// <summary>No event is in play.</summary>
    public bool IsDefaultEventID() => eventId is "" or "note-up";

    /// <summary>Events of stages leave the player's health alone, as also in challenges that are played like that.</summary>
    public bool IsIgnoreHealthChangeFromTool() => (gameMode == GameMode.Challenge ? Mode.Of(gameModeChallenge) : Mode).KeepsScriptsFromHealth;

    public bool CanUnlockSong() => IsStoryMode() && !IsTryWeek && GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;

    /// <summary>The scene in which the current mode is played.</summary>
    public static string GetSceneGameName() =>
        ins.gameMode == GameMode.Challenge ? Mode.Of(ins.gameModeChallenge).ChallengeScene : ins.Mode.Scene;
}
