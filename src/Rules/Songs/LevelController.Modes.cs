using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

// The current mode, and events.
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

    /// <summary>Enters the event at the night that the player has reached.</summary>
    public void EnterEventMode()
    {
        SetGameMode(GameMode.EventMode);
        currentWeek = GetCurrentWeekUnlock();
    }

    public void QuitEventMode()
    {
        SetGameMode(GameMode.StoryMode);
        currentWeek = NoWeek;
    }

    public bool CanUnlockSong() => IsStoryMode() && !Choice.IsTryWeek && GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;

    /// <summary>Returns the scene in which the current choice is played.</summary>
    public static string GetSceneGameName() => ins.Choice.Scene;
}
